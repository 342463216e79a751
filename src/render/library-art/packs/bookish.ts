/*
 * Lists the "Bookish" pack, pairing a title and search words with a subject that `wash` looks up
 * by name.
 */
import { wash } from "../art.ts";
import { pack } from "../pack.ts";

/**
 * The title and the words are free text, but the name given to `wash` has to match an existing
 * subject, so rename both together.
 */
export const bookish = pack("Bookish", "Bookish ink & wash", [
  ["A book in bloom", "spring, imagination", wash("gardenBook")],
  ["Cat on a pile of books", "bookshop, lazy, pet", wash("bookCat")],
  ["Tea and three books", "teacup, weekend, cosy", wash("teaBooks")],
  ["Typewriter with a visitor", "writer, author, bird", wash("typewriter")],
  ["The cat's own shelf", "library, plants", wash("catShelf")],
  ["Books with a ribbon", "gift, christmas, mouse", wash("ribbonStack")],
  ["Library ladder", "bookshelf, reading room", wash("libraryLadder")],
  ["Corner bookshop", "shop, small town, street", wash("bookshop")],
  ["Coffee on the manuscript", "writer, draft, editing", wash("mugOnManuscript")],
  ["Night in your glasses", "reader, spectacles, dream", wash("glassesOnPage")],
  ["A whale of a story", "adventure, hand, sea", wash("handWithBook")],
  ["Reading lamp", "late, chapter, moth", wash("readingLamp")],
  ["Fox on a bookmark", "reader, tassel, chapter", wash("bookmark")],
]);
