/*
 * Builds a selection by painting its shapes in order on one canvas, so that each adds to or cuts
 * from what the earlier ones left. An inverse selection is flipped once, after the last shape.
 */
import type { SelectedArea, SelectionShape } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";

type Context = CanvasRenderingContext2D;

/** A canvas whose alpha is the selection; the transform takes artboard pixels to the canvas's. */
export function pixelSelectionMask(
  { shapes, inverse }: SelectedArea,
  width: number,
  height: number,
  transform: DOMMatrix2DInit = {},
): HTMLCanvasElement {
  const canvas = createCanvas(Math.round(width), Math.round(height));
  const context = context2D(canvas);
  context.save();
  context.setTransform(transform);
  for (const shape of shapes) {
    // Only the alpha of the fill matters to "destination-out", which erases where the shape lies.
    // Order counts: a cut removes nothing from shapes added after it.
    context.globalCompositeOperation = shape.op === "add" ? "source-over" : "destination-out";
    trace(context, shape);
    context.fill();
  }
  if (inverse) {
    // The rectangle below is in canvas pixels and has to cover all of them, whatever the transform
    // was.
    context.resetTransform();
    // With an opaque fill, xor leaves 255 minus the old alpha: 255 becomes 0, and a soft edge of
    // 64 becomes 191.
    context.globalCompositeOperation = "xor";
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  context.restore();
  return canvas;
}

function trace(context: Context, shape: SelectionShape): void {
  context.beginPath();
  if (shape.kind === "poly") {
    for (const { x, y } of shape.points) context.lineTo(x, y);
  } else if (shape.kind === "rect") {
    context.rect(shape.x, shape.y, shape.w, shape.h);
  } else {
    const [radiusX, radiusY] = [shape.w / 2, shape.h / 2];
    const [x, y] = [shape.x + radiusX, shape.y + radiusY];
    context.ellipse(x, y, Math.abs(radiusX), Math.abs(radiusY), 0, 0, 2 * Math.PI);
  }
  context.closePath();
}
