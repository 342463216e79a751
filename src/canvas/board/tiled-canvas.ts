import { commonBounds, unionBounds } from "../../design/geometry.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { watchCanvasContextLoss } from "../../render/context-loss.ts";

/**
 * Pixels a side. For every frame in which a canvas changed the browser copies all of it. Up to 983,040 bytes such
 * copies use the same memory again; larger ones get fresh memory each time and cost fifty times as much.
 */
const tileSide = 256;
/** Neighbours share a row of pixels, so that no gap shines through between them at broken places of the screen. */
const shared = 1;

/** One large canvas over the tiles: where most of the view changes in every frame, it costs a third of theirs. */
interface Sheet {
  readonly canvas: HTMLCanvasElement;
  readonly seen: Rect;
  /** What the tiles below still lack */
  readonly owed: Rect;
}

interface Showing {
  /** Changes the pixels on the screen alone. */
  readonly change?: ((pixels: Uint8ClampedArray) => void) | undefined;
  /** The part in view, which alone has to be right while a hand moves something */
  readonly sight?: Rect | null;
  /** The region's pixels, from its corner on, where they are at hand */
  readonly pixels?: ImageData | null;
}

/** Of the view that has to change at once for the sheet to be worth it */
const largeShare = 0.5;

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
  /** In one tile, since half-transparent pixels must not lie double */
  let isWhole = false;
  /** The canvas has another size than what the tiles show */
  let isOutgrown = false;
  let sheet: Sheet | null = null;
  /** Made ahead, and not shown yet */
  let nextSheet: Omit<Sheet, "owed"> | null = null;

  /** The canvas is empty afterwards; the tiles go on showing what they do until the next `show`. */
  function resize(width: number, height: number, whole = false): void {
    canvas.width = width;
    canvas.height = height;
    isWhole = whole;
    isOutgrown = true;
  }

  function layTiles(): void {
    const { width, height } = canvas;
    isOutgrown = false;
    removeSheet();
    element.style.width = `${width}px`;
    element.style.height = `${height}px`;
    step = isWhole ? Math.max(width, height) : tileSide - shared;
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

  /** Shows what has been painted in a region. */
  function show(changed: Rect | null, { change, sight, pixels }: Showing = {}): void {
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const region = isOutgrown ? whole : changed;
    if (isOutgrown) layTiles();
    const seen = sight && !change && tiles.length > 1 ? commonBounds(sight, whole) : null;
    if (!region && (seen || !sheet)) return;
    if (seen && region && (sheet || region.w * region.h > seen.w * seen.h * largeShare)) {
      showOnSheet(region, seen, pixels);
      return;
    }
    const stale = unionBounds([region, sheet?.owed].flatMap((each) => each ?? []));
    if (stale) showOnTiles(stale, change, sheet ? null : pixels);
    removeSheet();
  }

  /** Gets ready for a hand that changes most of the view: fresh memory for a sheet would hold up its first frame. */
  function expect(sight: Rect): void {
    const seen = commonBounds(sight, { x: 0, y: 0, w: canvas.width, h: canvas.height });
    if (!seen || sheet || isOutgrown || tiles.length < 2 || (nextSheet && isSame(nextSheet.seen, seen)))
      return;
    const target = createSheet();
    layOut(target, seen);
    // From the tiles: to draw the whole picture elsewhere would have all of it copied when it changes next.
    for (const [index, tile] of tiles.entries()) {
      const { x, y } = corner(index);
      if (commonBounds(seen, { x, y, w: tile.width, h: tile.height }))
        context2D(target, false).drawImage(tile, x - seen.x, y - seen.y);
    }
    nextSheet = { canvas: target, seen };
  }

  /** The tiles below follow when the hand lets go. */
  function showOnSheet(region: Rect, seen: Rect, pixels?: ImageData | null): void {
    const before = sheet ?? nextSheet;
    const target = before?.canvas ?? createSheet();
    if (!sheet) element.append(target);
    sheet = { canvas: target, seen, owed: unionBounds([region, sheet?.owed ?? region])! };
    nextSheet = null;
    if (before && isSame(before.seen, seen)) {
      const part = commonBounds(region, seen);
      if (part) copyPart(target, seen, part, pixels && { image: pixels, region });
      return;
    }
    layOut(target, seen);
    copyPart(target, seen, seen);
  }

  function createSheet(): HTMLCanvasElement {
    const target = createCanvas(1, 1);
    watchCanvasContextLoss(target, onLost);
    return target;
  }

  function removeSheet(): void {
    sheet?.canvas.remove();
    sheet = nextSheet = null;
  }

  function showOnTiles(region: Rect, change: Showing["change"], pixels: Showing["pixels"]): void {
    for (const [index, tile] of tiles.entries()) {
      const { x, y } = corner(index);
      const part = commonBounds(region, { x, y, w: tile.width, h: tile.height });
      if (!part) continue;
      if (change) {
        const shown = context2D(canvas).getImageData(part.x, part.y, part.w, part.h);
        change(shown.data);
        context2D(tile, false).putImageData(shown, part.x - x, part.y - y);
      } else copyPart(tile, { x, y }, part, pixels && { image: pixels, region });
    }
  }

  function copyPart(
    target: HTMLCanvasElement,
    { x, y }: Point,
    part: Rect,
    known?: { readonly image: ImageData; readonly region: Rect } | null,
  ): void {
    // Nobody reads it, and one that is often read would be copied for the screen whenever it has changed.
    const context = context2D(target, false);
    if (known) {
      // To show the canvas, the browser copies all of it as soon as it changes again.
      const { image, region } = known;
      const [left, top] = [part.x - region.x, part.y - region.y];
      context.putImageData(image, region.x - x, region.y - y, left, top, part.w, part.h);
      return;
    }
    // A clip and the whole picture take a third of the time that a part of the picture does.
    context.save();
    context.beginPath();
    context.rect(part.x - x, part.y - y, part.w, part.h);
    context.clip();
    context.clearRect(part.x - x, part.y - y, part.w, part.h);
    context.drawImage(canvas, -x, -y);
    context.restore();
  }

  const corner = (index: number) => ({ x: (index % columns) * step, y: Math.floor(index / columns) * step });

  return {
    canvas,
    resize,
    show,
    expect,
    /** Lays the picture over a rectangle in the element's surroundings. */
    place({ x, y, w, h }: Rect): void {
      element.style.transform = `translate(${x}px, ${y}px) scale(${w / canvas.width}, ${h / canvas.height})`;
    },
  };
}

/** Empty afterwards */
function layOut(target: HTMLCanvasElement, { x, y, w, h }: Rect): void {
  target.width = w;
  target.height = h;
  target.style.left = `${x}px`;
  target.style.top = `${y}px`;
}

const isSame = (a: Rect, b: Rect): boolean => a.x === b.x && a.y === b.y && a.w === b.w && a.h === b.h;

export type TiledCanvas = ReturnType<typeof createTiledCanvas>;
