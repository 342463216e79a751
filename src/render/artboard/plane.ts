import type { Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";

const tile = 256;

/** Paints everything that lies in a region, in device pixels, onto a context of the same place. */
type PaintRegion = (target: CanvasRenderingContext2D, region: Rect) => void;

/**
 * A picture of layers that stay as they are, as large as the canvas they belong to. Its parts are painted when they
 * are first needed, so that no single frame has to paint all of it.
 */
export function createPlane(width: number, height: number, paint: PaintRegion) {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  const columns = Math.ceil(width / tile);
  const painted = new Uint8Array(columns * Math.ceil(height / tile));

  /** Paints what the region still lacks, as one rectangle. */
  function complete(region: Rect): void {
    const [fromX, toX] = [Math.floor(region.x / tile), Math.ceil((region.x + region.w) / tile)];
    const [fromY, toY] = [Math.floor(region.y / tile), Math.ceil((region.y + region.h) / tile)];
    let [left, top, right, bottom] = [toX, toY, fromX, fromY];
    for (let y = fromY; y < toY; y++) {
      for (let x = fromX; x < toX; x++) {
        if (painted[y * columns + x]) continue;
        left = Math.min(left, x);
        top = Math.min(top, y);
        right = Math.max(right, x + 1);
        bottom = Math.max(bottom, y + 1);
      }
    }
    if (left >= right) return;
    const x = left * tile;
    const y = top * tile;
    const missing = { x, y, w: Math.min(width, right * tile) - x, h: Math.min(height, bottom * tile) - y };
    context.clearRect(missing.x, missing.y, missing.w, missing.h);
    paint(context, missing);
    for (let row = top; row < bottom; row++) painted.fill(1, row * columns + left, row * columns + right);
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
  };
}

export type Plane = ReturnType<typeof createPlane>;
