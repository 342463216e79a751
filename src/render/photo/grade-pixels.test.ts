/*
 * Holds the fast grading and blurring passes against plain versions of the same work. Both get
 * equal pictures and, for grading, the same plan, and the largest difference in any channel
 * decides. Grading may differ by one step of 255, while the blur has to match exactly. Each case
 * runs with and without a transparent hole.
 */
import { expect, test } from "vitest";
import type { Adjustments } from "../../design/records/index.ts";
import { blurPixels } from "./blur.ts";
import { gradePixels } from "./grade-pixels.ts";
import { gradePlan } from "./grade-plan.ts";
import { plainBlur } from "./plain-blur.ts";
import { plainGrade } from "./plain-grade.ts";

/** Every kind of colour in soft shapes and noise; a width that is no multiple of four, and a hole if wanted. */
function testPicture(hole: boolean, width = 203, height = 157) {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    // Repeatable noise from -32 to 31: the top six bits of the low 32 bits of a product, which
    // stays small enough to be exact.
    const noise = ((i * 2654435761) >>> 26) - 32;
    const ring = Math.hypot(x - 90, y - 70);
    // Wholly transparent within 20 pixels of the centre, then 12 more for each pixel outwards: at
    // 30 it is 120. This covers partly transparent pixels too.
    const alpha = hole && ring < 40 ? Math.max(0, (ring - 20) * 12) : 255;
    data.set([x * 1.5 + noise, 128 + 150 * Math.sin(ring / 9), 255 - y * 1.7 + noise / 2, alpha], i * 4);
  }
  return { data, width, height };
}

function largestStep(one: Uint8ClampedArray, other: Uint8ClampedArray): number {
  // Compares alpha along with the colours, so a change to the outline fails as well.
  return one.reduce((most, value, i) => Math.max(most, Math.abs(value - other[i])), 0);
}

/**
 * Leaves out the mids wheel and `look`, which get cases of their own below.
 */
const everything: Adjustments = {
  exposure: 22,
  brightness: 97,
  contrast: 121,
  highlights: -45,
  shadows: 38,
  whites: 15,
  blackPoint: 9,
  temperature: 18,
  tint: -7,
  vibrance: 35,
  saturation: 108,
  hue: 12,
  clarity: 30,
  texture: 25,
  dehaze: 20,
  denoise: 35,
  sharpen: 40,
  grain: 25,
  vignette: 40,
  fade: 10,
  sepia: 8,
  grayscale: 6,
  curves: {
    rgb: [
      { x: 0, y: 6 },
      { x: 128, y: 134 },
      { x: 255, y: 250 },
    ],
    b: [
      { x: 0, y: 12 },
      { x: 255, y: 240 },
    ],
  },
  hsl: { red: { h: 20, s: 10, l: -10 }, blue: { h: -20, s: 40, l: -20 }, green: { h: 0, s: -50, l: 10 } },
  grade: {
    shadows: { h: 220, s: 30, l: -5 },
    highlights: { h: 40, s: 25 },
    global: { h: 10, s: 5 },
    balance: 15,
    blending: 70,
  },
  wash: [250, 240, 200, 0.05],
};

// The turned down case changes signs because some steps branch on them: a negative dehaze, for
// one, mixes in a pale tone instead of stretching contrast.
test.each<[string, Adjustments]>([
  ["everything", everything],
  [
    "everything turned down",
    { ...everything, exposure: -40, dehaze: -60, vignette: -50, clarity: -60, texture: -80, vibrance: -80 },
  ],
  ["black and white points", { blackPoint: 80, whites: 100 }],
  [
    "a hue turned by a band",
    { hue: -170, hsl: { orange: { h: 100, s: 100, l: 100 }, magenta: { h: -100, s: -100, l: -100 } } },
  ],
  [
    "mids with soft and hard blending",
    { grade: { mids: { h: 100, s: 100, l: 50 }, shadows: { h: 0, s: 100 }, blending: 95 } },
  ],
  ["a look", { look: "letter" }],
])("the fast pass stays within one step of the plain one: %s", (_name, adjustments) => {
  for (const hole of [false, true]) {
    // Two separate pictures, since both passes overwrite the pixels they are given.
    const [fast, plain] = [testPicture(hole), testPicture(hole)];
    const plan = gradePlan(adjustments, fast.width, fast.height, 1.7);
    gradePixels(fast, plan);
    plainGrade(plain, plan);
    expect(largestStep(fast.data, plain.data)).toBeLessThanOrEqual(1);
  }
});

test("fast and plain blur are equal, with holes and for any radius", () => {
  for (const hole of [false, true])
    for (const radius of [1, 7, 80, 120]) {
      const picture = testPicture(hole);
      const plain = plainBlur(picture, radius);
      expect(largestStep(blurPixels(picture, radius), plain), `${radius}`).toBe(0);
      // Has to come last, as it overwrites the picture that the plain result and the first
      // comparison are made from.
      expect(largestStep(blurPixels(picture, radius, picture.data), plain), `${radius} in place`).toBe(0);
    }
});
