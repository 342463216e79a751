/*
 * Runs flood on small pictures written as letters and turns the result back into letters, so that
 * a failure can be read as a drawing. The page helper makes the pixels, and the filled helper
 * clicks at (1, 1) and maps alpha to one character for each pixel.
 */
import { expect, test } from "vitest";
import { painted } from "../../../render/selection/tinted-mask.ts";
import { flood } from "./flood.ts";

/** A page of letters: "#" is a line, "." paper, "o" a speck */
const page = (...rows: string[]) => {
  // With a tolerance of 32 a speck (120) doesn't match paper (255), so it is only filled as a
  // closed gap.
  const grey = { "#": 0, ".": 255, o: 120 } as Readonly<Record<string, number>>;
  const data = Uint8ClampedArray.from(
    rows.flatMap((row) => [...row].flatMap((letter) => [grey[letter], grey[letter], grey[letter], 255])),
  );
  return { data, width: rows[0].length, height: rows.length };
};

const filled = (picture: ReturnType<typeof page>, grow = 0) => {
  const options = { tolerance: 32, contiguous: true, grow, colour: "#ff8000" };
  const area = flood(picture, { at: { x: 1, y: 1 }, ...options })!;
  const { data } = painted(area, "#000000");
  const alpha = (x: number, y: number) => {
    // The area has its own corner, so picture coordinates are shifted, and what lies outside it
    // counts as alpha 0.
    const [column, row] = [x - area.x, y - area.y];
    const inside = column >= 0 && row >= 0 && column < area.width && row < area.height;
    return inside ? data[4 * (row * area.width + column) + 3] : 0;
  };
  // Alpha 255 becomes "x" and the soft edge's 70 becomes "1"; another value would print as its
  // quotient by 70.
  const rows = Array.from({ length: picture.height }, (_, y) =>
    Array.from({ length: picture.width }, (_, x) => alpha(x, y)).map((value) =>
      value === 255 ? "x" : value ? String(value / 70) : "-",
    ),
  );
  return rows.map((row) => row.join(""));
};

test("the area is filled with its specks, up to the line, with a soft edge on it", () => {
  expect(filled(page("#######", "#.....#", "#..o..#", "#.....#", "#######", "......."))).toEqual([
    "-11111-",
    "1xxxxx1",
    "1xxxxx1",
    "1xxxxx1",
    "-11111-",
    "-------",
  ]);
});

test("it grows under the line, so that no paper shines through between them", () => {
  expect(filled(page("#########", "#...#....", "#...#....", "#########"), 1)).toEqual([
    "xxxxx1---",
    "xxxxx1---",
    "xxxxx1---",
    "xxxxx1---",
  ]);
});

test("an area of very many specks comes as a picture, and work after work in the same memory is right", () => {
  const side = 600;
  // Makes 200 × 200 separate dark blocks, 40,000 in all: more than the 30,000 rectangles after
  // which flood returns pixels.
  const dotted = Array.from({ length: side }, (_, y) =>
    Array.from({ length: side }, (_, x) => (x % 3 && y % 3 ? "#" : ".")).join(""),
  );
  const task = { at: { x: 0, y: 0 }, tolerance: 32, contiguous: false, grow: 0, colour: "#ff8000" };
  const area = flood(page(...dotted), { ...task, at: { x: 1, y: 1 } })!;
  expect([area.rects.length, [...area.data!.slice(4 * (side + 1), 4 * (side + 2))]]).toEqual([
    0,
    [255, 128, 0, 255],
  ]);
  expect(filled(page("###", "#.#", "###"))).toEqual(["-1-", "1x1", "-1-"]);
});
