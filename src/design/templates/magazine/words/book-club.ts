/*
 * Supplies the words and picture names of the book club issue, as plain data without any logic.
 * The document builder finds it under "mag-bookclub" and hands it to the issue builder together
 * with the theme, so fonts, colours and positions are not decided here. The sections lean on one
 * another: the contents page announces the later ones by title, and the book on the cover is the
 * one the feature cooks for. A change in one section therefore often needs a change in another.
 * One object serves every issue built from it, so code that reads it should not write to it.
 */
import type { IssueWords } from "./issue-words.ts";

/**
 * The contents entries follow the order of the sections below, from letter to reviews, and repeat
 * their titles by hand. The feature's headline has a line break that its entry replaces with a
 * space, so the two strings are not equal. In the essay, the five captions are parted by " · " and
 * match the five pictures by position. Each item of the talk is a question followed by its answer.
 * Blank lines inside the backtick texts part the paragraphs and belong to the string, so indenting
 * those lines would put spaces into the text. Numbers recur too: the cover and the letter both
 * promise eight questions.
 */
export const bookClubWords: IssueWords = {
  cover: {
    kicker: "Pick of the month",
    line: "Soup for a Storm",
    dek: "Eight good questions · a soup for ten · how to end an argument",
    picture: "soup-67",
  },
  contents: {
    title: "What’s On Tonight",
    entries: [
      ["Come In, It’s Open", "Why you are welcome even if you only read the ending."],
      ["One Pot, Ten Opinions", "How a fishing village cooks its way through a novel."],
      ["Noor Adeyemi", "She has run the same club for thirty years and liked nine books."],
      ["Tables We Borrowed", "Five places to meet when your flat has four chairs."],
      ["Bring or Bin?", "Three books, and what happened when we passed them round."],
    ],
    picture: "shelf-bookclub-266",
  },
  letter: {
    headline: "Come In, It’s Open",
    text: `Somebody always arrives early and has to be given a job. If that is you, thank you: the napkins are in the second drawer. If you are the person who arrives late with wet hair and a bag of clementines, thank you too. We kept you the good chair, and nobody has said anything clever yet.

I have been to book clubs with rules. There was one where you had to raise a pencil. There was one where the host had underlined things in advance, for all of us, in five colours. What I remember from them is the crisps. What I remember from the others is a retired bus driver explaining, with both arms, why the heroine should have taken the earlier ferry. He was right, and I have never read a ferry in the same way since.

So this is a magazine for the second kind. Each month we pick one book and cook something that goes with it. We give you eight questions, because seven is too few and nobody ever gets to nine. And we tell you honestly where the dull part is, so that you can plan a weekend round it.

You don’t have to have finished. You don’t even have to have begun, as long as you ask at least one question that makes the rest of us leaf back. Last month somebody who had only seen the cover won the evening.

Put the kettle on at page one. Fight kindly. And if two of you should end up on the stairs at midnight, still talking about the ferry, you are doing it exactly right.`,
    signature: "— Bea, who has the key",
    picture: "bea-64",
  },
  feature: {
    headline: "One Pot,\nTen Opinions",
    standfirst:
      "In Skerrow they don’t discuss a novel until everyone has chopped something. We took a knife, a notebook and the wrong sort of onions.",
    byline: "Words Dilys Hale · Pictures Ro Tamm",
    text: `The club meets in the lifeboat station, because it has the biggest table and the best excuse for leaving early. There are ten of them, or nine when the weather is bad. At six o’clock the boat is pushed back a yard, the oilskins are hung up, and Margit puts a pot on the stove that was once used for boiling nets.

“Hands first,” she says, and gives me a carrot. Nobody may mention the book before the soup is on. It sounds like a strange rule until you have tried it. People who are chopping don’t make speeches. They say small true things sideways, about their sister, or about rain, and an hour later you notice that all of it was about the novel.

This month’s is Soup for a Storm, and opinions are strong. Old Pelle thinks that the captain is a fool. The twins think that he is a hero and also a fool. Ana, who delivers the post, read the last chapter in her van with the engine off, and has clearly been crying. She says it was the onions, although that was on Thursday.

By eight the windows have steamed up and nobody can see the harbour. The spoons go round, and so does chapter eleven. Somebody reads the argument on the pier aloud, and somebody else answers, as if she had been waiting for years to tell that man what she thinks of him. The pot is scraped. There is one dumpling left, and it goes, after a vote, to whoever changed her mind. Tonight that is Ana. She came in saying that she would have thrown the letter into the sea. Now she would have waited for the tide to turn, and then thrown it in.

I ask how they choose the books. Pelle points at the stove with his spoon. “Anything that takes longer than a soup,” he says, “and makes you less hungry.” Then he remembers the winter of the Russian one. It had six hundred pages and a great many uncles, and they cooked their way through eleven kinds of beetroot. Two people got engaged. Nobody has ever found out how it ends, and nobody in Skerrow will let you tell them.`,
    quote: "“People who are chopping\ndon’t make speeches.\nThey say small true things.”",
    more: `For ten people you need three onions, a kilo of potatoes, two leeks, a handful of barley and whatever the boat brought in. Soften the onions for as long as it takes to agree that the first chapter is slow. Add the rest, cover it with water and argue for forty minutes.

Put the fish in last, when voices are raised: it only needs a page or two. Then switch off the heat and let everybody calm down. Salt, dill, the juice of a lemon. Serve with bread, and with question five, which is the one about the sister.

If you have no harbour, use smoked fish and open a window. If you have no fish, use mushrooms, and say that the captain was a vegetarian: somebody is sure to contradict you, and there you are, in the middle of chapter two. Margit’s only other advice is to make too much. The best thing anyone ever said about a book in that room was said by a man who had only come back for his hat, and who stayed for a third bowl.

They have done this forty-one times now. They have disliked nineteen of the books. “But never,” says Margit, wiping the table for the lifeboat, “a single evening.”`,
    picture: "supper-bookclub-133",
  },
  interview: {
    name: "Noor Adeyemi",
    intro: "Thirty years, three hundred and sixty books\nand one rule about cake.",
    talk: [
      [
        "You have liked nine books in thirty years. Why go on?",
        "Because I have liked every single person who disagreed with me. Well, nearly. And a book you can’t stand is a gift to a club. You agree about a masterpiece in ten minutes, and then you have to talk about parking.",
      ],
      [
        "What makes a good question?",
        "It has to be one you can’t answer by having read the back cover. I ask who in this story you would lend money to. Within a minute they are shouting, and half of it is about themselves.",
      ],
      [
        "How do you deal with somebody who talks too much?",
        "I hand them the cake and ask them to cut it into equal pieces for eleven people. By the time they have worked that out, the quiet ones have begun, and nobody can stop them any more.",
      ],
      [
        "And the rule about cake?",
        "Whoever hasn’t read the book has to bake. We have had some really terrible discussions over the years, and I don’t believe that I have ever once gone home hungry.",
      ],
    ],
    picture: "noor-64",
  },
  essay: {
    title: "Tables We Borrowed",
    captions:
      "Row by row: Ana’s kitchen, after midnight · the chairman, asleep · back room of Books & Lamps · a table for one, on purpose · the minutes of the last meeting",
    pictures: [
      "tea-bookclub-100",
      "cat-bookclub-130",
      "shop-bookclub-130",
      "branch-bookclub-82",
      "typewriter-bookclub-134",
    ],
  },
  reviews: [
    {
      title: "Every Window but One",
      author: "by Sunniva Rook · Tallow House",
      text: "A tower block, a dark flat, and forty neighbours who each know a piece of what happened there. We argued about it for two hours and about the lift for a third. It is perfect for groups who like to make lists. Read it with a pencil, and let the quietest person in the room guess first. Ours was right.",
      picture: "windows-60",
    },
    {
      title: "The Tidekeeper’s Ledger",
      author: "by Corin Ashlark · Lantern & Oar",
      text: "A lighthouse keeper writes down every ship, and then begins to write down some that never came. Half of us were enchanted. The other half wanted to know who cleaned the lamp. If your club likes weather, secrets and sentences that you have to read twice, bring it. If not, bring it anyway and take the sofa.",
      picture: "tide-60",
    },
    {
      title: "The Marmalade Heist",
      author: "by Dario Vell · Bright & Sons",
      text: "Five pensioners try to steal back a recipe from a very large company. It was the fastest read of our year, and the only one that made somebody snort tea. Don’t expect deep water. Do expect to be asked, on the way home, what you would break into a factory for. We are meeting again about that.",
      picture: "orange-60",
    },
  ],
  next: {
    heading: "Next Month",
    teaser: "A ghost who only comes on Tuesdays,\nand the dumplings that keep him there.",
    address: "bookclub.example",
  },
};
