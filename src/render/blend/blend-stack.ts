import { commonBounds } from "../../design/geometry.ts";
import type { Rect } from "../../design/records/index.ts";
import { context2D } from "../canvas.ts";
import { createPaintedTiles } from "../painted-tiles.ts";
import {
  type BlendMemory,
  blendMemory,
  type LaidPicture,
  mostPictures,
  sharedBytes,
} from "./blend-kernel.ts";

/** A canvas, and where a region lies on it */
type Use<Result> = (drawn: HTMLCanvasElement, x: number, y: number) => Result;

/** A picture that stays as it is */
export interface StackedPicture {
  readonly blend: GlobalCompositeOperation;
  /** All that it may cover, in whole pixels of the canvas */
  readonly bounds: Rect;
  /** Draws a region within, to be read at once. */
  draw<Result>(region: Rect, use: Use<Result>): Result;
  /** A picture further up, with the same bounds, whose colours are taken away from it */
  readonly less?: StackedPicture;
}

/** A picture that may lie elsewhere in every frame */
export interface MovedPicture {
  readonly blend: GlobalCompositeOperation;
  readonly opacity: number;
  readonly canvas: HTMLCanvasElement;
  readonly x: number;
  readonly y: number;
}

/** A region that is being blended */
export interface Blending {
  /** Whether a page that waits for the workers would hold up its frame */
  readonly isLong: boolean;
  /** The region's pixels, until the next ones are taken, their width rounded up to fours; null when they got lost. */
  take(): ImageData | null;
}

type Tiles = ReturnType<typeof createPaintedTiles>;

/** What of a moved picture lies in the shared memory */
interface Copy {
  readonly address: number;
  readonly tiles: Tiles;
}

interface Held {
  readonly memory: BlendMemory;
  readonly round: number;
  readonly result: number;
  readonly addresses: readonly number[];
  /** What of the canvas has been read of all pictures that stay */
  readonly tiles: Tiles;
  readonly moved: Map<HTMLCanvasElement, Copy>;
  /** Whether workers have been told which memory will be needed */
  isFetched: boolean;
  /** Copies under way */
  copying: number;
}

/** Moved pictures that came and went; more of them tell that they look new in every frame. */
const mostPassed = 3;
/** Bytes of all pictures of a stack */
const mostBytes = (2 / 3) * sharedBytes;
/** Pixels that are read at a time while there is no hurry */
const [stepAcross, stepDown] = [512, 256];

/** Bytes of the results that are touched at a time before they are needed */
const touchedAtOnce = 2 ** 20;

/** Pixels of all pictures together that take a few milliseconds, though all workers help */
const manyPixels = 12_000_000;

/** Whether frames can be made of canvases and copied */
let givesFrames = "VideoFrame" in globalThis;

export const fitsStack = (bounds: readonly Rect[]): boolean =>
  bounds.length <= mostPictures && bounds.reduce((sum, each) => sum + sizeOf(each), 0) <= mostBytes;

/**
 * Pictures over and under something that moves. They are blended in one go by several workers, where a canvas would
 * go through all pixels once for each of them. `ground` is opaque and covers the whole canvas.
 */
export function createBlendStack(ground: StackedPicture, above: readonly StackedPicture[]) {
  const pictures = [ground, ...above];
  let held: Held | null = null;
  /** For the results: their size changes with every frame, and fresh memory would take longer than the blending. */
  let pixels: Uint8ClampedArray<ArrayBuffer> | null = null;
  let touched = 0;

  function hold(anew = false): Held {
    const memory = blendMemory();
    if (held?.memory === memory && held.round === memory.round()) return held;
    if (anew) memory.clear();
    const { w, h } = ground.bounds;
    const room = 4 * (w + 3) * h;
    const [first, ...addresses] = memory.claim([room, ...pictures.map(({ bounds }) => sizeOf(bounds))])!;
    held = {
      ...{ memory, round: memory.round(), result: first, addresses },
      ...{ tiles: createPaintedTiles(w, h), moved: new Map(), isFetched: false, copying: 0 },
    };
    return held;
  }

  function copyOf({ memory, moved }: Held, canvas: HTMLCanvasElement, count: number): Copy | null {
    const known = moved.get(canvas);
    if (known) return known;
    if (moved.size >= count + mostPassed) return null;
    const { width, height } = canvas;
    const found = memory.claim([4 * width * height], true);
    if (found) moved.set(canvas, { address: found[0], tiles: createPaintedTiles(width, height) });
    return moved.get(canvas) ?? null;
  }

  /** Has workers touch the memory in which the rows of a region will lie. */
  function fetchFor(held: Held, region: Rect): void {
    held.isFetched = true;
    const stretches = pictures.flatMap(({ bounds }, place) => {
      const part = commonBounds(region, bounds);
      const row = 4 * bounds.w;
      const address = held.addresses[place]! + (part ? part.y - bounds.y : 0) * row;
      return part ? [{ address, bytes: part.h * row }] : [];
    });
    held.memory.fetch([{ address: held.result, bytes: sizeOf(region) }, ...stretches]);
  }

  /** Reads a region of all pictures that stay, those above first: others take them away from their own. */
  function read<Result>(held: Held, region: Rect, copy: CopyPart<Result>): Result[] {
    const { memory, addresses } = held;
    const copies: Result[] = [];
    for (let place = pictures.length - 1; place >= 0; place--) {
      const { bounds, less, draw } = pictures[place]!;
      const part = commonBounds(region, bounds);
      if (!part) continue;
      const from = 4 * ((part.y - bounds.y) * bounds.w + part.x - bounds.x);
      const other = less ? addresses[pictures.indexOf(less)]! + from : 0;
      const target = { memory, address: addresses[place]! + from, row: 4 * bounds.w, less: other };
      copies.push(draw(part, (drawn, x, y) => copy(target, drawn, { ...part, x, y })));
    }
    return copies;
  }

  /** Where a part of a moved picture belongs that isn't there yet; null when there is no room for the picture. */
  function missingOf(held: Held, { canvas, x, y }: MovedPicture, region: Rect, count: number) {
    const copy = copyOf(held, canvas, count);
    if (!copy) return null;
    const part = commonBounds(region, { x, y, w: canvas.width, h: canvas.height });
    const missing = part && copy.tiles.missing({ ...part, x: part.x - x, y: part.y - y });
    const row = 4 * canvas.width;
    const address = copy.address + (missing ? missing.y * row + 4 * missing.x : 0);
    return { copy, missing, target: { memory: held.memory, address, row, less: 0 } };
  }

  const resultPixels = () => (pixels ??= new Uint8ClampedArray(4 * (ground.bounds.w + 3) * ground.bounds.h));

  /** Notes what is there once all copies of it are done, which is mostly at the end of the same task. */
  async function follow(held: Held, copies: readonly Promise<() => void>[], mark: () => void): Promise<void> {
    held.copying += 1;
    try {
      const copied = await Promise.all(copies);
      if (held.round !== held.memory.round()) return;
      for (const mend of copied) mend();
      mark();
    } catch (error) {
      console.warn("Vemble reads canvases the slow way", error);
      givesFrames = false;
    } finally {
      held.copying -= 1;
    }
  }

  return {
    /** Begins to get memory for a region, ahead of any hand that moves something: what others have there may go. */
    expect(region: Rect): void {
      const held = hold(true);
      if (!held.isFetched) fetchFor(held, region);
    },
    /**
     * Reads what is missing of a region, until `isOver`; answers whether all is there. `isAhead` of any hand that moves
     * something, what others have in the memory may go.
     */
    prepare(region: Rect, isOver: () => boolean, moved: readonly MovedPicture[], isAhead: boolean): boolean {
      const held = hold(isAhead);
      if (!held.isFetched) fetchFor(held, region);
      if (held.copying || (isAhead && held.memory.isFetching())) return false;
      let isWhole = true;
      for (const picture of moved) {
        const { canvas } = picture;
        const found = missingOf(held, picture, boundsOf(picture), moved.length);
        if (!found?.missing) continue;
        const { copy, missing, target } = found;
        const mark = () => copy.tiles.mark(missing);
        if (givesFrames) void follow(held, [copySoon(target, canvas, missing)], mark);
        else {
          copyAtOnce(target, canvas, missing);
          mark();
        }
        isWhole = false;
        if (isOver()) return false;
      }
      for (const part of partsOf(region, ground.bounds)) {
        const missing = held.tiles.missing(part);
        if (!missing) continue;
        const mark = () => held.tiles.mark(missing);
        if (givesFrames) void follow(held, read(held, missing, copySoon), mark);
        else {
          read(held, missing, copyAtOnce);
          mark();
        }
        isWhole = false;
        if (isOver()) return false;
      }
      for (const bytes = sizeOf(region); touched < bytes; ) {
        resultPixels().fill(0, touched, touched + touchedAtOnce);
        touched += touchedAtOnce;
        isWhole = false;
        if (isOver()) return false;
      }
      return isWhole;
    },
    /** Lets the workers blend a region; null when that takes too much. */
    blend(region: Rect, moved: readonly MovedPicture[]): Blending | null {
      const held = hold();
      const { memory } = held;
      // What lies there is still in use.
      memory.finish();
      const laid: LaidPicture[] = [];
      let all = 0;
      const lay = (address: number, blend: GlobalCompositeOperation, bounds: Rect, opacity = 1) => {
        const { x, y, w, h } = bounds;
        const place = [x - region.x, y - region.y, w, h] as const;
        laid.push({ blend, opacity, address, bytes: 4 * w, place });
        const part = commonBounds(region, bounds);
        if (part) all += part.w * part.h;
      };
      const lacking = held.tiles.missing(region);
      if (lacking) {
        read(held, lacking, copyAtOnce);
        held.tiles.mark(lacking);
      }
      for (const [place, { blend, bounds }] of pictures.entries()) {
        lay(held.addresses[place]!, blend, bounds);
        if (place) continue;
        for (const picture of moved) {
          const found = missingOf(held, picture, region, moved.length);
          if (!found) return null;
          const { copy, missing, target } = found;
          if (missing) {
            copyAtOnce(target, picture.canvas, missing);
            copy.tiles.mark(missing);
          }
          lay(copy.address, picture.blend, boundsOf(picture), picture.opacity);
        }
      }
      if (laid.length > mostPictures) return null;
      const wide = (region.w + 3) & ~3;
      memory.blend(held.result, wide, region.h, laid);
      const take = () => {
        if (blendMemory() !== memory || memory.round() !== held.round) return null;
        memory.finish();
        const bytes = 4 * wide * region.h;
        const result = resultPixels();
        result.set(memory.view(held.result, bytes));
        return new ImageData(result.subarray(0, bytes), wide, region.h);
      };
      return { isLong: memory.hasWorkers && all > manyPixels, take };
    },
  };
}

export type BlendStack = ReturnType<typeof createBlendStack>;

const sizeOf = ({ w, h }: Pick<Rect, "w" | "h">): number => 4 * w * h;

const boundsOf = ({ canvas, x, y }: MovedPicture): Rect => ({ x, y, w: canvas.width, h: canvas.height });

/** The region in squares of the same grid for every region */
function partsOf(region: Rect, whole: Rect): Rect[] {
  const parts: Rect[] = [];
  const [left, top] = [region.x - (region.x % stepAcross), region.y - (region.y % stepDown)];
  for (let y = top; y < region.y + region.h; y += stepDown)
    for (let x = left; x < region.x + region.w; x += stepAcross) {
      const part = commonBounds({ x, y, w: stepAcross, h: stepDown }, whole);
      if (part) parts.push(part);
    }
  return parts;
}

interface Target {
  readonly memory: BlendMemory;
  readonly address: number;
  /** Bytes from row to row */
  readonly row: number;
  /** Where the picture lies that is taken away; 0 for none */
  readonly less: number;
}

type CopyPart<Result> = (target: Target, canvas: HTMLCanvasElement, part: Rect) => Result;

function copyAtOnce({ memory, address, row, less }: Target, canvas: HTMLCanvasElement, part: Rect): void {
  const { x, y, w, h } = part;
  const { data } = context2D(canvas).getImageData(x, y, w, h);
  const target = memory.view(address, (h - 1) * row + 4 * w);
  for (let down = 0; down < h; down++)
    target.set(data.subarray(4 * down * w, 4 * (down + 1) * w), down * row);
  if (less) memory.mend(address, less, row, w, h);
}

/**
 * The same ten times as fast: a canvas gives its pixels into fresh memory, a frame into any that there is. Answers with
 * what is left to do once all are copied.
 */
async function copySoon(
  { memory, address, row, less }: Target,
  canvas: HTMLCanvasElement,
  part: Rect,
): Promise<() => void> {
  const { x, y, w, h } = part;
  const frame = new VideoFrame(canvas, { timestamp: 0 });
  // The browser asks for room for whole rows, and writes only what belongs there.
  const copied = frame.copyTo(memory.view(address, h * row), {
    format: "RGBA",
    rect: { x, y, width: w, height: h },
    layout: [{ offset: 0, stride: row }],
  });
  frame.close();
  await copied;
  return () => memory.mend(address, less, row, w, h);
}
