import { commonBounds } from "../../design/geometry.ts";
import type { PictureRef, Rect } from "../../design/records/index.ts";
import { isLargePhoto } from "../../store/picture-for-worker.ts";
import { context2D, createCanvas, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { drawReduced, followChanges, markChanged } from "../painted-picture.ts";

/** Pixels on a side. The squares in which versions keep their changes fit into it. */
const side = 512;
/** Pixels around a square that it shows as well: drawn smaller, squares would else have edges. */
const rim = 32;
/** So many pixels are copied while nobody notices. */
export const quickPixels = 4_000_000;
/** Pixels on the long side of the small copy */
const lookSide = 1600;
/** Steps in the size of the canvases on which changes are drawn, so that they can be used again */
const step = 256;

/** Draws in the picture's pixels. Nothing beyond that part of it will be seen. */
export type DrawPart = (context: CanvasRenderingContext2D, part: Rect) => void;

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

/** Whether the page would stand still for a canvas as large as this photo */
export const wantsSquares = (picture: unknown): picture is ImageBitmap =>
  isLargePhoto(picture) && picture.width * picture.height > quickPixels;

/** A place of a picture as it is now */
export interface Piece {
  readonly x: number;
  readonly y: number;
  readonly canvas: HTMLCanvasElement;
}

/**
 * A large photo whose pixels are changed. It becomes canvases only where something changes: for the memory of one as
 * large as itself the page would stand still.
 */
export class PhotoSquares {
  /** None while its pixels are given up */
  #photo: ImageBitmap | null;
  readonly source: PictureRef;
  readonly width: number;
  readonly height: number;
  /** Changes may have made some of it see-through. */
  hasHoles = false;
  /** A small copy for the screen, from when its pixels are given up until all of them are back */
  look: HTMLCanvasElement | null = null;
  readonly #squares = new Map<string, Square>();

  /** `source`: the photo's name in the picture store */
  constructor(photo: ImageBitmap, source: PictureRef) {
    this.#photo = photo;
    this.source = source;
    this.width = photo.width;
    this.height = photo.height;
    followChanges(this);
  }

  get photo(): ImageBitmap {
    return this.#photo!;
  }

  /** Gives up the pixels. Whatever has been drawn of them stays valid. */
  letGo(): void {
    const scale = Math.min(1, lookSide / Math.max(this.width, this.height));
    const context = context2D(createCanvas(this.width * scale, this.height * scale));
    const whole = { x: 0, y: 0, w: context.canvas.width, h: context.canvas.height };
    // Of two designs that close together, the first may have given up the photo itself.
    if (this.photo.width) context.drawImage(this.photo, 0, 0, whole.w, whole.h);
    this.drawOver(context, whole);
    this.look = context.canvas;
    this.#photo = null;
    this.#squares.clear();
  }

  /** Begins to get them back: the photo is there, what lay over it has yet to be put there again. */
  wake(photo: ImageBitmap): void {
    this.#photo = photo;
  }

  /** Makes the canvas that shows this place, if there is none yet. */
  readyFor({ left, top }: { readonly left: number; readonly top: number }): void {
    this.#squareAt(left - (left % side), top - (top % side));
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
      const part = commonBounds(square, region);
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
  draw(region: Rect, draw: DrawPart): void {
    const squares = this.#squaresAt(region);
    // Drawing once is quicker, as long as the copy that it is done on is small.
    if (region.w * region.h > quickPixels) {
      for (const square of squares) drawWithin(square, commonBounds(square, region)!, draw);
      return;
    }
    const scratch = this.#scratch(region);
    drawWithin(scratch, region, draw);
    for (const square of squares) copy(scratch, square, commonBounds(square, region)!);
    releaseScratchCanvas(scratch.context.canvas);
  }

  /**
   * Lays the changes over the photo, which has been drawn into that rectangle. What is see-through takes the photo away
   * there, and with it all else that lies on the canvas.
   */
  drawOver(context: CanvasRenderingContext2D, { x, y, w, h }: Rect): void {
    const [across, down] = [w / this.width, h / this.height];
    const full = this.hasHoles ? fullPixel() : null;
    context.save();
    for (const square of this.#squares.values()) {
      const place = {
        x: x + square.x * across,
        y: y + square.y * down,
        w: square.w * across,
        h: square.h * down,
      };
      if (full) {
        context.globalCompositeOperation = "destination-out";
        context.drawImage(full, place.x, place.y, place.w, place.h);
        context.globalCompositeOperation = "lighter";
      }
      drawReduced(context, square.context.canvas, place);
    }
    context.restore();
  }

  /** What lies over the photo, for whoever copies it at once */
  pieces(): readonly Piece[] {
    return [...this.#squares.values()].map(({ x, y, context }) => ({ x, y, canvas: context.canvas }));
  }

  /** The same once more, for whoever shows another version meanwhile */
  copy(): PhotoSquares {
    const twin = new PhotoSquares(this.photo, this.source);
    twin.hasHoles = this.hasHoles;
    for (const [key, square] of this.#squares) {
      const context = context2D(createCanvas(square.w, square.h));
      followChanges(context.canvas);
      context.drawImage(square.context.canvas, 0, 0);
      twin.#squares.set(key, { ...square, context });
      markChanged(twin, square);
    }
    return twin;
  }

  /** The region on a canvas of its own */
  copyOf(region: Rect): HTMLCanvasElement {
    const context = context2D(createCanvas(region.w, region.h));
    this.#drawOn({ x: region.x, y: region.y, context }, region);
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
      const part = commonBounds(square.own, region);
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
    return [...this.#squares.values()].filter((square) => commonBounds(square, region));
  }

  #squareAt(x: number, y: number): Square {
    const key = `${x},${y}`;
    const known = this.#squares.get(key);
    if (known) return known;
    const whole = { x: 0, y: 0, w: this.width, h: this.height };
    const own = commonBounds({ x, y, w: side, h: side }, whole)!;
    const [left, top] = [Math.max(0, x - rim), Math.max(0, y - rim)];
    // All of one size, which can be halved many times
    const shown = commonBounds({ x: left, y: top, w: side + 2 * rim, h: side + 2 * rim }, whole)!;
    const context = context2D(createCanvas(shown.w, shown.h));
    followChanges(context.canvas);
    const square = { ...shown, own, context };
    this.#drawOn(square, shown);
    this.#squares.set(key, square);
    return square;
  }
}

/** Draws that part, in the picture's pixels, on a canvas that shows it. */
export function drawWithin({ x, y, context }: Placed, part: Rect, draw: DrawPart): void {
  context.save();
  context.translate(-x, -y);
  context.beginPath();
  context.rect(part.x, part.y, part.w, part.h);
  context.clip();
  draw(context, part);
  context.restore();
}

/** Copies pixels as they are, see-through ones too. */
function copy(from: Placed, to: Placed, { x, y, w, h }: Rect): void {
  const [left, top] = [x - to.x, y - to.y];
  to.context.clearRect(left, top, w, h);
  to.context.drawImage(from.context.canvas, x - from.x, y - from.y, w, h, left, top, w, h);
}

/** Drawn as a picture, it covers the same pixels as others do. Browsers soften the edges of rectangles alone. */
function fullPixel(): HTMLCanvasElement {
  const context = context2D(createCanvas(1, 1));
  context.fillRect(0, 0, 1, 1);
  return context.canvas;
}

const roomy = (length: number): number => Math.ceil(length / step) * step;
