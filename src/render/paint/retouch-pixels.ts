import { pointsBounds } from "../../design/geometry.ts";
import type {
  Artboard,
  Design,
  Layer,
  PixelSelection,
  Point,
  RetouchStroke,
} from "../../design/records/index.ts";
import { layerBox } from "../artboard/layer-box.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { around, healingReach, healStroke } from "../photo/heal-stroke.ts";
import { pixelSelectionMask } from "../selection/selection-mask.ts";
import { visiblePart } from "../sheet.ts";
import { LayerPainting, layerPixels } from "./layer-painting.ts";

/**
 * Clones or heals in a pixel layer's own pixels, where later strokes cover it; photos keep their retouching apart.
 * Null while the layer's picture is loading.
 */
export function retouchPixels(
  board: Artboard,
  layer: Layer,
  design: Design,
  images: ImageCache,
  stroke: RetouchStroke,
  selection: PixelSelection | null,
): Design | null {
  const start = layerPixels(board, layer, design, images);
  if (!start) return null;
  const toPixels = ({ x, y }: Point) => ({ x: (x / 100) * start.width, y: (y / 100) * start.height });
  const points = stroke.points.map(toPixels);
  const away = toPixels({ x: stroke.dx, y: stroke.dy });
  const sources = points.map(({ x, y }) => ({ x: x + away.x, y: y + away.y }));
  const radius = Math.max(1, (stroke.size / 100) * start.width);
  const { w: wide, h: high } = layerBox(layer, board);
  const tall = (start.height / high) * (wide / start.width);
  const reach = radius * Math.max(1, tall);
  const seen = visiblePart({ canvas: start }, around([...points, ...sources], healingReach * reach));
  const touched = visiblePart({ canvas: start }, around(points, reach));

  const part = createCanvas(touched?.w ?? 1, touched?.h ?? 1);
  let cut: HTMLCanvasElement | null = null;
  const painting = new LayerPainting(board, layer, start, (context) => {
    const { x, y, w, h } = touched!;
    context.globalCompositeOperation = "source-atop";
    if (!layer.lockAlpha) {
      context.globalCompositeOperation = "destination-out";
      if (cut) context.drawImage(cut, x, y);
      else context.fillRect(x, y, w, h);
      context.globalCompositeOperation = "lighter";
    }
    context.drawImage(part, x, y);
  });
  if (!seen || !touched) {
    painting.cancel();
    return design;
  }
  const pixels = start.read(seen);
  const path = points.map(({ x, y }) => ({ x: x - seen.x, y: y - seen.y }));
  healStroke(pixels, path, radius, away.x, away.y, stroke.mode, stroke.hardness, tall);
  const after = context2D(part);
  const { x, y, w, h } = touched;
  const [left, top] = [x - seen.x, y - seen.y];
  after.putImageData(pixels, -left, -top, left, top, w, h);
  if (selection) {
    const matrix = new DOMMatrix().translate(-x, -y).multiply(painting.matrix);
    cut = pixelSelectionMask(selection, w, h, matrix);
    after.globalCompositeOperation = "destination-in";
    after.drawImage(cut, 0, 0);
  }
  for (const stretch of stretches(points)) {
    const region = visiblePart({ canvas: start }, around(stretch, reach));
    if (region) painting.refresh(region);
  }
  return painting.end(design);
}

/** Pixels on a side of the boxes into which a line is taken apart: the box around all of it may hold much else. */
const stretchSide = 256;

function stretches(points: readonly Point[]): readonly Point[][] {
  const found = [[points[0]!]];
  for (const point of points.slice(1)) {
    const last = found.at(-1)!;
    const { w, h } = pointsBounds([...last, point]);
    if (Math.max(w, h) > stretchSide && last.length > 1) found.push([last.at(-1)!, point]);
    else last.push(point);
  }
  return found;
}
