/*
 * Provides the words for an issue built around conversations with writers, again as one typed
 * constant that does no work of its own. One portrait runs through most of it: the cover line is a
 * remark by its subject, the letter tells how that remark came about, and the feature leads up to
 * the silence in which she agrees to be printed. The second writer has the question-and-answer
 * section, and both turn up again in the essay captions. Because the import is type-only, it
 * disappears when the code is compiled and the module loads nothing at run time.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * Some details are repeated across sections and must stay in step. The silence lasts fifty-one
 * seconds in both `letter.text` and `feature.more`, and the twelve drafts appear on the cover, in
 * the contents and in `feature.text`, where she “says no eleven times”: 12 − 11 leaves the one she
 * keeps. `feature.quote` repeats a passage of `feature.text` word for word, so edit both. Here
 * `interview.name` carries a `\n` that the contents entry lacks, so it needs the break replaced by
 * a space before it can be used as a one-line name. Curly quotation marks sit inside the
 * double-quoted strings without escaping, because only a straight `"` ends them.
 */
export const spotlightWords: IssueWords = {
  cover: {
    kicker: "Interview",
    line: "“I write the ending first, and then I hide it.”",
    dek: "Vera Lindqvist has nothing left to prove,\nand twelve drafts to prove it",
    picture: "vera-77",
  },
  contents: {
    title: "Who’s Talking Now",
    entries: [
      ["Turn It Up", "Why this magazine has no experts in it."],
      ["Vera Lindqvist Says No", "Twelve drafts, one red pen and the word she likes best."],
      ["Idris Okonjo", "The crime writer who can’t stand blood."],
      ["Before Page One", "Five desks, photographed before anybody tidied up."],
      ["Loud and Clear", "Three books that don’t ask for permission."],
    ],
    picture: "shelf-spotlight-266",
  },
  letter: {
    headline: "Turn It Up",
    text: `There are no critics in this issue. No round tables, no lists of the ten most important anything. There is one chair, one lamp and somebody who made a book. We ask a question. Then we do the hard part, which is to be quiet.

You would be surprised how long a silence can be. With Vera Lindqvist it lasted fifty-one seconds. I counted, because I was afraid of her. Our photographer looked at the floor. And then she said the sentence that is now on our cover, quite softly, to her coffee. If I had helped her along, we would have got the one she says on television.

Writers are asked the same five things wherever they go. Where do your ideas come from? Is it about you? Pen or keyboard? They have smooth answers, like stones that have been in many pockets. We wait until those run out. What comes next is often short, sometimes rude, and nearly always true.

So expect people who change their minds in the middle of a line. We leave that in. Idris Okonjo takes back an entire answer and gives us a better one. Five authors let us photograph their desks before they had cleared away the biscuits. One of them has not forgiven us yet.

And when you have finished, try it yourself. Ask somebody you know well what they are really working on. Put down your phone, count to fifty-one, and don’t help. Then write to me and tell me what they said. I promise not to print it, unless it is good.`,
    signature: "— Mo Castellan",
    picture: "mo-64",
  },
  feature: {
    headline: "Vera Lindqvist\nSays No",
    standfirst:
      "No to sequels, no to adverbs, no to the film with the talking horse. The most stubborn novelist in the north says yes to coffee.",
    byline: "Words Mo Castellan · Photographs Kit Arden",
    text: `She is eleven minutes early and annoyed that we are not. Vera Lindqvist puts her coat on one chair, her bag on another, and takes the third, so that nobody can sit beside her and be nice. “Ask me something,” she says. “But not about the horse.”

Everybody asks about the horse. Two years ago a studio offered her more money than her village has ever seen for the rights to Cold Harbour. They had just one small wish. In chapter nine a horse stands in the snow and looks at a house. Might it perhaps say something? Lindqvist sent back the contract with a single word across all forty pages. It took her, she says, a whole felt pen. She kept the cap, and it stands on her desk, where other people have a prize.

It is the word she likes best. She says it to festivals, to prizes with dinners, to readers who would like to know what happened afterwards. “Nothing happened afterwards. That is why it’s the end.” But watch her say it to her own work, and you begin to understand. There are twelve drafts of every novel. She numbers them, reads them aloud to an empty kitchen, and says no eleven times.

What is left is famously thin. Her longest book has a hundred and ninety pages; you could post it through a letter box, and people do. “I’m not a minimalist,” she says. “I just don’t like to be interrupted, so I don’t interrupt.” She turns her cup a quarter of the way round, exactly, as if somebody were going to check.

Then the lamp goes out. Kit kneels down to look for the fuse, and in the dark, to nobody in particular, she starts to talk.

I have the recording. You can hear a spoon, a tram and a man under a table saying sorry. And you can hear a voice which is not the one from the festivals. It is younger, and in less of a hurry, and it comes from somewhere a long way north of here.`,
    quote: "“Nothing happened afterwards. That is why it’s the end.”",
    more: `She talks about her father, who mended clocks and hardly spoke, and who once walked nine kilometres to tell her that her first story had a good door in it. About the winter in which she wrote nothing and learned to skate. About the ending, which always comes first, and which she keeps in an envelope on top of the fridge, so that she has to climb up to cheat. About the horse, in the end: it was real, it was called Monday, and it never did say anything.

When the light comes back she looks at us as though we had come in without knocking. “You won’t print that,” she says. She has folded her napkin into a very small square. It isn’t a question. I say that I would very much like to.

Fifty-one seconds. Outside a tram goes by, and then another one. Kit has found the fuse long ago, and is still under the table, out of respect. She puts on her coat, picks up her bag, and stops at the door.

“Yes,” says Vera Lindqvist. “All right. But take out the skating.”`,
    picture: "stage-spotlight-133",
  },
  interview: {
    name: "Idris\nOkonjo",
    intro: "Fourteen murders in print,\nand he faints at a paper cut.",
    talk: [
      [
        "You write about murder, and you can’t look at blood. How?",
        "I look at everybody else. The neighbour who has baked far too much. The boy who is suddenly good at homework. A murder takes four seconds, and then people behave oddly for years. That is the book.",
      ],
      [
        "Do you know who did it when you begin?",
        "I know who will be blamed. No, wait, that’s the answer that I always give. The truth is that I find out on about page two hundred, and then I have to go back and apologise to six people.",
      ],
      [
        "What is the worst advice you were ever given?",
        "“Write what you know.” I knew about photocopiers. So I wrote nine hundred pages about a photocopier. Write what you would cross the street to find out. You’ll get there sooner, and with better shoes.",
      ],
      [
        "Last question. What are you afraid of?",
        "A tidy desk. It means that I am either between two books or about to be visited by my mother. Both of them make me sit up straight, and I have never written one good line sitting up straight.",
      ],
    ],
    picture: "idris-64",
  },
  essay: {
    title: "Before Page One",
    captions:
      "Row by row: Lindqvist, 5 a.m. · Okonjo’s noisy one · third coffee, no sentence · the lamp that stays on · the shop that sold her first book, twice",
    pictures: [
      "desk-spotlight-100",
      "typewriter-spotlight-130",
      "tea-spotlight-130",
      "lamp-spotlight-82",
      "shop-spotlight-134",
    ],
  },
  reviews: [
    {
      title: "Ashmere",
      author: "by Teodor Quillam · Northlight",
      text: "A mountain burns for a whole summer, and a village decides not to talk about it. Quillam writes in short, hot sentences, and he knows precisely when to open a window. You can read it in an afternoon. Then you will want to ring somebody up, and you won’t know how to begin. That is the point, and it is a very good one.",
      picture: "ember-60",
    },
    {
      title: "The Humming Stair",
      author: "by Odile Penhart · Room Eleven",
      text: "A sound engineer moves into a house where one stair sings. She records it, and then she records what answers. It could have been a ghost story, but Penhart is after something odder: what it costs to listen properly. Play it loud. The middle sags by half a tone, and then the last chapter arrives like a choir on the landing.",
      picture: "stair-60",
    },
    {
      title: "Honey on Credit",
      author: "by Wren Halloway · Apiary",
      text: "Money, bees and a family that is good with only one of them. Halloway’s debut is furious, funny and full of numbers, and it made me check my bank account twice. Nobody learns a lesson. Somebody gets stung. If she can do this with a hive and an overdraft, then I would like to lend her a whole city.",
      picture: "honey-60",
    },
  ],
  next: {
    heading: "Up Next",
    teaser: "He wrote a bestseller in a laundrette.\nWe bring the coins, and he brings the truth.",
    address: "spotlight.example",
  },
};
