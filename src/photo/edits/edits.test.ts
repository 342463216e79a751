/*
 * Checks how crops are fitted, placed and cut to a ratio, how edits pass from one photo to
 * another, and what the steps of the history are called. The tests share just a photo size and a
 * rounding helper, so their order doesn't matter. Where a frame comes out of a search, its bounds
 * are tested instead of exact numbers.
 */
import { expect, test } from "vitest";
import { cropInsidePhoto, cropPlacement, cropToRatio, fitCropInImage, identityCrop } from "./crop.ts";
import { developHistoryLabel } from "./history-label.ts";
import { type PhotoEdits, tidyEdits } from "./photo-edits.ts";
import { mergeEditsByGroups } from "./sync-groups.ts";

/**
 * At 3:2 a quarter turn changes both measures: the whole photo on its side is w 2/3 and h 1.5.
 */
const photo = { width: 3000, height: 2000 };
/**
 * Four decimals, since toEqual compares exactly and divisions such as 2 / 3 leave tiny errors.
 */
const round = (crop: object) =>
  Object.fromEntries(Object.entries(crop).map(([key, value]) => [key, Math.round(value * 1e4) / 1e4]));

test("a frame that reaches beyond the photo is moved and made smaller until it lies on it", () => {
  // At cx 0.9 just 300 pixels remain on the right, while the turned frame reaches about 1651, a
  // scale of 0.18. That is below the 0.2 limit, so the centre moves on to 0.8, where about 0.36
  // fits.
  const fitted = fitCropInImage({ cx: 0.9, cy: 0.5, w: 1, h: 1, angle: 10 }, photo);
  expect(fitted.cx).toBeLessThan(0.9);
  expect(fitted.w).toBeGreaterThan(0.2);
  expect(cropInsidePhoto(fitted, photo)).toBe(true);
  // Both measures are divided by the larger excess, 3, which keeps the shape: w 1, h 0.5.
  expect(fitCropInImage({ ...identityCrop, w: 3, h: 1.5 }, photo)).toEqual({ ...identityCrop, h: 0.5 });
});

test("a photo on its side keeps all of itself", () => {
  const whole = { ...identityCrop, w: 2 / 3, h: 1.5, angle: -90 };
  expect(round(fitCropInImage(whole, photo))).toEqual(round(whole));
  const { board, rotation } = cropPlacement(whole, photo);
  expect([board, rotation]).toEqual([{ w: 2000, h: 3000 }, -90]);
  expect(round(cropToRatio(whole, photo, 2 / 3))).toEqual(round(whole));
});

test("a ratio gives the largest frame that fits, and the page shows just that part", () => {
  expect(round(cropToRatio(identityCrop, photo, 1))).toEqual(round({ ...identityCrop, w: 2 / 3 }));
  const half = { ...identityCrop, w: 0.5, h: 0.5 };
  expect(cropPlacement(half, { width: 4000, height: 3000 })).toEqual({
    board: { w: 2000, h: 1500 },
    x: -50,
    y: -50,
    w: 200,
    h: 200,
    rotation: 0,
  });
});

test("other photos take the chosen groups, also what is missing there", () => {
  const target: PhotoEdits = { adjustments: { exposure: 20, clarity: 5 }, crop: { ...identityCrop, w: 0.5 } };
  const source: PhotoEdits = { adjustments: { contrast: 120 }, crop: { ...identityCrop, cx: 0.9, w: 0.4 } };
  // Exposure goes because the source has none, while clarity and the crop lie outside the chosen
  // group and stay.
  expect(mergeEditsByGroups(target, source, ["tone"], photo)).toEqual({
    ...target,
    adjustments: { clarity: 5, contrast: 120 },
  });
  // The source frame reaches 600 pixels from its centre with 300 to spare, so it must shrink on
  // the way.
  const withCrop = mergeEditsByGroups(target, source, ["crop"], photo)!;
  expect(withCrop.adjustments).toEqual(target.adjustments);
  expect(cropInsidePhoto(withCrop.crop!, photo)).toBe(true);
  expect(mergeEditsByGroups({ adjustments: { hue: 3 } }, undefined, ["presence"], photo)).toBeUndefined();
  // Both differences lie under the tolerances of isCropped, 0.0001 and 0.001.
  expect(tidyEdits({ filters: [], crop: { ...identityCrop, w: 1.00005, angle: 0.0005 } })).toBeUndefined();
});

test("a crop from a photo of another direction keeps its shape, but the photo's own shape becomes this one's", () => {
  const upright = { width: 2000, height: 3000 };
  const taken = (crop: object, to = upright) =>
    round(mergeEditsByGroups(undefined, { crop: { ...identityCrop, ...crop } }, ["crop"], to, photo)!.crop!);
  // A square of 2000 pixels stays one: w 1, h 2/3 of the upright photo.
  expect(taken({ w: 2 / 3 })).toEqual(round({ ...identityCrop, h: 2 / 3 }));
  expect(taken({ w: 0.9, h: 0.9, angle: 2 })).toEqual(round({ ...identityCrop, w: 0.9, h: 0.9, angle: 2 }));
  const onItsSide = { w: 2 / 3, h: 1.5, angle: 90 };
  expect(taken(onItsSide, { width: 4000, height: 3000 })).toEqual(
    round({ ...identityCrop, w: 3 / 4, h: 4 / 3, angle: 90 }),
  );
});

test.each<[string, PhotoEdits | undefined, PhotoEdits | undefined]>([
  ["Reset", { adjustments: { exposure: 3 } }, undefined],
  ["Exposure +12", undefined, { adjustments: { exposure: 12 } }],
  ["Contrast -8", { adjustments: { exposure: 3 } }, { adjustments: { exposure: 3, contrast: 92 } }],
  ["Exposure, Tint", undefined, { adjustments: { tint: 4, exposure: 12 } }],
  ["Preset or paste", undefined, { adjustments: { exposure: 1, tint: 1, fade: 1, grain: 1 } }],
  ["Masks", { adjustments: {} }, { adjustments: { locals: [{ id: "a", kind: "sky", adj: {} }] } }],
  ["Look: Moonlit", undefined, { adjustments: { look: "moonlit" } }],
  ["LUT", undefined, { filters: [{ id: "a", kind: "lut", amount: 100 }] }],
  ["Edit", undefined, { adjustments: { wash: [1, 2, 3, 0.5] } }],
  ["Crop", undefined, { crop: { ...identityCrop, w: 0.5 } }],
  ["Straighten 2.5°", { crop: identityCrop }, { crop: { ...identityCrop, w: 0.99, angle: 2.5 } }],
])("a step in the history is called %s", (label, before, after) => {
  expect(developHistoryLabel(before, after)).toBe(label);
});
