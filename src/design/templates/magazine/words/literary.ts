/*
 * Holds the text of an issue about slow reading, with a library visit as its main story, in the
 * same shape as every other `IssueWords` object, so code written against that type can take this
 * one in their place. It is plain data, built once when the module loads and exported by name.
 * Several sections retell the same facts in shorter form: the cover counts the rooms and reviews,
 * the contents and standfirst summarise the feature, and the letter previews the interview. A
 * change to one section therefore often needs a matching change in another.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * The long texts are template literals, so blank lines inside them are the paragraph breaks and
 * reach the user of the string as `\n\n`. That is why their paragraphs start at the left margin:
 * indenting them to match the code would put those spaces into the text. The last contents line,
 * “A rowing boat, a sum and two unpaid crows”, follows the order of `reviews`, and the cover's
 * “five rooms and three reviews” matches the lengths of `essay.pictures` and `reviews`. The
 * opening sentence of `feature.quote` comes from `more`, not `text`, while its closing question
 * stands only in the quote.
 */
export const literaryWords: IssueWords = {
  cover: {
    kicker: "Slow reading",
    line: "The house where nobody finishes a book on time.",
    dek: "Also: a locksmith, five rooms and three reviews",
    picture: "window-literary-94",
  },
  contents: {
    title: "In These Pages",
    entries: [
      ["On Being Late", "The editor apologises for nothing, at some length."],
      ["A Library Without Clocks", "Four days at Holm Abbey, where they keep your watch in a drawer."],
      ["Tomas Averill", "The novelist who throws away every third page, and misses them."],
      ["Rooms That Read", "Five corners where a book has been open for years."],
      ["The Short Shelf", "A rowing boat, a sum and two unpaid crows."],
    ],
    picture: "shelf-literary-266",
  },
  letter: {
    headline: "On Being Late",
    text: `This issue was due in the autumn. You will have noticed that it isn’t autumn. We could blame the printer, who is blameless, or the post, which is only slow. The truth is that somebody left a novel on the proof-reading table, and that everybody in the office then had something to look up near the table.

I have come to think of lateness as the honest condition of readers. We are late for dinner because of a chapter, and late to the chapter because of a footnote. There are books that I meant to read at twenty and met at fifty. They were very polite about it. One of them had even got better in the meantime, or perhaps I had.

So we have made an issue about taking one’s time. Our reporter handed in her watch at a library in the hills and was not easily persuaded to fetch it back. Tomas Averill explains why he writes three pages in order to keep two. And we asked five readers to show us the one chair in which they cannot be found.

You don’t have to read all of it at once. You don’t have to read it in order either, and if you begin with the reviews, as I do with every magazine but this one, nobody here will ever know. Put it down when the soup boils. It will be exactly as late when you come back.

I would only ask one thing. When you have finished, whenever that is, lend it to somebody who is always on time. They need it more than we do.`,
    signature: "— Ilse Marrable",
    picture: "ilse-64",
  },
  feature: {
    headline: "A Library\nWithout Clocks",
    standfirst:
      "At Holm Abbey they take your watch at the door and show you eleven thousand books. Our reporter missed three trains.",
    byline: "Words Harriet Loam · Pictures Jon Abery",
    text: `The first thing they take from you at Holm Abbey is your watch. It goes into a drawer lined with green felt, beside forty others, and Sister Brid writes your name on a luggage label. “You will not miss it,” she says. “It will not miss you.” Then she points up the stairs, to eleven thousand books and no due dates.

The library began with a mistake. In 1926 the builders hung the great clock facing inwards, so that it told the time only to the rafters, and the money ran out before it could be turned. The people of the valley, who had come to get warm, found that an afternoon without a clock is longer than other afternoons. They came again in spring, when it was no longer cold.

Nobody here is proud of finishing. There is a retired surveyor who has been reading the same sea story since his daughter was born; she is a surveyor herself now, and brings him soup. There is a girl of nine who reads only beginnings. She has copied four hundred of them into a school notebook, and will tell you quite kindly that most books go downhill once the first door has been opened.

I had packed three novels for four days, and a plan. By the first evening I had read eleven pages and looked out of the window for the rest. On the second day I read the same eleven pages again and found a joke that I had run straight past. It was a good joke. It had been waiting there since 1871.

After that I stopped counting. I read a paragraph, went to see whether the pears were ripe, and came back to find the paragraph still warm. Somewhere a kettle was always about to boil. In the evening we compared notes on the stairs. A carpenter had read a single sonnet, twice, and was pleased with how the day had gone. Nobody asked him what it meant. He told us in the end, of his own accord, over the last of the pears.`,
    quote: "“You would not walk ahead\nof a friend on a path.\nWhy do it to a book?”",
    more: `“People think that slow reading is about slowness,” says Brid, who was a racing cyclist before she was anything else. “It is about company. You would not walk ahead of a friend on a path.” She reads with a ruler under the line, and moves it only when she feels like it.

The rules fit on a postcard. Don’t whisper; it is louder than talking. Put a book back where you would look for it. If you fall asleep, somebody will take your glasses off and lay them on page one.

I asked her whether anyone had ever been in a hurry here. Once, she said: a man from the ministry, who had come to count the books. He had until four o’clock. They gave him a chair by the south window and the first volume of something long. He still comes in March. The books have never been counted.

On the last morning I was given back my watch. It had stopped, of course: nobody had wound it. I stood on the platform with the right time all around me and my novel open at page forty. The train came in, very punctual, and I let it go.`,
    picture: "hall-literary-133",
  },
  interview: {
    name: "Tomas Averill",
    intro: "On writing three pages to keep two, and on the drawer where the third one goes.",
    talk: [
      [
        "You throw away a third of what you write. Does it hurt?",
        "Only on Tuesdays. I used to think of it as waste, until I noticed that the two pages left were leaning on the one that had gone. You can’t see a tent’s poles from outside, but I wouldn’t take them down.",
      ],
      [
        "Where do the lost pages live?",
        "In a drawer that doesn’t quite close. My wife reads them. She says there is a whole second novel in there, about a man who keeps being interrupted, and that it is the better of the two.",
      ],
      [
        "What do you read while you are writing?",
        "Timetables, seed catalogues, the backs of things. Anything with good nouns. I can’t read novels then: I catch the voice as other people catch a cold, and I’m no use to anybody for a week.",
      ],
      [
        "And when do you know that a book is done?",
        "When I begin to correct the corrections back again. Then I wrap it in brown paper, so that I can’t see it, walk to the post office by the long way round, and buy myself a bun.",
      ],
    ],
    picture: "tomas-64",
  },
  essay: {
    title: "Rooms That Read",
    captions:
      "Row by row: the surveyor’s chair, Holm · second cup, Wells · the night porter, off duty · lamp and alibi, Hexham · seat 14, all the way to the sea",
    pictures: [
      "chair-literary-100",
      "tea-literary-130",
      "cat-literary-130",
      "lamp-literary-82",
      "train-literary-134",
    ],
  },
  reviews: [
    {
      title: "The Long Way to Water",
      author: "by Pell Anstruther · Lantern & Oar",
      text: "A woman buys a rowing boat four hundred miles from the coast and sets off to find out where the stream goes. Very little happens, all of it beautifully, and by the second lock you will have stopped asking what it means. Anstruther knows how heavy a wet rope is, and what people say to each other when they are both pulling on one.",
      picture: "boat-60",
    },
    {
      title: "Moon Arithmetic",
      author: "by Isaura Brennig · Half Crown Press",
      text: "Two sisters, one observatory and a sum that refuses to come out. Brennig writes about numbers as others write about weather, and about sisters as if she had been listening at the door. The last third hurries a little. The first two are so good that you won’t mind being walked home at a trot.",
      picture: "moons-60",
    },
    {
      title: "Two Crows, Unpaid",
      author: "by Hal Brackwater · Ferrous Books",
      text: "Somebody has hired two crows to watch a village, and nobody has told the village. This is a crime novel in which the only reliable witnesses have feathers and a grudge. It is short, black and extremely funny, and it contains the best description of a parish meeting that I have ever had to read aloud to a bus.",
      picture: "crows-60",
    },
  ],
  next: {
    heading: "Next Issue",
    teaser: "We follow one lost letter for eleven years,\nand meet the postman who never gave up on it.",
    address: "thequietshelf.example",
  },
};
