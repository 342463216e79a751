import type { PictureRef, Rect } from "../../design/records/index.ts";
import { context2D, createCanvas, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { drawReduced, followChanges, markChanged } from "../painted-picture.ts";
import type { Piece } from "./patched-photo.ts";

/** Pixels on a side. The squares in which versions keep their changes fit into it. */
const side = 512;
/** Pixels around a square that it shows as well: drawn smaller, squares would else have edges. */
const rim = 32;
/** Steps in the size of the canvases on which changes are drawn, so that they can be used again */
const step = 256;

/** A canvas whose corner lies there on the photo */
interface Placed {
  readonly x: number;
  readonly y: number;
  readonly context: CanvasRenderingContext2D;
}

interface Square extends Placed, Rect {
  /** Without the rim */
  readonly own: Rect;
}

/**
 * A large photo that is painted on. It becomes canvases only where the brush goes: for the memory of one as large as
 * itself the page would stand still.
 */
export class PhotoSquares {
  readonly photo: ImageBitmap;
  readonly source: PictureRef;
  readonly width: number;
  readonly height: number;
  readonly #squares = new Map<string, Square>();

  /** `source`: the photo's name in the picture store */
  constructor(photo: ImageBitmap, source: PictureRef) {
    this.photo = photo;
    this.source = source;
    this.width = photo.width;
    this.height = photo.height;
    followChanges(this);
  }

  read(region: Rect): ImageData {
    const [x, y] = [region.x - (region.x % side), region.y - (region.y % side)];
    if (region.x + region.w <= x + side && region.y + region.h <= y + side) {
      const square = this.#squareAt(x, y);
      return square.context.getImageData(region.x - square.x, region.y - square.y, region.w, region.h);
    }
    const { context } = this.#scratch(region);
    const pixels = context.getImageData(0, 0, region.w, region.h);
    releaseScratchCanvas(context.canvas);
    return pixels;
  }

  /** The region is about to change, or has. */
  mark(region: Rect): void {
    markChanged(this, region);
    for (const square of this.#squares.values()) {
      const part = common(square, region);
      if (part) markChanged(square.context.canvas, { ...part, x: part.x - square.x, y: part.y - square.y });
    }
  }

  /** Puts a part of the pixels in place of what is there. */
  put(pixels: ImageData, left: number, top: number, { x, y, w, h }: Rect): void {
    const region = { x: left + x, y: top + y, w, h };
    for (const square of this.#squaresAt(region))
      square.context.putImageData(pixels, left - square.x, top - square.y, x, y, w, h);
  }

  /** Draws over what is there, in the photo's pixels and only within the region. */
  draw(region: Rect, draw: (context: CanvasRenderingContext2D) => void): void {
    const squares = this.#squaresAt(region);
    const scratch = this.#scratch(region);
    const { context } = scratch;
    context.save();
    context.beginPath();
    context.rect(0, 0, region.w, region.h);
    context.clip();
    context.translate(-region.x, -region.y);
    draw(context);
    context.restore();
    for (const square of squares) copy(scratch, square, common(square, region)!);
    releaseScratchCanvas(context.canvas);
  }

  /** Lays what was painted over the photo, which has been drawn into that rectangle. */
  drawOver(context: CanvasRenderingContext2D, { x, y, w, h }: Rect): void {
    const [across, down] = [w / this.width, h / this.height];
    for (const square of this.#squares.values())
      drawReduced(context, square.context.canvas, {
        x: x + square.x * across,
        y: y + square.y * down,
        w: square.w * across,
        h: square.h * down,
      });
  }

  /** What lies over the photo, for whoever copies it at once */
  pieces(): readonly Piece[] {
    return [...this.#squares.values()].map(({ x, y, w, h, context }) => ({
      x,
      y,
      w,
      h,
      canvas: context.canvas,
    }));
  }

  /** All of it on one canvas */
  whole(): HTMLCanvasElement {
    const context = context2D(createCanvas(this.width, this.height));
    this.#drawOn({ x: 0, y: 0, context }, { x: 0, y: 0, w: this.width, h: this.height });
    return context.canvas;
  }

  /** A copy of the region, on a canvas that may be larger */
  #scratch(region: Rect): Placed {
    const context = context2D(takeScratchCanvas(roomy(region.w), roomy(region.h)));
    const scratch = { x: region.x, y: region.y, context };
    this.#drawOn(scratch, region);
    return scratch;
  }

  #drawOn(to: Placed, region: Rect): void {
    const { x, y, w, h } = region;
    to.context.drawImage(this.photo, x, y, w, h, x - to.x, y - to.y, w, h);
    for (const square of this.#squares.values()) {
      const part = common(square.own, region);
      if (part) copy(square, to, part);
    }
  }

  /** All that show some of the region. Those that hold it are made. */
  #squaresAt(region: Rect): readonly Square[] {
    const right = Math.min(this.width, region.x + region.w);
    const bottom = Math.min(this.height, region.y + region.h);
    for (let y = Math.max(0, Math.floor(region.y / side) * side); y < bottom; y += side)
      for (let x = Math.max(0, Math.floor(region.x / side) * side); x < right; x += side)
        this.#squareAt(x, y);
    return [...this.#squares.values()].filter((square) => common(square, region));
  }

  #squareAt(x: number, y: number): Square {
    const key = `${x},${y}`;
    const known = this.#squares.get(key);
    if (known) return known;
    const whole = { x: 0, y: 0, w: this.width, h: this.height };
    const own = common({ x, y, w: side, h: side }, whole)!;
    const shown = common({ x: x - rim, y: y - rim, w: side + 2 * rim, h: side + 2 * rim }, whole)!;
    const context = context2D(createCanvas(shown.w, shown.h));
    followChanges(context.canvas);
    const square = { ...shown, own, context };
    this.#drawOn(square, shown);
    this.#squares.set(key, square);
    return square;
  }
}

/** Copies pixels as they are, see-through ones too. */
function copy(from: Placed, to: Placed, { x, y, w, h }: Rect): void {
  const [left, top] = [x - to.x, y - to.y];
  to.context.clearRect(left, top, w, h);
  to.context.drawImage(from.context.canvas, x - from.x, y - from.y, w, h, left, top, w, h);
}

function common(a: Rect, b: Rect): Rect | null {
  const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
  const w = Math.min(a.x + a.w, b.x + b.w) - x;
  const h = Math.min(a.y + a.h, b.y + b.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}

const roomy = (length: number): number => Math.ceil(length / step) * step;
