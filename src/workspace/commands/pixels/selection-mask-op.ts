import { newID } from "../../../base/id.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import type { Artboard, Layer, LayerMask, PixelSelection } from "../../../design/records/index.ts";
import { layerPixelTransform } from "../../../render/layer-pixel-canvas.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { pictures } from "../../../store/pictures.ts";

/** Longest side of a mask's picture */
const longestSide = 2048;

/** Hides the selected part of a layer; nothing of it is lost. */
export function hidingOp(board: Artboard, layer: Layer, selection: PixelSelection): LayerMask["ops"][number] {
  const { w, h } = layerRectPx(board, layer);
  const scale = Math.min(1, longestSide / Math.max(w, h, 1));
  const [width, height] = [w, h].map((side) => Math.max(1, Math.round(side * scale))) as [number, number];
  const mask = pixelSelectionMask(selection, width, height, layerPixelTransform(board, layer, width, height));
  return { type: "bitmap", id: newID(), mode: "erase", src: pictures.addCanvas(mask) };
}

/** The layer's mask with the selected part hidden too */
export const hiddenIn = (board: Artboard, layer: Layer, selection: PixelSelection): LayerMask => ({
  enabled: true,
  strokes: layer.mask?.strokes ?? [],
  invert: layer.mask?.invert,
  ops: [...(layer.mask?.ops ?? []), hidingOp(board, layer, selection)],
});
