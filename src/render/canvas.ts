import { createSpares } from "../base/spares.ts";
import type { BlendMode, Rect } from "../design/records/index.ts";
import type { DecodedPicture } from "../store/pictures.ts";

/** Longest side and largest area that a canvas of this platform holds; beyond them it stays blank. */
export const canvasLimit = { side: 16_384, area: 16_384 * 16_384 } as const;

const pooledCanvases = 6;
const pooledPixels = 9_000_000;

const scratches = createSpares<HTMLCanvasElement>((kept) => kept.length <= pooledCanvases);

/** In a worker a canvas without a page, which does all that drawings ask of one. */
export function createCanvas(width: number, height: number): HTMLCanvasElement {
  const [wide, high] = [Math.max(1, Math.ceil(width)), Math.max(1, Math.ceil(height))];
  if (!globalThis.document) return new OffscreenCanvas(wide, high) as unknown as HTMLCanvasElement;
  const canvas = document.createElement("canvas");
  canvas.width = wide;
  canvas.height = high;
  return canvas;
}

/**
 * The context of a canvas, on first sight with the hint that its pixels are read back often. All canvases of a
 * drawing take it: one that lacks it makes every other one that it is drawn on wait for it, twenty times as long.
 */
export function context2D(canvas: HTMLCanvasElement, frequentReads = true): CanvasRenderingContext2D {
  const context = canvas.getContext("2d", { willReadFrequently: frequentReads });
  if (!context) throw new Error("There is not enough memory to draw this.");
  return context;
}

/** An empty path to be drawn on that context; what only records a drawing brings paths of its own. */
export const newPath = (context: CanvasRenderingContext2D & { createPath?(): Path2D }): Path2D =>
  context.createPath?.() ?? new Path2D();

/** An empty canvas with a clean context, to be given back by `releaseScratchCanvas`. */
export function takeScratchCanvas(width: number, height: number): HTMLCanvasElement {
  const wide = Math.max(1, Math.ceil(width));
  const high = Math.max(1, Math.ceil(height));
  const canvas = scratches.take(({ width, height }) => width === wide && height === high);
  if (!canvas) return createCanvas(wide, high);
  context2D(canvas).reset();
  return canvas;
}

/** Keeps the newest few; each canvas may be given back once. */
export function releaseScratchCanvas(...canvases: (HTMLCanvasElement | null | undefined)[]): void {
  for (const canvas of canvases)
    if (canvas && canvas.width * canvas.height < pooledPixels) scratches.give(canvas);
}

export function cutOut(canvas: HTMLCanvasElement, { x, y, w, h }: Rect): HTMLCanvasElement {
  const piece = createCanvas(w, h);
  context2D(piece).drawImage(canvas, -x, -y);
  return piece;
}

/** A scratch canvas of the size of the context's own, under the same transform. */
export function layerScratch(context: CanvasRenderingContext2D): HTMLCanvasElement {
  const scratch = takeScratchCanvas(context.canvas.width, context.canvas.height);
  const inner = context2D(scratch);
  inner.setTransform(context.getTransform());
  inner.imageSmoothingQuality = "high";
  return scratch;
}

/** Device pixels per pixel of the context's own axes. */
export function contextScale(context: Pick<CanvasRenderingContext2D, "getTransform">): number {
  const { a, b } = context.getTransform();
  return Math.hypot(a, b) || 1;
}

export const blendToComposite = (blend: BlendMode | undefined): GlobalCompositeOperation =>
  !blend || blend === "normal" ? "source-over" : blend;

export function pictureSize(picture: DecodedPicture): { w: number; h: number } {
  if ("naturalWidth" in picture) {
    return { w: picture.naturalWidth || picture.width, h: picture.naturalHeight || picture.height };
  }
  return { w: picture.width, h: picture.height };
}

/** Only hex colours take the opacity; any other colour text comes back as it is. */
export function colourWithAlpha(colour: string | undefined, alpha = 1): string {
  if (!colour) return "transparent";
  if (!colour.startsWith("#")) return colour;
  const digits =
    colour.length === 4 ? [...colour.slice(1)].map((digit) => digit + digit).join("") : colour.slice(1);
  const channel = (start: number) => Number.parseInt(digits.slice(start, start + 2), 16) || 0;
  return `rgba(${channel(0)},${channel(2)},${channel(4)},${alpha})`;
}

export async function canvasToBlob(
  canvas: HTMLCanvasElement | OffscreenCanvas,
  type = "image/png",
  quality?: number,
): Promise<Blob> {
  if ("convertToBlob" in canvas) return canvas.convertToBlob({ type, quality });
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality));
  if (!blob) throw new Error("Your browser could not make that file.");
  return blob;
}
