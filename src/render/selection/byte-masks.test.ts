/*
 * Checks the mask operations on pictures and masks written as rows of letters, so that input and
 * expected result can be compared by eye. `picture` turns letters into RGBA bytes, `mask` turns
 * "x" into 1, and `shown` cuts a flat result back into rows.
 */
import { expect, test } from "vitest";
import { fillMaskHoles, growMask, magicWandMask } from "./byte-masks.ts";

/**
 * "," is 4 steps of red away from ".", so tolerance 4 takes it and 0 does not. " " and "_" are
 * both fully transparent but differ in red.
 */
const colours: Readonly<Record<string, readonly number[]>> = {
  ".": [200, 200, 200, 255],
  ",": [204, 200, 200, 255],
  "#": [40, 40, 40, 255],
  " ": [0, 0, 0, 0],
  _: [90, 0, 0, 0],
};

const picture = (...rows: string[]) => ({
  data: Uint8ClampedArray.from(rows.flatMap((row) => [...row].flatMap((letter) => colours[letter]))),
  width: rows[0].length,
  height: rows.length,
});

/** Rows of "x" for selected. */
const shown = (mask: Uint8Array, width: number) =>
  [...mask]
    .map((value) => (value ? "x" : "-"))
    .join("")
    .match(new RegExp(`.{${width}}`, "g"));
const mask = (...rows: string[]) =>
  Uint8Array.from([...rows.join("")].map((letter) => (letter === "x" ? 1 : 0)));

test("the wand takes what hangs together through sides, not through corners", () => {
  const art = picture("..#..", ".#...", "#.,..");
  expect(shown(magicWandMask(art, 0, 0, { tolerance: 4, contiguous: true }), 5)).toEqual([
    "xx---",
    "x----",
    "-----",
  ]);
  // (9, 9) lies outside the 5 by 3 picture and is clamped to column 4, row 2.
  expect(shown(magicWandMask(art, 9, 9, { tolerance: 4, contiguous: true }), 5)).toEqual([
    "---xx",
    "--xxx",
    "-xxxx",
  ]);
  expect(shown(magicWandMask(art, 0, 0, { tolerance: 0, contiguous: false }), 5)).toEqual([
    "xx-xx",
    "x-xxx",
    "-x-xx",
  ]);
  // From a transparent seed every transparent pixel matches, so the 90 steps of red do not count
  // even at tolerance 0.
  expect(shown(magicWandMask(picture(" _#"), 0, 0, { tolerance: 0, contiguous: true }), 3)).toEqual(["xx-"]);
});

test("a winding corridor is followed to its end", () => {
  const maze = picture(".....", "####.", ".....", ".####", ".....");
  expect(shown(magicWandMask(maze, 0, 0, { tolerance: 1, contiguous: true }), 5)).toEqual([
    "xxxxx",
    "----x",
    "xxxxx",
    "x----",
    "xxxxx",
  ]);
});

test("growing makes a square of a pixel and stops at the edges", () => {
  // The pixel at column 1, row 1 would reach from -1 to 3 both ways; the part below 0 is cut off
  // and does not wrap into the row before.
  const grown = growMask(mask("------", "-x----", "------", "------", "-----x"), 6, 5, 2);
  expect(shown(grown, 6)).toEqual(["xxxx--", "xxxx--", "xxxxxx", "xxxxxx", "---xxx"]);
});

test("only small holes that are wholly enclosed are filled", () => {
  // One gap touches the top edge, one is a single pixel, and one has three pixels over two rows,
  // so a limit of 2 or 3 decides about the last.
  const holes = mask("xx-xxx", "xxxxxx", "x-x--x", "xxxx-x", "xxxxxx");
  expect(shown(fillMaskHoles(holes, 6, 5, 2), 6)).toEqual(["xx-xxx", "xxxxxx", "xxx--x", "xxxx-x", "xxxxxx"]);
  expect(shown(fillMaskHoles(holes, 6, 5, 3), 6)?.slice(2, 4)).toEqual(["xxxxxx", "xxxxxx"]);
});
