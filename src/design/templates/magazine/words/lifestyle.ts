/*
 * Supplies the complete wording of one magazine issue about reading corners at home, as a single
 * constant object with no logic. The parts lean on each other: the contents list announces the
 * letter, feature, interview, photo essay and reviews in that order, and the first four titles
 * there reappear as the headline, name or title of their own section. The feature is told in two
 * stretches, `text` and then `more`, and the second refers to a reader whom only the first
 * introduces. Pictures appear only as name strings, so whatever uses this object has to turn those
 * names into drawings.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * The annotation makes the compiler reject a missing or misspelt field, but it can't check counts
 * or matching words. `essay.captions` is one string whose five parts, split by “ · ”, follow the
 * order of `essay.pictures`: “four, the branch from the market” is fourth, as is
 * `branch-lifestyle-82`. Move or add both together. Titles are typed twice: the contents say “The
 * One-Metre Room”, while the feature headline has `\n` in place of the last space, so compare them
 * without line breaks. The numbers in the prose agree too: one stair plus “ten more” gives the
 * eleven places named in the letter and standfirst.
 */
export const lifestyleWords: IssueWords = {
  cover: {
    kicker: "The quiet corner",
    line: "A chair, a lamp, an afternoon",
    dek: "Reading rooms, rituals and pretty stacks",
    picture: "chair-lifestyle-98",
  },
  contents: {
    title: "Make Yourself Comfortable",
    entries: [
      ["Leave the Lamp On", "A short letter about long evenings."],
      ["The One-Metre Room", "How little space a reader really needs, with measurements."],
      ["Marianne Vestergaard", "The woman who arranges books by who they would get on with."],
      ["A Day in Pages", "Five hours, five corners, one book."],
      ["On the Bedside Table", "Three books that look good closed, and better open."],
    ],
    picture: "shelf-lifestyle-266",
  },
  letter: {
    headline: "Leave the Lamp On",
    text: `My grandmother’s house had one good chair. It stood by the landing window, where nobody would ever have planned a chair, with a lamp that leaned in as though it wanted to read too. Whoever sat there could not be asked to lay the table. It was never a rule. It was only the way the light fell.

I think about that chair whenever somebody tells me that they have no room to read. We have been shown so many libraries with ladders. They are lovely, and I would like one. But a reading room is not a room. It is a place where you have agreed with yourself not to get up.

So this issue is about small agreements. We measured the corners of eleven people who read a great deal, and found that the average is one metre wide. We asked Marianne Vestergaard how she decides which books may stand together. We followed one reader through a whole Sunday, from the kitchen step to the edge of the bath, and never once told her to smile.

You won’t find anything here that has to be bought by Friday. Move a lamp. Turn a chair to the window. Take one thing off the bedside table and put nothing in its place. That is a whole renovation, and it takes four minutes.

And when you have made your corner, please don’t show it to anybody for a week. Let it get used to you. Let the cushion find its shape. The best rooms in these pages have a ring on the table, and a blanket that doesn’t match.`,
    signature: "— Solveig",
    picture: "solveig-64",
  },
  feature: {
    headline: "The One-Metre\nRoom",
    standfirst:
      "You don’t need a library. You need one metre, one lamp and a reason to stay. We went to see eleven of them, and brought a tape measure.",
    byline: "Words Solveig Aune · Styling Marianne Vestergaard",
    text: `Ottilie reads on the stairs. Seventh step from the bottom, back to the wall, feet on the fifth. There is a cushion that used to be a coat. Her flat has two perfectly good armchairs, and she keeps the laundry on both of them. “A chair looks at you,” she says. “A stair only holds you up.”

We measured it, because we had said that we would. Ninety-two centimetres from wall to banister. A small lamp on the eighth step, warm rather than bright. One shelf, the width of a hand, which a friend put up in exchange for a cake. There is room on it for three books and a cup, and so there are always three books and a cup.

Over a month we visited ten more. A window seat above a bakery, where the glass is warm until noon. Half a wardrobe. A bench in a greenhouse, between the tomatoes, with a towel for the pages. Hardly anything we saw was wider than a metre, and nothing at all had been bought as a set.

They had three things in common. The light comes from one side, a little behind the shoulder. There is something to lean on that isn’t quite soft enough to sleep on. And there is an edge: a curtain, a plant, the back of a shelf. It only needs to hide you a little. It’s less a wall than a way of saying that you’ll be back.

What they did not have was a telephone. Nobody had forbidden it. There was simply nowhere to put it down, and after a while that turned out to be the whole secret.

The smallest place of all belongs to a boy called Aksel. It is the gap between a wardrobe and a radiator, and it measures thirty-eight centimetres. He has a torch, a pillowcase full of atlases and a sign that says CLOSED. We asked him what he would do when he grew out of it. He looked at our tape measure for a while. “I’m going to grow upwards,” he said, and closed the curtain, quite politely, until we had gone.`,
    quote: "“A chair looks at you.\nA stair only holds you up.”",
    more: `To make your own, walk through your home at four in the afternoon with a cup in your hand, and notice where you stop. Don’t argue with it. If it’s the floor by the bookcase, then it is the floor by the bookcase.

Bring a lamp before you bring a chair. Choose a bulb that makes your hand look kind. Put up one narrow shelf at the height of your elbow, and let it be full when it holds three books.

Add one soft thing and one that is alive. The soft thing may be ugly; nobody will see it but you. The living thing can be a fern, a cat or an apple. Ottilie has a spider called Mrs Holt, who moved in with the lamp, and who has never once interrupted. Leave the wall bare. You’ll want somewhere to look when a sentence is so good that you have to stop for a moment and let it settle.

Then sit down, without a book at first. Listen for what hums. Turn it off. Stay until the light has moved, slowly, from one side of the rug to the other, and get up a little later than you meant to.`,
    picture: "stairs-lifestyle-133",
  },
  interview: {
    name: "Marianne Vestergaard",
    intro: "On shelves as dinner parties, and why the cookbooks sit by the door.",
    talk: [
      [
        "You don’t sort by colour, or by alphabet. How, then?",
        "By who would get on. I put a loud book next to a patient one, as you would at dinner. The poets stand by the window, because they would only look out of it anyway. I move somebody nearly every week.",
      ],
      [
        "What does every shelf need?",
        "A gap. A full shelf is a closed door. Leave the width of two books, and somebody will lean into it, or put down a shell, or ask you what used to be there. That is how you get to talk about books.",
      ],
      [
        "And what would you take away?",
        "Anything that you keep to look clever. I gave mine to the station, three boxes of them. There’s a very well-read ticket inspector there now, and I have got room for my detective stories.",
      ],
      [
        "Your own favourite corner?",
        "The kitchen step, at six in the morning, with the door open. It’s cold, it’s hard, and there is nowhere to put a cup. I have read every good book of my life there, and I wouldn’t change a thing.",
      ],
    ],
    picture: "marianne-64",
  },
  essay: {
    title: "A Day in Pages",
    captions:
      "Row by row: seven, before the street wakes · ten, second pot · noon, only answering one letter · four, the branch from the market · nine, a story about gardens",
    pictures: [
      "window-lifestyle-100",
      "tea-lifestyle-130",
      "desk-lifestyle-130",
      "branch-lifestyle-82",
      "garden-lifestyle-134",
    ],
  },
  reviews: [
    {
      title: "A Fox at Vespers",
      author: "by Marit Oslewood · Hearth Press",
      text: "A widow leaves out a saucer, and something red comes to the step at dusk. Oslewood writes with the patience of somebody who has really waited for a fox. Read a chapter in the evening, with the window open a little. It will make your garden larger, and your neighbours a good deal more interesting.",
      picture: "fox-60",
    },
    {
      title: "Where the Map Gives Up",
      author: "by Ines Carrowmore · Far Field",
      text: "Two friends in their sixties walk to the edge of a very old map, to see who is right. There’s rain, there’s cheese, and there is one quarrel that I have had myself, word for word. It’s a fine book for a Sunday on which you’re not going anywhere. Keep a blanket close by, and perhaps some cheese.",
      picture: "map-60",
    },
    {
      title: "The Humming Stair",
      author: "by Odile Penhart · Room Eleven",
      text: "One step of an old house sings, and a woman who lives by her ears moves in to find out why. I took it to the bath and stayed until the water was cold. It’s strange, tender and rather pink. Leave it on the bedside table, and your guests will be late for breakfast. Mine were, and they hummed.",
      picture: "stair-60",
    },
  ],
  next: {
    heading: "Next Time",
    teaser: "The kitchen table, and everything that has ever\nbeen read on it. We bring our own crumbs.",
    address: "bookish.example",
  },
};
