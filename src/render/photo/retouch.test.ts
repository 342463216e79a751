/*
 * Checks the retouching tools on small pictures made in code, where each expected number can be
 * worked out by hand. Strokes run on a brightness ramp with two spots, the wand and the eraser on
 * pictures written as letters, and the masks on fields with one value per pixel. The tools change
 * the picture they are given, so the stroke tests build a fresh one for each case.
 */
import { expect, test } from "vitest";
import type { LocalAdjustment } from "../../design/records/index.ts";
import { eraseColourRange, softMagicWandMask } from "./colour-range.ts";
import { healStroke } from "./heal-stroke.ts";
import { buildMaskField, smoothStep } from "./mask-field.ts";

/** A picture from rows of letters; each letter stands for a colour. */
function letters(rows: readonly string[]) {
  const colours: Record<string, number[]> = {
    ".": [200, 200, 200, 255],
    ",": [196, 200, 200, 255],
    "#": [40, 40, 40, 255],
    " ": [0, 0, 0, 0],
  };
  // Rows need equal lengths, as the width comes from the first one.
  const data = Uint8ClampedArray.from(rows.flatMap((row) => [...row].flatMap((letter) => colours[letter])));
  return { data, width: rows[0].length, height: rows.length };
}

/** Light from left to right, a dark spot at (30, 20) and a bright one at (70, 20). */
function spots() {
  const [width, height] = [100, 40];
  const data = new Uint8ClampedArray(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    // The ramp is 80 + x, so the dark centre holds 110 - 60 = 50 and the bright one 150 + 60 =
    // 210.
    const spot = Math.hypot(x - 30, y - 20) < 3 ? -60 : Math.hypot(x - 70, y - 20) < 3 ? 60 : 0;
    data.set([80 + x + spot, 80 + x + spot, 80 + x + spot, 255], i * 4);
  }
  const at = (x: number, y: number) => data[(y * width + x) * 4];
  return { data, width, height, at };
}

test("cloning copies what lies away, healing fits it to its new surroundings", () => {
  const cloned = spots();
  healStroke(cloned, [{ x: 30, y: 20 }], 5, 20, 0, "clone", 1);
  // The source lies 20 to the right: x = 30 takes the 130 of x = 50, while x = 40 is out of the
  // brush's reach and keeps its 120.
  expect([cloned.at(30, 20), cloned.at(40, 20)]).toEqual([130, 120]);
  const healed = spots();
  healStroke(healed, [{ x: 30, y: 20 }], 5, 20, 0, "heal", 1);
  // 110 is what the ramp would have here without the spot.
  expect(Math.abs(healed.at(30, 20) - 110)).toBeLessThanOrEqual(1);
});

test("a stroke reads the picture as it was before it, and nothing from outside", () => {
  const smeared = spots();
  healStroke(
    smeared,
    [
      { x: 60, y: 20 },
      { x: 90, y: 20 },
    ],
    4,
    -10,
    0,
    "clone",
    1,
  );
  // Reading 10 to the left, x = 80 takes the bright spot. x = 90 must get the old 160 of x = 80;
  // reading what was just painted would carry the 210 along.
  expect([smeared.at(80, 20), smeared.at(90, 20)]).toEqual([210, 160]);
  const outside = spots();
  healStroke(outside, [{ x: 50, y: 2 }], 5, 0, -30, "clone");
  expect(outside.data).toEqual(spots().data);
});

test("the wand selects its colour and holes, softly at the edges, and does not pass through soft pixels", () => {
  const picture = letters(["..#..", ". #,.", "..#,#"]);
  const near = softMagicWandMask(picture, 0, 0, 0);
  // The dark third column cuts off the light pixels to its right, and the transparent pixel in the
  // second row is selected too.
  expect([...near]).toEqual([255, 255, 0, 0, 0, 255, 255, 0, 0, 0, 255, 255, 0, 0, 0]);
  const everywhere = softMagicWandMask(picture, 0, 0, 0, false);
  // Without the need to be connected, the right side joins in. The comma colour is 4 off in red
  // only and is selected by a third, 85 of 255.
  expect([...everywhere]).toEqual([255, 255, 0, 255, 255, 255, 255, 0, 85, 255, 255, 255, 0, 85, 0]);
});

test("erasing a colour from the edges inwards stops at what is enclosed", () => {
  const alphas = (rows: string[], contiguous: boolean) => {
    const picture = letters(rows);
    eraseColourRange(picture, "#c8c8c8", 1, 0, contiguous);
    return Array.from({ length: picture.width * picture.height }, (_, i) => picture.data[i * 4 + 3]);
  };
  const ring = [".....", ".###.", ".#.#.", ".###.", "....."];
  // Entry 12 is the middle of the ring, entry 0 a corner.
  expect(alphas(ring, true)[12]).toBe(255);
  expect(alphas(ring, true)[0]).toBe(0);
  expect(alphas(ring, false)[12]).toBe(0);
  expect(alphas(["###", "#.#", "###"], true)).not.toContain(0);
});

test("mask fields: a brush dab, what is rubbed out of it, and a gradient without length", () => {
  const mask = (local: Partial<LocalAdjustment>) => {
    const field = buildMaskField({ id: "m", kind: "brush", adj: {}, ...local }, 100, 50);
    return (x: number, y: number) => field[y * 100 + x];
  };
  const dab = { points: [{ x: 0.5, y: 0.5 }], size: 0.4 };
  const painted = mask({ strokes: [dab] });
  // The dab reaches 20 pixels, half its size times the width, so 8 away is still full and 21 away
  // is empty.
  expect([painted(50, 25), painted(58, 25), painted(71, 25)]).toEqual([1, 1, 0]);
  expect(painted(65, 25)).toBeGreaterThan(0.1);
  const rubbed = mask({ strokes: [dab, { ...dab, size: 0.1, erase: true }] });
  // The eraser reaches only 5 pixels and leaves the place 8 away alone.
  expect([rubbed(50, 25), rubbed(58, 25)]).toEqual([0, 1]);
  const point = { x: 0.3, y: 0.3 };
  expect(mask({ kind: "linear", from: point, to: point })(90, 40)).toBe(1);
  expect(mask({ kind: "sky", invert: true })(5, 5)).toBe(1);
});

test("a brush mask that goes on being painted is the same as one painted at once, whole or in bands", () => {
  const points = Array.from({ length: 40 }, (_, i) => ({
    x: 0.1 + i * 0.02,
    y: 0.5 + 0.3 * Math.sin(i / 4),
  }));
  const strokes = [
    { points, size: 0.1 },
    { points: points.toReversed(), size: 0.04, erase: true },
    { points: points.slice(0, 9), size: 0.2 },
  ];
  const [width, height] = [203, 90];
  const field = (id: string, painted: typeof strokes, top = 0, rows = height) =>
    buildMaskField({ id, kind: "brush", adj: {}, strokes: painted }, width, rows, null, { top, height });
  const whole = field("whole", strokes);
  // The same id is used for every stage, so anything kept from an earlier one would show in the
  // comparison below. The second stroke grows in the opposite direction to its final points, which
  // also covers a stroke that is replaced.
  for (const [place, stroke] of strokes.entries())
    for (let count = 3; count <= stroke.points.length; count += 3)
      field("growing", [...strokes.slice(0, place), { ...stroke, points: points.slice(0, count) }]);
  expect(field("growing", strokes)).toEqual(whole);
  expect(field("band", strokes, 31, 20)).toEqual(whole.slice(31 * width, 51 * width));

  const radius = 0.05 * width;
  // A slow model of the first stroke: dabs at most 0.3 of the radius apart, and the nearest one
  // decides the strength.
  const plain = (x: number, y: number) => {
    const dabs = points.flatMap((to, i) => {
      const from = points[Math.max(0, i - 1)]!;
      const way = [(to.x - from.x) * width, (to.y - from.y) * height] as const;
      const steps = Math.max(1, Math.ceil(Math.hypot(...way) / (0.3 * radius)));
      const share = (step: number) => step / steps;
      return Array.from({ length: steps + 1 }, (_, step) => [
        from.x * width + way[0] * share(step),
        from.y * height + way[1] * share(step),
      ]);
    });
    const near = Math.min(...dabs.map(([dx, dy]) => Math.hypot(x - dx!, y - dy!)));
    return 1 - smoothStep(0.45 * radius, radius, near);
  };
  const first = field("first", strokes.slice(0, 1));
  // 37 shares no factor with the width of 203, so the samples wander across the columns.
  for (let at = 0; at < first.length; at += 37)
    expect(first[at]).toBeCloseTo(plain(at % width, Math.floor(at / width)), 4);
});
