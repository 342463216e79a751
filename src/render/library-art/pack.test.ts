/*
 * Guards the rules that the packs must keep between them: how many pieces a category has, how ids
 * and keywords are formed, and how often a subject may return.
 */
import { expect, test } from "vitest";
import { packs } from "./packs/index.ts";

test("each category holds its pieces, under addresses of their own", () => {
  const pieces = packs.flatMap((pack) => pack.pieces);
  // Counts are summed by category because several packs may share one: "Textures" also takes in
  // the two Art Deco grounds.
  const counts = new Map<string, number>();
  for (const { category, pieces: own } of packs)
    counts.set(category, (counts.get(category) ?? 0) + own.length);
  expect(Object.fromEntries(counts)).toEqual({
    Flowers: 30,
    Foliage: 14,
    Arrangements: 6,
    Bookish: 13,
    Romance: 10,
    "Dark romance": 12,
    Fantasy: 13,
    Comedy: 12,
    Mystery: 8,
    Horror: 6,
    "Sci-fi": 5,
    Spicy: 9,
    Cosy: 7,
    Stickers: 12,
    Washes: 19,
    Frames: 9,
    Dividers: 8,
    Patterns: 8,
    Backgrounds: 14,
    "Ink doodles": 24,
    "Flat modern": 19,
    "Riso print": 19,
    "Retro groovy": 20,
    "Celestial foil": 19,
    "Paper cut": 17,
    "Pencil sketch": 18,
    "Gradient blobs": 19,
    "Vintage labels": 18,
    Textures: 21,
    "Washi & tape": 19,
    Scribbles: 21,
    "Art Deco": 23,
    "Pressed botanicals": 25,
    Cottagecore: 25,
    "Dark academia": 25,
    "Y2K chrome": 25,
    Editorial: 25,
    "Boho line & shape": 25,
    Collage: 25,
  });
  expect(new Set(pieces.map(({ id }) => id)).size).toBe(pieces.length);
  for (const { id, name, keywords } of pieces) {
    // No hyphen at either end: a name that ends in "!" would get one from slug and fail here.
    expect(id).toMatch(/^[a-z0-9]+(-[a-z0-9]+)*$/);
    // Thumbnails are stored as the id with "-t", so a piece "rose-t" would claim the thumbnail
    // address of "rose".
    expect(id).not.toMatch(/-t$/);
    // The name is compared along with the result so that a failure tells which piece it was.
    expect([name, keywords.length >= 2 && keywords.length <= 7]).toEqual([name, true]);
    for (const word of keywords) expect(word).toBe(word.toLowerCase());
  }
});

test("no pack repeats itself, and no subject is everywhere", () => {
  const homes = new Map<string, Set<string>>();
  for (const { category, pieces } of packs) {
    const shown = pieces.flatMap(({ art }) => (art.shows ? art.shows.split(" + ") : []));
    expect(shown.filter((one, place) => shown.indexOf(one) !== place)).toEqual([]);
    for (const one of shown) {
      // The first word is the subject; an entry with "painted" as its third word doesn't count
      // towards the limit of four categories.
      const [subject = "", , painted] = one.split(" ");
      if (painted !== "painted") homes.set(subject, (homes.get(subject) ?? new Set()).add(category));
    }
  }
  expect(
    [...homes]
      .filter(([, categories]) => categories.size > 4)
      .map(([subject, categories]) => [subject, ...categories]),
  ).toEqual([]);
});
