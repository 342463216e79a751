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
/**
 * Tiles that change in a frame where nobody waits for them. The browser needs fresh memory for the first two pictures
 * of each: for all those of a large page that took a fifth of a second.
 */
const tilesAtATime = 6;

/** One large canvas over the tiles: where most of the view changes in every frame, it costs a third of theirs. */
interface Sheet {
  readonly canvas: HTMLCanvasElement;
  readonly seen: Rect;
  /** What the tiles below still lack */
  readonly owed: Rect;
}

interface Showing {
  /** Changes the pixels on the screen alone, each by what it and its neighbours are. */
  readonly change?: ((image: ImageData) => void) | undefined;
  /** The part in view, which alone has to be right while a hand moves something */
  readonly sight?: Rect | null;
  /** The region's pixels, from its corner on, where they are at hand */
  readonly pixels?: ImageData | null;
  /** Where it has to be seen at once, if anywhere: the rest may follow in the next frames. Else all has to. */
  readonly first?: Rect | null | undefined;
  /** The next picture comes soon: what may follow waits for that one. */
  readonly isPassing?: boolean;
}

/** Where the canvas's pixels lie in the element's surroundings */
interface Spot {
  readonly x: number;
  readonly y: number;
  readonly across: number;
  readonly down: number;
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
  /** Null where the first picture is still to come: there the former tiles show. */
  let tiles: (HTMLCanvasElement | null)[] = [];
  let lay = document.createElement("div");
  /** Tiles that don't show yet what the canvas does */
  const late = new Set<number>();
  let former: { readonly lay: HTMLElement; readonly spot: Spot } | null = null;
  let columns = 0;
  let step = 0;
  let spot: Spot = { x: 0, y: 0, across: 1, down: 1 };
  /** Where the tiles were laid */
  let laid = spot;
  /** The frame that brings the next tiles */
  let coming = 0;
  let inked: Showing["change"];
  /** In one tile, since half-transparent pixels must not lie double */
  let isWhole = false;
  /** The canvas has another size than what the tiles show */
  let isOutgrown = false;
  let sheet: Sheet | null = null;
  /** Made ahead, and not shown yet */
  let nextSheet: Omit<Sheet, "owed"> | null = null;

  /** The canvas is empty afterwards; the tiles go on showing what they do until the next `show`. */
  function resize(width: number, height: number, whole = false): void {
    hold();
    canvas.width = width;
    canvas.height = height;
    isWhole = whole;
    isOutgrown = true;
  }

  /** What the canvas holds isn't to be seen before the next `show`. */
  function hold(): void {
    cancelAnimationFrame(coming);
  }

  function layTiles(): void {
    const { width, height } = canvas;
    isOutgrown = false;
    removeSheet();
    // Of two pictures under the next one the whole one stays.
    if (tiles.includes(null)) drop(lay);
    else {
      if (former) drop(former.lay);
      former = { lay, spot: laid };
    }
    lay = document.createElement("div");
    element.append(lay);
    element.style.width = `${width}px`;
    element.style.height = `${height}px`;
    step = isWhole ? Math.max(width, height) : tileSide - shared;
    columns = Math.ceil(width / step);
    tiles = Array.from({ length: columns * Math.ceil(height / step) }, () => null);
    late.clear();
    for (const index of tiles.keys()) late.add(index);
    alignFormer();
  }

  function alignFormer(): void {
    if (!former) return;
    const { x, y, across, down } = former.spot;
    const [left, top] = [(x - spot.x) / spot.across, (y - spot.y) / spot.down];
    const scale = `${across / spot.across}, ${down / spot.down}`;
    former.lay.style.transform = `translate(${left}px, ${top}px) scale(${scale})`;
  }

  function addTile(index: number): HTMLCanvasElement {
    const { x, y, w, h } = frame(index);
    const tile = createCanvas(w, h);
    watchCanvasContextLoss(tile, onLost);
    // No transform: each would be one more thing for the browser to put together in every frame.
    tile.style.left = `${x}px`;
    tile.style.top = `${y}px`;
    lay.insertBefore(tile, tiles.find((next, place) => place > index && next) ?? null);
    tiles[index] = tile;
    return tile;
  }

  function follow(): void {
    for (const index of [...late].slice(0, tilesAtATime)) {
      late.delete(index);
      copyRead(tiles[index] ?? addTile(index), frame(index), frame(index));
    }
    awaitTiles();
  }

  function awaitTiles(): void {
    hold();
    if (late.size) coming = requestAnimationFrame(follow);
    else {
      if (former) drop(former.lay);
      former = null;
    }
  }

  /** Shows what has been painted in a region. */
  function show(changed: Rect | null, { change, sight, pixels, first, isPassing }: Showing = {}): void {
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const altered = changed && change ? commonBounds(withNeighbours(changed), whole) : changed;
    const region = isOutgrown ? whole : altered;
    if (isOutgrown) layTiles();
    inked = change;
    laid = spot;
    const seen = sight && !change && tiles.length > 1 ? commonBounds(sight, whole) : null;
    if (!region && (seen || !sheet)) return;
    if (seen && region && (sheet || region.w * region.h > seen.w * seen.h * largeShare)) {
      showOnSheet(region, seen, pixels);
      return;
    }
    const stale = unionBounds([region, sheet?.owed].flatMap((each) => each ?? []));
    if (stale) showOnTiles(stale, sheet ? null : pixels, first);
    removeSheet();
    if (isPassing) hold();
    else awaitTiles();
  }

  /** Gets ready for a hand that changes most of the view: fresh memory for a sheet would hold up its first frame. */
  function expect(sight: Rect): void {
    const seen = commonBounds(sight, { x: 0, y: 0, w: canvas.width, h: canvas.height });
    if (!seen || sheet || isOutgrown || late.size || tiles.length < 2) return;
    if (nextSheet && isSame(nextSheet.seen, seen)) return;
    const target = createSheet();
    layOut(target, seen);
    // From the tiles: to draw the whole picture elsewhere would have all of it copied when it changes next.
    for (const [index, tile] of tiles.entries()) {
      const place = frame(index);
      if (tile && commonBounds(seen, place))
        context2D(target, false).drawImage(tile, place.x - seen.x, place.y - seen.y);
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

  function showOnTiles(region: Rect, pixels: Showing["pixels"], first: Showing["first"]): void {
    const touched = [...tiles.keys()].filter((index) => commonBounds(region, frame(index)));
    const mayFollow = first !== undefined && touched.length > tilesAtATime;
    for (const index of touched) {
      const place = frame(index);
      if (mayFollow && !(first && commonBounds(first, place))) {
        late.add(index);
        continue;
      }
      const changed = commonBounds(region, place)!;
      // One that is late lacks more than that.
      const part = late.delete(index) ? place : changed;
      const tile = tiles[index] ?? addTile(index);
      const known = pixels && isSame(part, changed) && { image: pixels, region };
      if (inked) copyRead(tile, place, part);
      else copyPart(tile, place, part, known || null);
    }
  }

  /** Leaves the canvas free to change afterwards without being copied, and shows its pixels as they are wanted. */
  function copyRead(target: HTMLCanvasElement, { x, y }: Point, part: Rect): void {
    const whole = { x: 0, y: 0, w: canvas.width, h: canvas.height };
    const read = inked ? commonBounds(withNeighbours(part), whole)! : part;
    const shown = context2D(canvas).getImageData(read.x, read.y, read.w, read.h);
    inked?.(shown);
    const [left, top] = [part.x - read.x, part.y - read.y];
    context2D(target, false).putImageData(shown, read.x - x, read.y - y, left, top, part.w, part.h);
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

  /**
   * The pixel at a place of the element's surroundings as it is seen, also while the canvas is painted anew; null where
   * nothing is shown
   */
  function pixelAt({ x, y }: Point): Uint8ClampedArray | null {
    const context = context2D(createCanvas(1, 1));
    for (const shown of former ? [{ lay, spot: laid }, former] : [{ lay, spot: laid }]) {
      const across = Math.floor((x - shown.spot.x) / shown.spot.across);
      const down = Math.floor((y - shown.spot.y) / shown.spot.down);
      for (const tile of shown.lay.querySelectorAll("canvas")) {
        const left = Number.parseFloat(tile.style.left) - across;
        const top = Number.parseFloat(tile.style.top) - down;
        if (left > 0 || top > 0 || left + tile.width <= 0 || top + tile.height <= 0) continue;
        // What is changed for the screen alone is no colour of the picture.
        if (inked) context.drawImage(canvas, -across, -down);
        else context.drawImage(tile, left, top);
        return context.getImageData(0, 0, 1, 1).data;
      }
    }
    return null;
  }

  function frame(index: number): Rect {
    const [x, y] = [(index % columns) * step, Math.floor(index / columns) * step];
    return {
      x,
      y,
      w: Math.min(canvas.width - x, step + shared),
      h: Math.min(canvas.height - y, step + shared),
    };
  }

  return {
    canvas,
    resize,
    hold,
    show,
    expect,
    pixelAt,
    /** Lays what is shown next over a rectangle in the element's surroundings. */
    place({ x, y, w, h }: Rect): void {
      spot = { x, y, across: w / canvas.width, down: h / canvas.height };
      element.style.transform = `translate(${x}px, ${y}px) scale(${spot.across}, ${spot.down})`;
      alignFormer();
    },
  };
}

/** Its memory is free at once. */
function drop(lay: HTMLElement): void {
  lay.remove();
  for (const tile of lay.querySelectorAll("canvas")) tile.width = 0;
}

/** Empty afterwards */
function layOut(target: HTMLCanvasElement, { x, y, w, h }: Rect): void {
  target.width = w;
  target.height = h;
  target.style.left = `${x}px`;
  target.style.top = `${y}px`;
}

const withNeighbours = ({ x, y, w, h }: Rect): Rect => ({ x: x - 1, y: y - 1, w: w + 2, h: h + 2 });

const isSame = (a: Rect, b: Rect): boolean => a.x === b.x && a.y === b.y && a.w === b.w && a.h === b.h;

export type TiledCanvas = ReturnType<typeof createTiledCanvas>;
