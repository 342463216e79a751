/*
 * Runs the background removal from a drawn picture to the decoded mask, and checks how its op is
 * put into a layer's mask and taken out again. `shown` draws a red sign on a pale ground, stores
 * it, computes the mask and answers the mask's width and height followed by the share kept at each
 * point, so that one comparison covers size and content. The last test works on layer records
 * alone and needs no pixels.
 */
import { expect, test } from "vitest";
import type { Layer, LayerMask } from "../../design/records/index.ts";
import { pictureDesign } from "../../formats/picture/import-picture.ts";
import { pictures } from "../../store/pictures.ts";
import {
  hasBackgroundRemoval,
  withBackgroundRemovalMask,
  withoutBackgroundRemovalMask,
} from "./background-mask.ts";
import { computeBackgroundMask } from "./cut-out.ts";

/** How much of the picture stays at each point, 0..1 */
async function shown(
  size: { width: number; height: number },
  points: readonly (readonly [number, number])[],
  quad?: Layer["quad"],
) {
  const canvas = new OffscreenCanvas(size.width, size.height);
  const context = canvas.getContext("2d")!;
  const shaded = (from: string, to: string) => {
    // Both ground and sign change colour from left to right, so neither can be found as one flat
    // colour.
    const ramp = context.createLinearGradient(0, 0, size.width, 0);
    ramp.addColorStop(0, from);
    ramp.addColorStop(1, to);
    return ramp;
  };
  context.fillStyle = shaded("#dce6dc", "#b4c8d2");
  context.fillRect(0, 0, size.width, size.height);
  context.fillStyle = shaded("#a02818", "#c85028");
  context.fillRect(0.3 * size.width, 0.3 * size.height, 0.4 * size.width, 0.5 * size.height);
  // The post runs down to the lower edge, so the picture's border cuts the subject off there.
  context.fillRect(0.45 * size.width, 0.7 * size.height, 0.1 * size.width, 0.3 * size.height);
  const source = pictures.addCanvas(canvas);
  const design = pictureDesign("Sign.png", { source, ...size });
  // It lies small on its page: the cut is as fine as the picture nevertheless.
  const board = { ...design.artboards[0], width: size.width / 10, height: size.height / 10 };
  const mask = await pictures.decode(
    await computeBackgroundMask(board, { ...board.layers[0], quad }, design),
  );
  const read = new OffscreenCanvas(mask.width, mask.height).getContext("2d")!;
  read.drawImage(mask, 0, 0);
  const alphas = points.map(([x, y]) => {
    const { data } = read.getImageData(Math.floor(x * mask.width), Math.floor(y * mask.height), 1, 1);
    // The mask is opaque where the picture is hidden, so alpha 255 gives 0 and alpha 0 gives 1.
    // Rounding to tenths forgives faint remains: alpha 12 still counts as 1, alpha 13 gives 0.9.
    return Math.round(10 - data[3] / 25.5) / 10;
  });
  return [mask.width, mask.height, ...alphas];
}

test("the subject stays, down to the edge that cuts it off", async () => {
  // In turn: the board, the foot of the post just above the lower edge, the ground at the left,
  // above the board and in the lower left corner.
  const points = [
    [0.5, 0.7],
    [0.5, 0.998],
    [0.1, 0.7],
    [0.5, 0.2],
    [0.1, 0.998],
  ] as const;
  expect(await shown({ width: 600, height: 400 }, points)).toEqual([600, 400, 1, 1, 0, 0, 0]);
  // The long side is held to 1400, so this picture's mask has half its size, while the one of 600
  // pixels keeps its own.
  expect(await shown({ width: 2800, height: 1400 }, points)).toEqual([1400, 700, 1, 1, 0, 0, 0]);
});

test("in perspective the subject stays where the corners show it", async () => {
  // In percent of the layer's box: the picture is squeezed into the right half.
  const quad = [
    { x: 50, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 100 },
    { x: 50, y: 100 },
  ];
  // Across the bent picture these lie at 0.5, 0, 0.04 and 0.96, and the board covers 0.3 to 0.7 of
  // it, so only the first meets the sign.
  const points = [
    [0.75, 0.7],
    [0.5, 0.7],
    [0.52, 0.7],
    [0.98, 0.7],
  ] as const;
  // A bent mask gets 1400 pixels on the long side even for a small picture. The page is 60 by 40,
  // and 40 * 1400 / 60 is 933.3, which comes out as 934.
  expect(await shown({ width: 600, height: 400 }, points, quad)).toEqual([1400, 934, 1, 0, 0, 0]);
});

test("a cut-out takes the place of the last one, under what was painted since", () => {
  const stroke = { type: "lasso", id: "mine", points: [], feather: 0, mode: "restore" } as const;
  const layer = pictureDesign("a", { source: "", width: 1, height: 1 }).layers[0];
  const once = { ...layer, ...withBackgroundRemovalMask(layer, "first") };
  // The mask is also switched off here, to show that a new cut switches it on again.
  const painted = { ...layer, mask: { ...once.mask!, enabled: false, ops: [...once.mask!.ops, stroke] } };
  const twice = { ...layer, ...withBackgroundRemovalMask(painted, "second") };
  // The new bitmap stands where the old one stood, before the stroke, so what was restored by hand
  // still applies on top of it.
  expect(twice.mask).toEqual<LayerMask>({
    enabled: true,
    strokes: [],
    ops: [{ type: "bitmap", id: "bg-remove", mode: "erase", src: "second" }, stroke],
  });
  expect([layer, twice].map(hasBackgroundRemoval)).toEqual([false, true]);
  expect(withoutBackgroundRemovalMask(twice).mask?.ops).toEqual([stroke]);

  // As Invert leaves it
  const hidden = { type: "bitmap", id: "bg-remove", mode: "restore", src: "first" } as const;
  const inverted = { ...layer, mask: { enabled: true, strokes: [], ops: [hidden], invert: true } };
  // The new cut takes over the turned mode along with `invert`; with "erase" it would hide the
  // wrong side.
  expect(withBackgroundRemovalMask(inverted, "second").mask).toMatchObject({
    invert: true,
    ops: [{ mode: "restore", src: "second" }],
  });
  // Once the cut is gone, the inversion that came with it goes too.
  expect(withoutBackgroundRemovalMask(inverted).mask).toMatchObject({ invert: false, ops: [] });
});
