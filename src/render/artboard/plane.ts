import type { Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { createPaintedTiles } from "../painted-tiles.ts";

/** Paints everything that lies in a region, in device pixels, onto a context of the same place. */
type PaintRegion = (target: CanvasRenderingContext2D, region: Rect) => void;

/**
 * A picture of layers that stay as they are, as large as the canvas they belong to. Its parts are painted when they
 * are first needed.
 */
export function createPlane(width: number, height: number, paint: PaintRegion) {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  const tiles = createPaintedTiles(width, height);

  function complete(region: Rect): void {
    const missing = tiles.missing(region);
    if (!missing) return;
    context.clearRect(missing.x, missing.y, missing.w, missing.h);
    paint(context, missing);
    tiles.mark(missing);
  }

  return {
    /** `x`, `y`: where the region's corner comes to lie on the target */
    draw(target: CanvasRenderingContext2D, region: Rect, x: number, y: number): void {
      complete(region);
      // A clip and the whole picture take half the time that a part of the picture does.
      target.save();
      target.beginPath();
      target.rect(x, y, region.w, region.h);
      target.clip();
      target.drawImage(canvas, x - region.x, y - region.y);
      target.restore();
    },
    read(region: Rect): ImageData {
      complete(region);
      return context.getImageData(region.x, region.y, region.w, region.h);
    },
  };
}

export type Plane = ReturnType<typeof createPlane>;
