import type { Rect } from "../design/records/index.ts";

const tile = 256;

/** Notes which parts of a picture have been painted, so that no single frame has to paint all of it. */
export function createPaintedTiles(width: number, height: number) {
  const columns = Math.ceil(width / tile);
  const painted = new Uint8Array(columns * Math.ceil(height / tile));

  return {
    /** What the region still lacks, as one rectangle */
    missing(region: Rect): Rect | null {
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
      if (left >= right) return null;
      const [x, y] = [left * tile, top * tile];
      return { x, y, w: Math.min(width, right * tile) - x, h: Math.min(height, bottom * tile) - y };
    },
    /** `region` as `missing` gave it */
    mark({ x, y, w, h }: Rect): void {
      for (let row = y / tile; row * tile < y + h; row++)
        painted.fill(1, row * columns + x / tile, row * columns + Math.ceil((x + w) / tile));
    },
  };
}
