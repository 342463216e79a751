// An author's shelves: 150 books that nobody wrote. Those whose cover lies among the templates' pictures show it.

const withCover = [
  ["boat-70", "The Long Way to Water", "Pell Anstruther", "literary"],
  ["bramble-60", "Bramblemere", "Rosamund Vale", "fantasy"],
  ["crows-75", "Two Crows, Unpaid", "Hal Brackwater", "mystery"],
  ["ember-75", "Ashmere", "Teodor Quillam", "fantasy"],
  ["fox-70", "A Fox at Vespers", "Marit Oslewood", "literary"],
  ["ghost-70", "A Ghost for Tuesdays", "Mabel Thistlewood", "romance"],
  ["honey-75", "Honey on Credit", "Wren Halloway", "romance"],
  ["keys-70", "Nine Keys for Agnes Pell", "Juno Tarrow", "mystery"],
  ["map-75", "Where the Map Gives Up", "Ines Carrowmore", "biography"],
  ["moons-75", "Moon Arithmetic", "Isaura Brennig", "poetry"],
  ["moth-75", "House of Small Wings", "Ottoline Varrick", "mystery"],
  ["orange-75", "The Marmalade Heist", "Dario Vell", "thriller"],
  ["sloe-60", "Sloe Queen", "Rosamund Vale", "fantasy"],
  ["soup-70", "Soup for a Storm", "Bettina Oake", "literary"],
  ["stair-70", "The Humming Stair", "Odile Penhart", "horror"],
  ["thorn-70", "Thornwick", "Rosamund Vale", "fantasy"],
  ["tide-75", "The Tidekeeper's Ledger", "Corin Ashlark", "literary"],
  ["windows-75", "Every Window But One", "Sunniva Rook", "thriller"],
];

/**
 * The comma parts the entries, so no entry can hold one. This list sets the rows of the grid
 * below, `seconds` its columns.
 */
const firsts =
  "The Salt,A Quiet,The Borrowed,Winter's,The Ninth,An Honest,The Paper,Midnight at the,The Last,A Small,The Glass,Letters to the".split(
    ",",
  );
const seconds =
  "Orchard,Harbour,Apothecary,Bell,Cartographer,Lamplighter,Garden,Ferry,Inheritance,Clockmaker,Lighthouse".split(
    ",",
  );
const authors =
  "Tansy Quill,Hollis Wray,Marguerite Osei,Ivo Lindqvist,Perpetua Nash,Caspian Doyle,Noor Haddad,Solveig Berg,Idris Bowen".split(
    ",",
  );
const genres = ["literary", "fantasy", "romance", "mystery", "thriller", "sciFi", "horror"];

/**
 * Pairs 12 openings with 11 nouns, which gives 132 titles and, with the 18 above, 150 books. Steps
 * of 5 and 2 keep neighbours from sharing an author: row 1, column 3 is "A Quiet Bell", with
 * author (5 + 6) % 9 = 2 and genre (1 + 3) % 7 = 4, thriller. The null holds the cover's place, so
 * both lists have the same four columns.
 */
const plain = firsts.flatMap((first, row) =>
  seconds.map((second, column) => [
    null,
    `${first} ${second}`,
    authors[(row * 5 + column * 2) % authors.length],
    genres[(row + column) % genres.length],
  ]),
);

/**
 * Whatever isn't in the four columns follows from the position, so a row put in the middle
 * renumbers the books after it, and covers are asked for by id. Index 32 becomes book-33 with 180
 * + 1184 % 320 = 404 pages and a rating of 3 + 2 / 2 = 4. A condition that fails spreads false or
 * null, which adds no key.
 */
export const books = [...withCover, ...plain].map(([cover, title, author, genre], index) => ({
  id: `book-${index + 1}`,
  title,
  author,
  genre,
  pages: 180 + ((index * 37) % 320),
  rating: 3 + (index % 5) / 2,
  ...(index % 6 === 0 && { series: "The Merrowick Books" }),
  ...(index % 4 === 0 && { favoriteQuote: "Somebody keeps lighting the lamp." }),
  ...(cover && { cover, coverURL: `/api/plimsa/sync/books/book-${index + 1}/cover?v=1` }),
}));
