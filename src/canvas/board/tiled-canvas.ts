import type { Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { watchCanvasContextLoss } from "../../render/context-loss.ts";

/**
 * Pixels a side. For every frame in which a canvas changed the browser copies all of it. Up to 983,040 bytes such
 * copies use the same memory again; larger ones get fresh memory each time and cost fifty times as much.
 */
const tileSide = 256;
/** Neighbours share a row of pixels, so that no gap shines through between them at broken places of the screen. */
const shared = 1;

/**
 * A canvas that is painted as a whole and shown by tiles in `element`: a change costs no more than the tiles that it
 * touches. After `onLost` nothing of it may be left, and all of it has to be painted again.
 */
export function createTiledCanvas(element: HTMLElement, onLost: () => void) {
  const canvas = createCanvas(1, 1);
  watchCanvasContextLoss(canvas, onLost);
  const tiles: HTMLCanvasElement[] = [];
  let columns = 0;
  let step = 0;

  /** Empty afterwards. `whole`: in one tile, since half-transparent pixels must not lie double */
  function resize(width: number, height: number, whole = false): void {
    canvas.width = width;
    canvas.height = height;
    element.style.width = `${width}px`;
    element.style.height = `${height}px`;
    step = whole ? Math.max(width, height) : tileSide - shared;
    columns = Math.ceil(width / step);
    const count = columns * Math.ceil(height / step);
    for (const tile of tiles.splice(count)) tile.remove();
    while (tiles.length < count) {
      const tile = createCanvas(1, 1);
      watchCanvasContextLoss(tile, onLost);
      tiles.push(tile);
      element.append(tile);
    }
    for (const [index, tile] of tiles.entries()) {
      const { x, y } = corner(index);
      tile.width = Math.min(width - x, step + shared);
      tile.height = Math.min(height - y, step + shared);
      // No transform: each would be one more thing for the browser to put together in every frame.
      tile.style.left = `${x}px`;
      tile.style.top = `${y}px`;
    }
  }

  /** Shows what has been painted in a region, with its pixels changed on the screen alone. */
  function show(region: Rect, change?: (pixels: Uint8ClampedArray) => void): void {
    for (const [index, tile] of tiles.entries()) {
      const { x, y } = corner(index);
      const left = Math.max(region.x, x);
      const top = Math.max(region.y, y);
      const width = Math.min(region.x + region.w, x + tile.width) - left;
      const height = Math.min(region.y + region.h, y + tile.height) - top;
      if (width <= 0 || height <= 0) continue;
      // Nobody reads it, and one that is often read would be copied for the screen whenever it has changed.
      const context = context2D(tile, false);
      if (change) {
        const shown = context2D(canvas).getImageData(left, top, width, height);
        change(shown.data);
        context.putImageData(shown, left - x, top - y);
      } else {
        // A clip and the whole picture take a third of the time that a part of the picture does.
        context.save();
        context.beginPath();
        context.rect(left - x, top - y, width, height);
        context.clip();
        context.clearRect(left - x, top - y, width, height);
        context.drawImage(canvas, -x, -y);
        context.restore();
      }
    }
  }

  const corner = (index: number) => ({ x: (index % columns) * step, y: Math.floor(index / columns) * step });

  return {
    canvas,
    resize,
    show,
    /** Lays the picture over a rectangle in the element's surroundings. */
    place({ x, y, w, h }: Rect): void {
      element.style.transform = `translate(${x}px, ${y}px) scale(${w / canvas.width}, ${h / canvas.height})`;
    },
  };
}

export type TiledCanvas = ReturnType<typeof createTiledCanvas>;
