import { commonBounds } from "../../design/geometry.ts";
import type { Rect } from "../../design/records/index.ts";
import { context2D } from "../canvas.ts";
import { createPaintedTiles } from "../painted-tiles.ts";
import { type BlendMemory, blendMemory, type LaidPicture, mostPictures } from "./blend-kernel.ts";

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
const mostBytes = 400_000_000;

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

  function hold(memory: BlendMemory): Held {
    const { w, h } = ground.bounds;
    const room = 4 * (w + 3) * h;
    const [first, ...addresses] = memory.claim([room, ...pictures.map(({ bounds }) => sizeOf(bounds))])!;
    const copies = pictures.map(({ bounds }, place) => copyAt(addresses[place], bounds));
    return { memory, round: memory.round(), result: first, copies, moved: new Map() };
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

  return {
    /** The region's pixels, until the next call, their width rounded up to fours; null when that takes too much. */
    blend(region: Rect, moved: readonly MovedPicture[]): ImageData | null {
      const memory = blendMemory();
      if (held?.memory !== memory || held.round !== memory.round()) held = hold(memory);
      const laid: LaidPicture[] = [];
      const lay = (copy: Copy, { blend, bounds, read }: StackedPicture, opacity = 1) => {
        complete(memory, copy, bounds, region, read);
        const place = [bounds.x - region.x, bounds.y - region.y, bounds.w, bounds.h] as const;
        laid.push({ blend, opacity, address: copy.address, bytes: 4 * bounds.w, place });
      };
      for (const [place, picture] of pictures.entries()) {
        lay(held.copies[place], picture);
        if (place) continue;
        for (const { canvas, x, y, blend, opacity } of moved) {
          const copy = copyOf(held, canvas, moved.length);
          if (!copy) return null;
          const bounds = { x, y, w: canvas.width, h: canvas.height };
          const read = (part: Rect) => context2D(canvas).getImageData(part.x - x, part.y - y, part.w, part.h);
          lay(copy, { blend, bounds, read }, opacity);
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

const copyAt = (address: number, { w, h }: Size): Copy => ({ address, tiles: createPaintedTiles(w, h) });

/** Reads what the copy still lacks of the region. */
function complete(
  memory: BlendMemory,
  { address, tiles }: Copy,
  bounds: Rect,
  region: Rect,
  read: StackedPicture["read"],
): void {
  const part = commonBounds(region, bounds);
  const missing = part && tiles.missing({ ...part, x: part.x - bounds.x, y: part.y - bounds.y });
  if (!missing) return;
  const { x, y, w, h } = missing;
  const { data } = read({ x: x + bounds.x, y: y + bounds.y, w, h });
  const target = memory.view(address, 4 * bounds.w * bounds.h);
  for (let row = 0; row < h; row++)
    target.set(data.subarray(4 * row * w, 4 * (row + 1) * w), 4 * ((y + row) * bounds.w + x));
  tiles.mark(missing);
}
