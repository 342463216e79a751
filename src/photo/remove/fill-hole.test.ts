/*
 * Checks the filling on small painted pictures, each with a map of pixel kinds made by the same
 * coordinates. The filling writes into the picture it is given, so what should stay or come back
 * is held in a second picture or in fixed colours. Small painters and kind functions are shared by
 * the tests.
 */
import { expect, test } from "vitest";
import { fillHole, pixelKinds } from "./fill-hole.ts";
import { createPlainPatches } from "./plain-patches.ts";

type Paint = (x: number, y: number) => readonly [number, number, number, number?];

function picture(width: number, height: number, paint: Paint) {
  const data = new Uint8ClampedArray(4 * width * height);
  for (let i = 0; i < width * height; i++) {
    const [red, green, blue, alpha = 255] = paint(i % width, Math.floor(i / width));
    data.set([red, green, blue, alpha], 4 * i);
  }
  return { data, width, height };
}

const kindsOf = (width: number, height: number, kind: (x: number, y: number) => number) =>
  Uint8Array.from({ length: width * height }, (_, i) => kind(i % width, Math.floor(i / width)));

const { known, hole, closed } = pixelKinds;
const stripes: Paint = (x, y) => (x % 8 < 4 ? [200, 40, y] : [20, 90, 160]);
const disc = (x: number, y: number) => (Math.hypot(x - 48, y - 40) < 14 ? hole : known);

test("a hole takes on the pattern around it, and nothing else changes", () => {
  const whole = picture(96, 80, stripes);
  const torn = picture(96, 80, (x, y) => (disc(x, y) ? [255, 255, 0] : stripes(x, y)));
  const kinds = kindsOf(96, 80, disc);
  expect(fillHole(torn, kinds)).toBe(true);
  let off = 0;
  for (let i = 0; i < kinds.length; i++) {
    const away = Math.abs(torn.data[4 * i] - whole.data[4 * i]);
    if (kinds[i] === known) expect(away).toBe(0);
    else off += away;
  }
  // Red differs by 180 between the stripes, so a mean below 12 leaves room for about one wrong
  // pixel in fifteen.
  expect(off / kinds.filter((kind) => kind === hole).length).toBeLessThan(12);
});

test("the kernel finds exactly what the plain loops find", () => {
  const noisy: Paint = (x, y) => [(x * 37 + y * 11) % 256, (x * y) % 200, 128 + 100 * Math.sin(x / 5)];
  const [fast, plain] = [picture(70, 64, noisy), picture(70, 64, noisy)];
  // The corner hole touches two edges, so patches cut off by the border are compared as well.
  const kinds = kindsOf(70, 64, (x, y) => (x < 12 && y > 50 ? hole : x > 60 ? closed : disc(x + 18, y + 10)));
  fillHole(fast, kinds);
  fillHole(plain, kinds, createPlainPatches());
  expect(fast.data).toEqual(plain.data);
});

test("what can't be seen is never copied, and stays as clear as it was", () => {
  const clear = (x: number) => x >= 60;
  const cutOut = picture(96, 80, (x) => (clear(x) ? [0, 0, 0, 0] : [180, 120, 60]));
  // The disc reaches x = 61, so the clear part cuts into it from 60 on; black copied from there
  // would show.
  const kinds = kindsOf(96, 80, (x, y) => (clear(x) ? closed : disc(x, y)));
  fillHole(cutOut, kinds);
  for (let i = 0; i < kinds.length; i++)
    expect([...cutOut.data.subarray(4 * i, 4 * i + 4)]).toEqual(
      clear(i % 96) ? [0, 0, 0, 0] : [180, 120, 60, 255],
    );
});

test("without a whole patch to copy, colours flow in from the edge", () => {
  const grey = picture(20, 20, () => [90, 90, 90]);
  grey.data.fill(0, 4 * 210, 4 * 210 + 3);
  // Any 7 by 7 window holds a multiple of five on both axes, so no patch is known as a whole.
  const kinds = kindsOf(20, 20, (x, y) => (x % 5 === 0 && y % 5 === 0 ? hole : known));
  kinds[210] = hole;
  expect(fillHole(grey, kinds)).toBe(false);
  expect(grey.data[4 * 210]).toBe(90);
});
