/*
 * Draws small pictures whose right matte is known beforehand, and checks single pixels or sums of
 * what comes out. Data runs from a picture, its mask and painted marks through estimateEdge to
 * finishEdge, with a plain finish where only the estimate matters. The last test gives numbers
 * straight to the colour cleaning.
 */
import { expect, test } from "vitest";
import {
  cleaned,
  type EdgeFinish,
  edgeDefaults,
  edgeMarks,
  estimateEdge,
  finishEdge,
} from "./refine-edge.ts";

const [w, h] = [80, 40];
const plain: EdgeFinish = { smooth: 0, feather: 0, contrast: 0, shift: 0, decontaminate: 0 };

/** Red at the left, green at the right, and thin red hairs that reach into the green */
function hairy() {
  const data = new Uint8ClampedArray(4 * w * h);
  const alpha = new Float32Array(w * h);
  for (let i = 0; i < w * h; i++) {
    const [x, y] = [i % w, Math.floor(i / w)];
    // The hairs are rows 5, 15, 25 and 35, from x = 40 to 51. The mask below stops at 40 and so
    // has none of them.
    const red = x < 40 || (x < 52 && y % 10 === 5) ? 1 : 0;
    data.set([220 * red + 20 * (1 - red), 180 * (1 - red) + 20 * red, 40, 255], 4 * i);
    alpha[i] = x < 40 ? 1 : 0;
  }
  return { picture: { data, width: w, height: h }, alpha };
}

const at = (plane: Float32Array, x: number, y: number) => plane[y * w + x];

test("hairs beyond the mask are found by their colour, the gaps between them stay open", () => {
  const { picture, alpha } = hairy();
  const marks = new Uint8Array(w * h);
  for (let y = 0; y < h; y++) marks.fill(edgeMarks.refine, y * w + 38, y * w + 56);
  const found = estimateEdge(picture, alpha, marks, { radius: 8, smart: false });
  const matte = finishEdge(found, plain);
  expect(at(matte, 48, 15)).toBeGreaterThan(0.8);
  expect(at(matte, 48, 10)).toBeLessThan(0.1);
  expect(at(matte, 10, 10)).toBe(1);
  expect(at(matte, 75, 10)).toBe(0);
  // A stroke so wide that no known colour lies near its middle
  for (let y = 0; y < h; y++) marks.fill(edgeMarks.refine, y * w + 4, y * w + 76);
  // This mask is four columns too wide, so the pixel at x = 42 has to become background by its
  // colour.
  const rough = alpha.map((value, i) => (value || i % w < 44 ? 1 : 0));
  const wide = estimateEdge(picture, rough, marks, { radius: 1, smart: false });
  expect(at(finishEdge(wide, plain), 42, 10)).toBeLessThan(0.1);
  // With every pixel kept the band is empty, so even a smoothing of 50 has nothing to work on.
  marks.fill(edgeMarks.keep);
  const kept = finishEdge(estimateEdge(picture, alpha, marks, edgeDefaults), { ...plain, smooth: 50 });
  expect(kept).toEqual(alpha);
});

test("light hair stays whole before a bright wall, although dark hair and the wall would mix to it", () => {
  const shades = [
    [70, 55, 35],
    [195, 176, 136],
    [203, 195, 190],
  ];
  const data = new Uint8ClampedArray(4 * w * h);
  const alpha = new Float32Array(w * h);
  const marks = new Uint8Array(w * h);
  for (let i = 0; i < w * h; i++) {
    const [x, y] = [i % w, Math.floor(i / w)];
    // Stripes of six rows: row 14 is dark hair (14 % 12 = 2), row 20 light (20 % 12 = 8). The mask
    // reaches four columns into the wall.
    data.set([...shades[x >= 40 ? 2 : y % 12 < 6 ? 0 : 1], 255], 4 * i);
    alpha[i] = x < 44 ? 1 : 0;
    marks[i] = x > 28 && x < 52 ? edgeMarks.refine : 0;
  }
  const matte = finishEdge(
    estimateEdge({ data, width: w, height: h }, alpha, marks, edgeDefaults),
    edgeDefaults,
  );
  expect(at(matte, 34, 20)).toBeGreaterThan(0.95);
  expect(at(matte, 34, 14)).toBeGreaterThan(0.95);
  expect(at(matte, 44, 20)).toBeLessThan(0.05);
});

test("a stroke over a whole head leaves no holes in its hair, although something as dark stands in the room", () => {
  const { picture, alpha } = hairy();
  const marks = new Uint8Array(w * h);
  for (let i = 0; i < w * h; i++) {
    const x = i % w;
    // The dark part at the right lies outside the stroke and thus counts as known background. The
    // hair lies wholly under the stroke, so its colour is known only from pixels deep inside the
    // mask.
    if ((x > 6 && x < 36) || x > 66) picture.data.set([40, 30, 25], 4 * i);
    marks[i] = x > 4 && x < 64 ? edgeMarks.refine : 0;
  }
  const matte = finishEdge(estimateEdge(picture, alpha, marks, edgeDefaults), plain);
  expect(at(matte, 20, 20)).toBeGreaterThan(0.95);
  expect(at(matte, 60, 20)).toBeLessThan(0.05);
});

test("contrast hardens the edge, and a shift moves it", () => {
  const { picture, alpha } = hairy();
  const found = estimateEdge(picture, alpha, null, edgeDefaults);
  // The feather gives the shift something to move, as it leaves a pure 0 or 1 alone. At 60 all
  // from 0.43 up becomes 1, at -60 all up to 0.57 becomes 0.
  const sum = (finish: Partial<EdgeFinish>) =>
    finishEdge(found, { ...plain, feather: 6, ...finish }).reduce((total, value) => total + value, 0);
  expect(sum({ shift: 60 })).toBeGreaterThan(sum({}));
  expect(sum({ shift: -60 })).toBeLessThan(sum({}));
  const hard = finishEdge(found, { ...plain, feather: 6, contrast: 100 });
  // Full contrast is ten times as steep, so only values between 0.45 and 0.55 stay partial.
  expect(hard.filter((value) => value > 0 && value < 1).length).toBeLessThan(8 * h);
});

test("a half-covered pixel loses the old background's colour", () => {
  // Half red, half white: red is what remains.
  expect(cleaned(0.5, 0.5, 0, 1, 1)).toBe(0);
  expect(cleaned(0.5, 0.5, 0, 1, 0)).toBe(0.5);
});
