/*
 * Supplies the words and picture names of the fantasy issue in the same shape as the other issues,
 * so that one builder can lay out any of them. The document builder picks it for "mag-fantasy",
 * and nothing here is computed. The cover line, "Thornwick", returns as the map in the feature and
 * as the first book reviewed, so renaming it means changing all three sections. The letter in turn
 * previews the feature, the interview, the essay and the reviews in the order in which the
 * contents list them. Whoever swaps one of these has to rewrite its preview in both places.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * Counts in the prose have to agree with the lists. "Five lights" in the contents and "five lamps"
 * in the letter stand for five pictures and five captions, paired by position, so the first
 * caption, the marsh lamp, goes with the lantern picture. "Three new tomes" are the three reviews,
 * and the last contents entry names them in their order: thorny court, nine keys, house of wings.
 * The letter also jokes about the fourth lamp, so reordering the essay changes what that refers
 * to. Only the headline carries a forced line break; the quote, the intro and the teaser are
 * single lines, left to wrap.
 */
export const fantasyWords: IssueWords = {
  cover: {
    kicker: "The long night number",
    line: "Thornwick",
    dek: "One dagger, three roses and a court that never sleeps",
    picture: "castle-fantasy-114",
  },
  contents: {
    title: "By Lantern Light",
    entries: [
      ["A Word at the Gate", "The keeper of the lamp bids you wipe your boots."],
      ["Here Be No Dragons", "The woman who draws coasts for countries that aren’t there."],
      ["Caspian Rook", "He built a language of forty words, and people marry in it."],
      ["Lamps We Followed", "Five lights, in the order in which we regretted them."],
      ["Tomes and Omens", "A thorny court, nine keys and a house full of wings."],
    ],
    picture: "shelf-fantasy-266",
  },
  letter: {
    headline: "A Word at the Gate",
    text: `Good evening, traveller. You have come by the hill road, then; I can tell by the burrs. Sit. The fire is honest, the stew is mostly honest, and the dog only looks like that.

People ask what a gazette is for, in an age when any owl can carry the news by breakfast. I tell them that news is what happened. We print the other thing. We print what is said to have happened in the next valley but one, by somebody who had it from a tinker, and who lowered her voice to tell it. Nine times in ten there is nothing in it. The tenth time you will be glad that you packed salt.

In this number we visit a maker of maps who has never set foot in a single country she has drawn, and who is all the same never lost. We sit down with Caspian Rook, whose invented tongue has outgrown his books, and is now used by bakers. We follow five lamps across the marsh. I shall say no more about the fourth.

There are three new tomes on the reading bench as well. One of them has thorns, and I would wear gloves. Another came without a sender, in a box that was warm to the touch, and the dog has not let it out of his sight since.

A few rules of the house, before you turn the page. Don’t read the runes on the lintel aloud, not even as a joke. If the candle burns blue, finish your paragraph and go to bed. And should you find a small door between the reviews and the back cover, where you are certain that there was none before, be so kind as to knock. They were here first, and they take the Gazette too.`,
    signature: "— Orsolya, at the lamp",
    picture: "orsolya-64",
  },
  feature: {
    headline: "Here Be\nNo Dragons",
    standfirst:
      "Edda Quern has drawn sixty-one countries, and you can visit none of them. She would like a word about your rivers.",
    byline: "Set down by Wat Fennimore · Engraved by I. Sallow",
    text: `She begins with the coast, because a coast can’t lie. “Anyone can draw a mountain,” says Edda Quern, sharpening a goose quill as other people crack their knuckles. “You put it where you want the story to be difficult. But a coast has been argued over by the sea for longer than you have been making things up, and it shows.”

Her workshop stands over a chandler’s in Low Harrow and smells of tallow and wet dog. Authors come up the stairs with a napkin. On the napkin there is a blob, a tower and the word “forest”. They leave three weeks later with a country, and with a list of questions that keeps them up at night. Where do your people get their salt? Why is there a city here, so far from any water? Who paid for that bridge?

She has sent back whole empires because of their rivers. They flow together, she says, and hardly ever apart, and never, whatever the prophecy may want, over a hill. One famous saga had to be given eleven new chapters after she moved a swamp. The author wept, and then dedicated the book to her. She uses it to keep the window open.

There are no dragons on Edda’s maps. It is not that she doubts them. “If you know where it is, you go round,” she says. “And if you don’t, what use am I?” In their place she leaves a little patch of paper blank, no larger than a thumbnail, and sets no name to it. Readers write to her about these patches. They have seen things there.

I looked for the one in the map of Thornwick. I held it up to the lamp. I am almost certain that it is not always in the same place.

She has rules for forests too. A forest needs an edge where somebody gathers wood, and a middle where nobody does. It must take at least one night to cross, or else you have only drawn a park. And it has to be older than the road. “If the road was there first,” says Edda, “then the trees know it, and they will never forgive you.” I laughed. She did not, and neither did the wet dog.

Of mountains she allows three to a page. Any more, she says, and it begins to look as though you were hiding something behind them.`,
    quote: "“If you know where it is, you go round.”",
    more: `Before I left, she let me draw an island. It took me an hour. I gave it a bay, a wood and a hill with a ruin, and I was rather proud of the ruin. Edda looked at it for a while. “Who lives there?” she asked. Nobody, I said. “Then who is that for?” And she put the tip of her quill on a path that I did not remember drawing.

It runs from the bay up to the ruin, quite neatly, with a dotted line. I have the sheet here beside me as I write. This morning the path had a gate in it.

I sent word to Low Harrow by the noon coach, and had an answer before supper. It was written on the back of a napkin. “Do not open it,” it said, “until you have decided what you will say.” Below that she had drawn, very small, a man at a desk with a lamp. He is looking at a map. I have tried to make out what is on it, with a glass, and with a better glass. I think that it is this room, and that there is somebody standing behind the door.

I have decided what I will say. I shall say good evening, and ask about the salt. It is only polite to know where people get their salt, and in my experience those who mean you harm have never given it a thought.

Edda Quern takes commissions from the first frost until the thaw. Bring your own napkin. She asks for half in silver, half in good string, and the truth about your mountains.`,
    picture: "chart-fantasy-133",
  },
  interview: {
    name: "Caspian Rook",
    intro: "The maker of Old Verrin on forty words, two weddings and one unfortunate tattoo.",
    talk: [
      [
        "Why only forty words?",
        "Because I was paid by the page and wanted to get home. Then I saw what happens. If you have no word for “sorry”, your people have to mend the fence. It made them far better company than I had planned.",
      ],
      [
        "And now people marry in it.",
        "Twice that I know of. There is no word for “for ever” either, so they promised each other bread, a lamp and the long way round. I was asked to check the grammar, and I’m afraid that I wept on it.",
      ],
      [
        "Do you write by day or by night?",
        "By night, and by candle. It isn’t for the mood of it: a candle is two chapters long. When it goes out in the middle of a battle, then the battle was too long, and somebody has to be rescued sooner.",
      ],
      [
        "What should a young conjuror of worlds read first?",
        "Cookery books. Find out what they eat, who washes up, and what they do when the harvest fails. After that you may have one magic sword. It should be rather heavy, and it should belong to somebody else.",
      ],
    ],
    picture: "caspian-64",
  },
  essay: {
    title: "Lamps We Followed",
    captions:
      "Row by row: the marsh lamp, which hums · Low Harrow, second bell · a window that was not there on Monday · what grew from the spellbook · the locked stacks",
    pictures: [
      "lantern-fantasy-100",
      "harbour-fantasy-130",
      "window-fantasy-130",
      "garden-fantasy-82",
      "shelf-fantasy-134",
    ],
  },
  reviews: [
    {
      title: "Thornwick",
      author: "by Rosamund Vale · Briar & Bone",
      text: "The youngest daughter of a disgraced house is sent to court with one dress and one dagger, and has been told to lose the dagger. Vale’s roses are as sharp as her dialogue, and both draw blood. The romance is slow, the poison is not. I read it in two nights and have since moved my bed away from the climbing rose.",
      picture: "thorn-60",
    },
    {
      title: "Nine Keys for Agnes Pell",
      author: "by Juno Tarrow · The Ninth Press",
      text: "A locksmith of seventy-one inherits nine keys and not a single door. What follows is a quest in sensible shoes, through cellars, courts and one extremely grand wardrobe. It is the warmest book on this bench, and the cleverest. The seventh lock made me put down my tea. I have not looked at my own front door in the same way since.",
      picture: "keys-60",
    },
    {
      title: "House of Small Wings",
      author: "by Ottoline Varrick · Dusk & Daughters",
      text: "They come to the lamp at midnight, and each of them carries a memory that somebody in the village has lost. Varrick tells it so quietly that you lean in, and by then it is much too late to leave. A few chapters circle where they might have landed. But the ending opens like a window in June, and everything flies out.",
      picture: "moth-60",
    },
  ],
  next: {
    heading: "Next Moon",
    teaser: "The bell of Low Harrow has rung thirteen, and nobody will say who is missing.",
    address: "lanterngazette.example",
  },
};
