/*
 * Contains the copy for a home-made zine issue, whose voice is set by the strings themselves: the
 * lower case is typed in, including headings, names, book titles and the “row by row” caption
 * lead, and isn't left to styling. The object fills the same sections as the other issues, so the
 * difference lies in the values and not in the structure. Its main piece is a field guide to
 * water-damaged books, described in `text` and then given first aid in `more`, which makes the
 * order of those two fields matter.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * The cover is one sentence spread over two fields: `line` ends in a comma and `dek` carries on
 * from it, so neither reads properly alone or in reverse order. Its “five wet books” are the bath,
 * rain, tea, sea and cry books of `feature.text`, where a girl later has “all five in one”; adding
 * a sixth kind means changing both places. Short display strings use `\n` for a line break within
 * a phrase, as in the headline and quote, whereas the long texts use blank lines between
 * paragraphs. Caption and picture order must agree here as well: the 7:12 comes last, beside
 * `train-zine-134`.
 */
export const zineWords: IssueWords = {
  cover: {
    kicker: "free to\na good home",
    line: "inside: a spell against spoilers,",
    dek: "five wet books and one very good cat",
    picture: "cat-zine-108",
  },
  contents: {
    title: "what’s in here",
    entries: [
      ["hello, stapler", "how this got made, and who bled on it."],
      ["rain is a bookmark", "a field guide to wet books, with drawings."],
      ["juno marsh", "she swaps zines for jam. we brought a jar."],
      ["things i read at", "bus stops, mostly. also one wedding."],
      ["three good ones", "reviews by people who folded down the corners."],
    ],
    picture: "shelf-zine-266",
  },
  letter: {
    headline: "hello, stapler",
    text: `this is number four. we made it on the kitchen floor with two inks, one and a half pairs of scissors and a stapler that belongs to the library. (hello, library. you’ll get it back. it has been a very happy stapler.)

if some of the colours don’t quite meet, that is on purpose. well. it was an accident two hundred times in a row, and at some point that counts.

here is what we believe. you may write in books. you may read the last page first. you may love a book that everybody else finds silly, and carry it about until it falls apart, and then carry the parts. nobody ever got a prize for clean margins.

there are no adverts in here, because nobody asked. there is a recipe, because somebody did. the spelling is ours. if you find a mistake, cut it out and keep it: it’s a limited edition.

read this in the bath. leave it on a train. tear out page seven and put it up over your sink. and if there’s something that you want to say about a book, don’t wait until you’re clever. fold a sheet of paper in half, and in half again, and you have eight pages. that’s all it ever is.

see you on the floor.`,
    signature: "— pip (and the cat)",
    picture: "pip-64",
  },
  feature: {
    headline: "rain is\na bookmark",
    standfirst:
      "a wet book is not a broken book. it’s a book with a date in it. here is how to tell them apart.",
    byline: "words pip · drawings juno marsh",
    text: `everybody has one. mine is blue and twice as thick as it used to be. it fell into a canal in june, and it has been trying to tell me about it ever since.

we went round with a notebook and asked people to show us their wet ones. nobody said no. they brought them out like old dogs.

the bath book. wavy at the bottom, dry on top. smells of lavender and being late. you’ll know the page where the owner fell asleep, because it’s the one that has gone see-through.

the rain book. spotted all over, like an egg. it was held over somebody’s head, which is a fine thing for a book to do. look inside for a leaf. if there isn’t one, put one in. somebody will find it in ten years and think that you were wise.

the tea book. has a ring on the front, and another one further on, where the good bit starts. never trust a cookbook without one.

the sea book. crunches. you can shake it on your desk in january and have a small beach. don’t try to dry it. it doesn’t want to be dry.

the cry book. only two or three spots, and always near the end. people say that it was the tea. nod, and give it back with both hands.

a girl at the bus stop had all five in one. it was about penguins. we offered her our best umbrella for it. she thought about it for two buses, and then she said no.`,
    quote: "“they brought them\nout like old dogs.”",
    more: `first aid: don’t panic, and don’t use the oven. (hello, tom.) stand it up like a tent. put kitchen paper in every twenty pages, and change it when you change your socks. after two days, lay it flat under something heavy. other books are best. they know what it’s going through.

if a page has come loose, don’t glue it. read it first. sometimes they only want a minute to themselves. then tuck it back in where it was, or where you think it would have been happier.

mould is a no. copy out your favourite line and let the rest go. we buried a cookbook in spring. something’s coming up.

it will never close properly again. good. now it’s always a little bit open, like a door with music behind it.

write the date inside, and what the weather was like. then lend it to somebody with an umbrella.`,
    picture: "umbrellas-zine-133",
  },
  interview: {
    name: "juno marsh",
    intro: "sixty zines, no money,\neleven kinds of jam.",
    talk: [
      [
        "why jam?",
        "i had forty copies and nobody had any cash. a man at the market had plums. now i have a whole shelf. money never once made anybody tell me about their grandmother, and jam does it every time.",
      ],
      [
        "what was your first one about?",
        "my neighbour’s hat. eight pages. i put it through his door, and he came round and corrected page five. it was a great review. he still wears the hat, but now he waves with it.",
      ],
      [
        "what do you do when you’re stuck?",
        "i cut something up. if you can’t write a page, take an old one and some scissors, and move the words around until one of them looks surprised. then you start there. also: biscuits.",
      ],
      [
        "any tips for people who can’t draw?",
        "draw badly, but on every page. after six pages it’s a style. after twelve, somebody will ask you where you studied. say “on the floor”, and then offer them some jam.",
      ],
    ],
    picture: "juno-64",
  },
  essay: {
    title: "things i read at",
    captions:
      "row by row: the bus stop, all of november · the cat’s place (i’m a guest) · work, sorry · my own birthday · the 7:12, facing backwards",
    pictures: ["umbrellas-zine-100", "cat-zine-130", "tea-zine-130", "garden-zine-82", "train-zine-134"],
  },
  reviews: [
    {
      title: "a ghost for tuesdays",
      author: "by mabel thistlewood · small lamp",
      text: "he only comes on tuesdays, and he likes his tea weak. that’s it, that’s the book, and i cried on a bus. lend it to somebody who lives alone. draw a little ghost inside the cover first. i gave it four stars, because i wanted it to be wednesday for a bit longer.",
      picture: "ghost-60",
    },
    {
      title: "two crows, unpaid",
      author: "by hal brackwater · ferrous",
      text: "the crows are right about everything. i now say hello to all crows, to be on the safe side. it’s a murder book (ha), and it’s nasty and quick, and the swearing is excellent. one corner folded down for every good line. it doesn’t close any more.",
      picture: "crows-60",
    },
    {
      title: "the marmalade heist",
      author: "by dario vell · bright & sons",
      text: "old people steal a recipe. there’s a chase in a very slow van. i read it standing up in the shop, and then i felt bad and bought it, and then i read it again. smells of oranges, but that might be me. swap you for plum.",
      picture: "orange-60",
    },
  ],
  next: {
    heading: "number five",
    teaser: "a map of every bench in town,\nmarked out of ten for reading on. bring a cushion.",
    address: "papercuts.example",
  },
};
