import { refitToBox } from "./box-refit.ts";
import { withSteadyGradients } from "./fill-gradient.ts";
import { layerRectPx, rectToPercent, turnedRect } from "./geometry.ts";
import { refitMask } from "./mask-refit.ts";
import type { BoxedPath } from "./polygons.ts";
import type { Artboard, Layer, LayerPatch } from "./records/index.ts";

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
