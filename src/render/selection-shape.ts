/*
 * Turns a polygon, rectangle or ellipse into the context's current path; filling, stroking or
 * clipping is left to the caller.
 */
import type { SelectionShape } from "../design/records/index.ts";

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** Begins a new path that holds one shape of a pixel selection. */
export function traceSelectionShape(context: Context, shape: SelectionShape): void {
  context.beginPath();
  if (shape.kind === "poly") {
    for (const { x, y } of shape.points) context.lineTo(x, y);
  } else if (shape.kind === "rect") {
    context.rect(shape.x, shape.y, shape.w, shape.h);
  } else {
    const [radiusX, radiusY] = [shape.w / 2, shape.h / 2];
    const [x, y] = [shape.x + radiusX, shape.y + radiusY];
    // `ellipse` throws on a negative radius, so a shape with negative w or h needs the absolute
    // values; its centre is right either way.
    context.ellipse(x, y, Math.abs(radiusX), Math.abs(radiusY), 0, 0, 2 * Math.PI);
  }
  context.closePath();
}
