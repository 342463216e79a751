import { newID } from "../../../base/id.ts";
import { grownRect, unionBounds } from "../../../design/geometry.ts";
import type { Artboard, Design, Layer, LayerMask, PixelSelection } from "../../../design/records/index.ts";
import { paintedArea } from "../../../render/artboard/ink-bounds.ts";
import { layerBox, layerBoxMatrix } from "../../../render/artboard/layer-box.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { pictures } from "../../../store/pictures.ts";

/** Longest side of a mask's picture */
const longestSide = 2048;

/** Hides the selected part of all that a layer paints; nothing of it is lost. */
export function hidingOp(
  design: Design,
  board: Artboard,
  layer: Layer,
  selection: PixelSelection,
): LayerMask["ops"][number] {
  const box = layerBox(layer, board);
  const painted = unionBounds([box, paintedArea(layer, board, design)])!;
  const isBox = painted.w === box.w && painted.h === box.h;
  // A mask that ended with the paint would leave a breath of its edge.
  const area = isBox ? box : grownRect(painted, 2);
  const scale = Math.min(1, longestSide / Math.max(area.w, area.h, 1));
  const [width, height] = [area.w, area.h].map((side) => Math.max(1, Math.round(side * scale))) as [
    number,
    number,
  ];
  const matrix = new DOMMatrix()
    .scale(width / area.w, height / area.h)
    .translate(box.x - area.x, box.y - area.y)
    .multiply(layerBoxMatrix(layer, box).inverse());
  const mask = pixelSelectionMask(selection, width, height, matrix);
  const src = pictures.addCanvas(mask);
  if (isBox) return { type: "bitmap", id: newID(), mode: "erase", src };
  const inBox = (x: number, y: number) => ({
    x: (100 * (x - box.x)) / box.w,
    y: (100 * (y - box.y)) / box.h,
  });
  const [from, to] = [inBox(area.x, area.y), inBox(area.x + area.w, area.y + area.h)];
  return { type: "bitmap", id: newID(), mode: "erase", src, from, to };
}

/** The layer's mask with the selected part hidden too */
export const hiddenIn = (
  design: Design,
  board: Artboard,
  layer: Layer,
  selection: PixelSelection,
): LayerMask => ({
  enabled: true,
  strokes: layer.mask?.strokes ?? [],
  invert: layer.mask?.invert,
  ops: [...(layer.mask?.ops ?? []), hidingOp(design, board, layer, selection)],
});
