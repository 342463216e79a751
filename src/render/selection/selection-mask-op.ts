import { newID } from "../../base/id.ts";
import { grownRect, unionBounds } from "../../design/geometry.ts";
import type {
  Artboard,
  Design,
  Layer,
  LayerMask,
  MaskOp,
  MaskStroke,
  PixelSelection,
  Rect,
} from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { paintedArea } from "../artboard/ink-bounds.ts";
import { layerBox, layerBoxMatrix } from "../artboard/layer-box.ts";
import { drawMaskStroke } from "../artboard/layer-mask.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { pixelSelectionMask } from "./selection-mask.ts";

/** Longest side of a mask's picture */
const longestSide = 2048;

interface LayerSelection {
  readonly canvas: HTMLCanvasElement;
  /** The layer's box in pixels of the canvas */
  readonly box: Rect;
  /** Where a mask has to lay the canvas */
  readonly place: Partial<Pick<MaskOp & { readonly type: "bitmap" }, "from" | "to">>;
}

/** The selected part of all that a layer paints */
function selectionOnLayer(
  design: Design,
  board: Artboard,
  layer: Layer,
  selection: PixelSelection,
): LayerSelection {
  const box = layerBox(layer, board);
  const painted = unionBounds([box, paintedArea(layer, board, design)])!;
  const isBox = painted.w === box.w && painted.h === box.h;
  // A mask that ended with the paint would leave a breath of its edge.
  const area = isBox ? box : grownRect(painted, 2);
  const scale = Math.min(1, longestSide / Math.max(area.w, area.h, 1));
  const width = Math.max(1, Math.round(area.w * scale));
  const height = Math.max(1, Math.round(area.h * scale));
  const [across, down] = [width / area.w, height / area.h];
  const matrix = new DOMMatrix()
    .scale(across, down)
    .translate(box.x - area.x, box.y - area.y)
    .multiply(layerBoxMatrix(layer, box).inverse());
  const inBox = (x: number, y: number) => ({
    x: (100 * (x - box.x)) / box.w,
    y: (100 * (y - box.y)) / box.h,
  });
  return {
    canvas: pixelSelectionMask(selection, width, height, matrix),
    box: {
      x: (box.x - area.x) * across,
      y: (box.y - area.y) * down,
      w: box.w * across,
      h: box.h * down,
    },
    place: isBox ? {} : { from: inBox(area.x, area.y), to: inBox(area.x + area.w, area.y + area.h) },
  };
}

/** Hides the selected part of all that a layer paints; nothing of it is lost. */
export function hidingOp(design: Design, board: Artboard, layer: Layer, selection: PixelSelection): MaskOp {
  const { canvas, place } = selectionOnLayer(design, board, layer, selection);
  return { type: "bitmap", id: newID(), mode: "erase", src: pictures.addCanvas(canvas), ...place };
}

/** A stroke on the layer's mask, as far as it lies in the selection */
export function strokeWithin(
  design: Design,
  board: Artboard,
  layer: Layer,
  stroke: MaskStroke,
  selection: PixelSelection,
): MaskOp {
  const { canvas: selected, box, place } = selectionOnLayer(design, board, layer, selection);
  const context = context2D(createCanvas(selected.width, selected.height));
  const enter = (inner: CanvasRenderingContext2D) => inner.translate(box.x, box.y);
  drawMaskStroke({ context, box, enter }, { ...stroke, mode: "restore" });
  context.globalCompositeOperation = "destination-in";
  context.drawImage(selected, 0, 0);
  const src = pictures.addCanvas(context.canvas);
  return { type: "bitmap", id: newID(), mode: stroke.mode, src, ...place };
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
