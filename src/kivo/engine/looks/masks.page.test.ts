/*
 * Checks masks and keys by drawing a clip and reading single pixels of the result. Masks are tried
 * on a white clip, where brightness is the share that is left, and keys on a half green picture
 * over grey. Feathering is off by default, so that the places read lie clearly inside or outside.
 */
import { expect, test } from "vitest";
import type { KivoClip } from "../../model/records/clip.ts";
import {
  type ClipKey,
  type ClipMask,
  createKey,
  createMask,
  type MaskType,
} from "../../model/records/look.ts";
import { colourAt, drawFrames, filled } from "./frames-for-tests.ts";

const pictures = {
  white: filled("#ffffff"),
  screen(context: OffscreenCanvasRenderingContext2D) {
    filled("#1abf33")(context);
    context.fillStyle = "#b08060";
    context.fillRect(160, 0, 160, 180);
  },
  grey: filled("#404040"),
};

/**
 * `patch` comes last and can bring the feather back.
 */
const mask = (type: MaskType, patch: Partial<ClipMask> = {}): ClipMask => ({
  ...createMask(type),
  feather: 0,
  ...patch,
});

/** How much of a white clip is left in the middle and near the left edge, in percent */
function left(masks: readonly ClipMask[], fields: Partial<KivoClip> = {}, frame = 0): string {
  const [drawn] = drawFrames({ clips: [{ name: "white", masks, ...fields }], pictures }, [frame]);
  // The two readings make one string, such as "100 0": full in the middle, nothing near the left
  // edge.
  return [0.5, 0.05].map((x) => Math.round((colourAt(drawn, x, 0.5)[0] / 255) * 100)).join(" ");
}

test("masks add up, take away and keep, from a full one when the first takes away", () => {
  const half = { opacity: 0.5 };
  // For the two halves, 0.5 is laid over 0.5 and gives 0.5 + 0.5 * 0.5 = 0.75. The pen path of two
  // points encloses no area, so nothing is left.
  const cases: [string, ClipMask[], string][] = [
    ["an ellipse", [mask("ellipse")], "100 0"],
    ["inverted", [mask("ellipse", { invert: true })], "0 100"],
    ["a first that subtracts", [mask("rect", { mode: "subtract" })], "0 100"],
    ["a first that intersects", [mask("ellipse", { mode: "intersect" })], "100 0"],
    ["two halves", [mask("rect", half), mask("ellipse", half)], "75 0"],
    [
      "a pen path of two points",
      [
        mask("bezier", {
          points: [
            [0, 0],
            [1, 1],
          ],
        }),
      ],
      "0 0",
    ],
  ];
  for (const [what, masks, expected] of cases) expect(left(masks), what).toBe(expected);

  // Covers 0 to 0.1 of the width at first. Growing by 160 pixels on each side carries its right
  // edge past the middle.
  const growing = mask("rect", { w: 0.1, x: 0.05, y: 0.5, h: 1 });
  const keys = {
    [`mask.${growing.id}.expand`]: [
      { f: 0, v: 0, ease: "linear" as const },
      { f: 30, v: 160, ease: "linear" as const },
    ],
  };
  expect([0, 30].map((frame) => left([growing], { keys }, frame))).toEqual(["0 100", "100 100"]);
});

test("a mask lies as it is seen: the top is above", () => {
  // Covers 0.1 to 0.3 of the height. Were rows upside down, the two readings below would change
  // places.
  const [drawn] = drawFrames({
    clips: [{ name: "white", masks: [mask("rect", { y: 0.2, h: 0.2, w: 1 })] }],
    pictures,
  });
  expect([0.2, 0.8].map((y) => colourAt(drawn, 0.5, y)[0])).toEqual([255, 0]);
});

test("a key takes the screen away and leaves what stands before it", () => {
  const keyed = (patch: Partial<ClipKey>) => {
    const clips = [{ name: "screen", key: { ...createKey(), ...patch } }, { name: "grey" }];
    const [drawn] = drawFrames({ clips, pictures });
    return [0.25, 0.75].map((x) => colourAt(drawn, x, 0.5).join(" "));
  };
  // 64 is the grey clip showing through, and 176 128 96 is #b08060 unchanged, which needs a spill
  // of 0.
  expect(keyed({ spill: 0 })).toEqual(["64 64 64", "176 128 96"]);
  expect(keyed({ viewMatte: true })).toEqual(["0 0 0", "255 255 255"]);
  // No channel of either colour reaches 0.9, so both halves count as dark and vanish.
  expect(keyed({ mode: "luma", lumaLo: 0.9, lumaHi: 1 })).toEqual(["64 64 64", "64 64 64"]);
});
