import type { Rect } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { type Matrix, multiplyMatrix } from "../shared/affine.ts";
import { readOutline } from "./outlines.ts";
import type { Picture } from "./parts.ts";

/** A decoded picture as the reader hands it on */
interface ReaderPicture {
  readonly width: number;
  readonly height: number;
  /** A frame for what the browser has decoded */
  readonly bitmap?: ImageBitmap | VideoFrame | null;
  readonly data?: Uint8Array | Uint8ClampedArray | null;
  readonly kind?: number;
}

const kinds = { bits: 1, rgb: 2, rgba: 3 } as const;

/** From the unit square to the page, or null for a slanted one, which no layer can be */
export function placePicture(matrix: Matrix): { readonly matrix: Matrix; readonly bounds: Rect } | null {
  const placed = multiplyMatrix(matrix, [1, 0, 0, -1, 0, 1]);
  const [a, b, c, d] = placed;
  const slant = Math.abs(a * c + b * d) / (Math.hypot(a, b) * Math.hypot(c, d));
  const corners = [0, 0, 0, 1, 1, 0, 1, 1, 1, 1, 0, 1];
  return slant < 0.01 ? { matrix: placed, bounds: readOutline(corners, placed).bounds } : null;
}

export function decodePicture(given: unknown): Picture["pixels"] | null {
  const picture = given as ReaderPicture | null;
  if (!picture?.width || !picture.height) return null;
  if (picture.bitmap) return picture.bitmap;
  const { width, height, data, kind } = picture;
  if (!data) return null;
  const pixels = new ImageData(width, height);
  const out = new Uint32Array(pixels.data.buffer);
  if (kind === kinds.rgba) pixels.data.set(data);
  else if (kind === kinds.rgb)
    for (let at = 0, from = 0; at < out.length; at++, from += 3)
      out[at] = 0xff000000 | (data[from + 2] << 16) | (data[from + 1] << 8) | data[from];
  else if (kind === kinds.bits) readBits(data, width, out, 0xffffffff, 0xff000000);
  else return null;
  return canvasOf(pixels);
}

const mostEnlarged = 4_000_000;

/** Pictures of few pixels show them as squares in a PDF, while layers smooth them: each pixel becomes several. */
export function withSquares(pixels: Picture["pixels"], matrix: Matrix): Picture["pixels"] {
  const [width, height] =
    pixels instanceof VideoFrame
      ? [pixels.displayWidth, pixels.displayHeight]
      : [pixels.width, pixels.height];
  const shown = Math.min(Math.hypot(matrix[0], matrix[1]) / width, Math.hypot(matrix[2], matrix[3]) / height);
  const times = Math.min(Math.ceil(4 * shown), Math.floor(Math.sqrt(mostEnlarged / (width * height))));
  if (shown < 1.5 || times < 2) return pixels;
  const canvas = createCanvas(width * times, height * times);
  const context = context2D(canvas);
  context.imageSmoothingEnabled = false;
  context.drawImage(pixels, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** A stencil: the reader paints where its bits are clear. */
export function decodeMask(given: unknown, colour: string): HTMLCanvasElement | null {
  const mask = given as ReaderPicture | null;
  if (!mask?.width || !mask.height) return null;
  let canvas: HTMLCanvasElement;
  if (mask.bitmap) {
    canvas = createCanvas(mask.width, mask.height);
    context2D(canvas).drawImage(mask.bitmap, 0, 0);
  } else {
    if (!mask.data) return null;
    const pixels = new ImageData(mask.width, mask.height);
    readBits(mask.data, mask.width, new Uint32Array(pixels.data.buffer), 0, 0xff000000);
    canvas = canvasOf(pixels);
  }
  const context = context2D(canvas);
  context.globalCompositeOperation = "source-in";
  context.fillStyle = colour;
  context.fillRect(0, 0, mask.width, mask.height);
  return canvas;
}

/** Rows of bits begin at whole bytes. What a damaged file lacks stays as if set. */
function readBits(
  data: ArrayLike<number>,
  width: number,
  out: Uint32Array,
  set: number,
  clear: number,
): void {
  const row = (width + 7) >> 3;
  for (let at = 0, y = 0; at < out.length; y++)
    for (let x = 0; x < width; x++, at++) {
      const byte = data[y * row + (x >> 3)] ?? 255;
      out[at] = byte & (128 >> (x & 7)) ? set : clear;
    }
}

function canvasOf(pixels: ImageData): HTMLCanvasElement {
  const canvas = createCanvas(pixels.width, pixels.height);
  context2D(canvas).putImageData(pixels, 0, 0);
  return canvas;
}
