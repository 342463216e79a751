import { newID } from "../../../base/id.ts";
import type { Artboard, Layer, LayerMask, PixelSelection } from "../../../design/records/index.ts";
import { layerBox, layerBoxMatrix } from "../../../render/artboard/layer-box.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { pictures } from "../../../store/pictures.ts";

/** Longest side of a mask's picture */
const longestSide = 2048;

/** Hides the selected part of a layer; nothing of it is lost. */
export function hidingOp(board: Artboard, layer: Layer, selection: PixelSelection): LayerMask["ops"][number] {
  const box = layerBox(layer, board);
  const { w, h } = box;
  const scale = Math.min(1, longestSide / Math.max(w, h, 1));
  const [width, height] = [w, h].map((side) => Math.max(1, Math.round(side * scale))) as [number, number];
  const matrix = new DOMMatrix().scale(width / w, height / h).multiply(layerBoxMatrix(layer, box).inverse());
  const mask = pixelSelectionMask(selection, width, height, matrix);
  return { type: "bitmap", id: newID(), mode: "erase", src: pictures.addCanvas(mask) };
}

/** The layer's mask with the selected part hidden too */
export const hiddenIn = (board: Artboard, layer: Layer, selection: PixelSelection): LayerMask => ({
  enabled: true,
  strokes: layer.mask?.strokes ?? [],
  invert: layer.mask?.invert,
  ops: [...(layer.mask?.ops ?? []), hidingOp(board, layer, selection)],
});
