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

/** A picture that stays as it is */
export interface StackedPicture {
  readonly blend: GlobalCompositeOperation;
  /** All that it may cover, in whole pixels of the canvas */
  readonly bounds: Rect;
  /** The pixels of a region within */
  readonly read: (region: Rect) => ImageData;
}

/** A picture that may lie elsewhere in every frame */
export interface MovedPicture {
  readonly blend: GlobalCompositeOperation;
  readonly opacity: number;
  readonly canvas: HTMLCanvasElement;
  readonly x: number;
  readonly y: number;
}

/** What of a picture lies in the shared memory */
interface Copy {
  readonly address: number;
  readonly tiles: ReturnType<typeof createPaintedTiles>;
}

interface Held {
  readonly memory: BlendMemory;
  readonly round: number;
  readonly result: number;
  readonly copies: readonly Copy[];
  readonly moved: Map<HTMLCanvasElement, Copy>;
}

/** Moved pictures that came and went; more of them tell that they look new in every frame. */
const mostPassed = 3;
/** Bytes of all pictures of a stack */
const mostBytes = (2 / 3) * sharedBytes;
/** Rows that are read at a time while there is no hurry */
const stripRows = 256;

export const fitsStack = (bounds: readonly Rect[]): boolean =>
  bounds.length <= mostPictures && bounds.reduce((sum, each) => sum + sizeOf(each), 0) <= mostBytes;

/**
 * Pictures over and under something that moves. They are blended in one go by several workers, where a canvas would
 * go through all pixels once for each of them. `ground` is opaque and covers the whole canvas.
 */
export function createBlendStack(ground: StackedPicture, above: readonly StackedPicture[]) {
  const pictures = [ground, ...above];
  let held: Held | null = null;
  let result: ImageData | null = null;

  function hold(anew = false): Held {
    const memory = blendMemory();
    if (held?.memory === memory && held.round === memory.round()) return held;
    if (anew) memory.clear();
    const { w, h } = ground.bounds;
    const room = 4 * (w + 3) * h;
    const [first, ...addresses] = memory.claim([room, ...pictures.map(({ bounds }) => sizeOf(bounds))])!;
    const copies = pictures.map(({ bounds }, place) => copyAt(addresses[place], bounds));
    held = { memory, round: memory.round(), result: first, copies, moved: new Map() };
    return held;
  }

  function copyOf({ memory, moved }: Held, canvas: HTMLCanvasElement, count: number): Copy | null {
    const known = moved.get(canvas);
    if (known) return known;
    if (moved.size >= count + mostPassed) return null;
    const size = { w: canvas.width, h: canvas.height };
    const found = memory.claim([sizeOf(size)], true);
    if (found) moved.set(canvas, copyAt(found[0], size));
    return moved.get(canvas) ?? null;
  }

  /** Answers whether something was missing, and null when there is no room for the picture. */
  function completeMoved(held: Held, picture: MovedPicture, region: Rect, count: number): boolean | null {
    const { canvas, x, y } = picture;
    const copy = copyOf(held, canvas, count);
    const read = (part: Rect) => context2D(canvas).getImageData(part.x - x, part.y - y, part.w, part.h);
    return copy && complete(held.memory, copy, boundsOf(picture), region, read);
  }

  return {
    /**
     * Reads what is missing of a region, until `isOver`; answers whether all is there. `ahead` of any hand that moves
     * something, what others have in the memory may go.
     */
    prepare(region: Rect, isOver: () => boolean, ahead?: readonly MovedPicture[]): boolean {
      const held = hold(!!ahead);
      for (const picture of ahead ?? [])
        if (completeMoved(held, picture, boundsOf(picture), ahead!.length) && isOver()) return false;
      const end = region.y + region.h;
      for (let y = region.y; y < end; y += stripRows) {
        const strip = { ...region, y, h: Math.min(stripRows, end - y) };
        for (const [place, { bounds, read }] of pictures.entries())
          if (complete(held.memory, held.copies[place], bounds, strip, read) && isOver()) return false;
      }
      return true;
    },
    /** The region's pixels, until the next call, their width rounded up to fours; null when that takes too much. */
    blend(region: Rect, moved: readonly MovedPicture[]): ImageData | null {
      const held = hold();
      const { memory } = held;
      const laid: LaidPicture[] = [];
      const lay = (copy: Copy, blend: GlobalCompositeOperation, { x, y, w, h }: Rect, opacity = 1) => {
        const place = [x - region.x, y - region.y, w, h] as const;
        laid.push({ blend, opacity, address: copy.address, bytes: 4 * w, place });
      };
      for (const [place, { blend, bounds, read }] of pictures.entries()) {
        complete(memory, held.copies[place], bounds, region, read);
        lay(held.copies[place], blend, bounds);
        if (place) continue;
        for (const picture of moved) {
          if (completeMoved(held, picture, region, moved.length) === null) return null;
          lay(held.moved.get(picture.canvas)!, picture.blend, boundsOf(picture), picture.opacity);
        }
      }
      if (laid.length > mostPictures) return null;
      const wide = (region.w + 3) & ~3;
      memory.blend(held.result, wide, region.h, laid);
      if (result?.width !== wide || result.height !== region.h) result = new ImageData(wide, region.h);
      result.data.set(memory.view(held.result, 4 * wide * region.h));
      return result;
    },
  };
}

export type BlendStack = ReturnType<typeof createBlendStack>;

interface Size {
  readonly w: number;
  readonly h: number;
}

const sizeOf = ({ w, h }: Size): number => 4 * w * h;

const boundsOf = ({ canvas, x, y }: MovedPicture): Rect => ({ x, y, w: canvas.width, h: canvas.height });

const copyAt = (address: number, { w, h }: Size): Copy => ({ address, tiles: createPaintedTiles(w, h) });

/** Reads what the copy still lacks of the region, and answers whether that was anything. */
function complete(
  memory: BlendMemory,
  { address, tiles }: Copy,
  bounds: Rect,
  region: Rect,
  read: StackedPicture["read"],
): boolean {
  const part = commonBounds(region, bounds);
  const missing = part && tiles.missing({ ...part, x: part.x - bounds.x, y: part.y - bounds.y });
  if (!missing) return false;
  const { x, y, w, h } = missing;
  const { data } = read({ x: x + bounds.x, y: y + bounds.y, w, h });
  const target = memory.view(address, 4 * bounds.w * bounds.h);
  for (let row = 0; row < h; row++)
    target.set(data.subarray(4 * row * w, 4 * (row + 1) * w), 4 * ((y + row) * bounds.w + x));
  tiles.mark(missing);
  return true;
}
