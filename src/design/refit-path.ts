import { refitToBox } from "./box-refit.ts";
import { withSteadyGradients } from "./fill-gradient.ts";
import { layerRectPx, rectToPercent, turnedRect } from "./geometry.ts";
import { layerPointMapping } from "./layer-space.ts";
import { refitMask } from "./mask-refit.ts";
import type { BoxedPath } from "./polygons.ts";
import type { Artboard, Layer, LayerPatch, Rect } from "./records/index.ts";

type Board = Pick<Artboard, "x" | "y" | "width" | "height">;

/** Gives a layer a path that lies upright on the board (its box in board pixels); fill and mask stay where they were. */
export function uprightPathPatch(artboard: Board, layer: Layer, { path, box }: BoxedPath): LayerPatch {
  const before = layerRectPx(artboard, layer);
  const after = turnedRect(box);
  return {
    path,
    ...rectToPercent(artboard, box),
    rotation: 0,
    flipX: false,
    flipY: false,
    gen: undefined,
    liveCorners: undefined,
    ...refitToBox(withSteadyGradients(layer, before), before, after),
    ...refitMask(layer, before, after),
  };
}

/** Gives a layer the box that its content fills now, told in percent of the old one; nothing moves on the board. */
export function fittedBoxPatch(artboard: Board, layer: Layer, { x, y, w, h }: Rect): LayerPatch {
  const { box, toWorld } = layerPointMapping(artboard, layer);
  const centre = toWorld({ x: x + w / 2, y: y + h / 2 });
  const size = { w: (w / 100) * box.w, h: (h / 100) * box.h };
  const next = { x: centre.x - size.w / 2, y: centre.y - size.h / 2, ...size };
  const after = turnedRect(next, box.rotation);
  return {
    ...rectToPercent(artboard, next),
    ...refitToBox(layer, box, after, layer),
    ...refitMask(layer, box, after, layer),
  };
}
