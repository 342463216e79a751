/*
 * Tries the search for a subject on drawn pictures of 150 by 150 pixels and less: one with a
 * figure that the lower edge cuts off, and flat ones that hold nothing. `draw` turns a function
 * from place to colour into RGBA pixels with a little noise, and the tests read single labels from
 * the answer.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../base/random.ts";
import { findSubject } from "./find-subject.ts";

const [w, h] = [150, 150];

type Colour = readonly [red: number, green: number, blue: number];
const wall: Colour = [205, 200, 195];
const black: Colour = [22, 20, 24];
const skin: Colour = [215, 165, 135];
const coat: Colour = [225, 95, 45];

/**
 * `across` and `down` are half the ellipse's width and height, and its outline itself is outside.
 */
const within = (x: number, y: number, middle: readonly [number, number], across: number, down: number) =>
  ((x - middle[0]) / across) ** 2 + ((y - middle[1]) / down) ** 2 < 1;

/** Somebody with a black collar, cut off by the picture's lower edge, beside a black table */
function portrait(x: number, y: number): Colour {
  // The first match wins, so the order is what lies in front: at (70, 68) both collar and coat
  // match, and the collar has to show.
  if (within(x, y, [70, 35], 17, 22)) return skin;
  if (within(x, y, [70, 68], 24, 15)) return black;
  if (within(x, y, [70, 140], 52, 75)) return coat;
  return x > 128 && y > 90 ? black : wall;
}

function draw(colourAt: (x: number, y: number) => Colour): Uint8ClampedArray {
  // A fixed seed gives the same noise on each run, so the result can't waver.
  const random = seededRandom(3);
  return Uint8ClampedArray.from({ length: w * h * 4 }, (_, i) => {
    const pixel = i >> 2;
    const colour = colourAt(pixel % w, Math.floor(pixel / w));
    // Each colour channel strays by up to 6 either way; alpha stays full.
    return i % 4 === 3 ? 255 : colour[i % 4] + 12 * (random() - 0.5);
  });
}

test("dark clothes stay, though something as dark stands at the edge of the picture", () => {
  const found = findSubject(draw(portrait), w, h);
  const at = (x: number, y: number) => found[y * w + x];
  // The hem lies in the last row, where the coat covers columns 19 to 121.
  const kept = { face: at(70, 30), collar: at(70, 68), coat: at(70, 110), hem: at(60, h - 1) };
  expect(kept).toEqual({ face: 1, collar: 1, coat: 1, hem: 1 });
  expect([at(10, 20), at(120, 20), at(5, 140)]).toEqual([0, 0, 0]);
});

test("a picture of one colour holds no subject", () => {
  expect(findSubject(new Uint8ClampedArray(w * h * 4).fill(90), w, h).includes(1)).toBe(false);
  // 8 by 8 is the smallest copy that the worker searches.
  expect(findSubject(new Uint8ClampedArray(8 * 8 * 4).fill(90), 8, 8).includes(1)).toBe(false);
});
