import { createPassingMap } from "../../base/passing-map.ts";
import type { Layer, PixelPicture, RetouchStroke } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { context2D, createCanvas, pictureSize, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { lastChange } from "../painted-picture.ts";
import { pixelSelectionMask } from "../selection/selection-mask.ts";
import { visiblePart } from "../sheet.ts";
import { type PixelSource, sourceOf } from "./grade-pool.ts";
import { applyRecipe, followsScale, type GradeRecipe, gradeRecipe } from "./grade-recipe.ts";
import { around, healStroke } from "./heal-stroke.ts";
import { recordKey } from "./record-key.ts";

/** A picture that needs its grade, at the size at which it is wanted. */
export interface GradeRequest {
  readonly item: Layer;
  readonly base: DecodedPicture;
  /** Its last change: a canvas that was painted on shows other versions in turn. */
  readonly change: number;
  readonly startKey: string;
  /** Working size in pixels */
  readonly pw: number;
  readonly ph: number;
  /** Drawn width in artboard pixels */
  readonly boardPx: number;
}

/** Ungraded pixels of the pictures last worked on, kept for the next move of a slider; `bytes` for each at most */
const keptBases = { count: 2, bytes: 16_000_000 };
const bases = createPassingMap<Uint8ClampedArray>(keptBases.count, 60_000);

/** `size`: the part of the picture's own size, 0..1 */
export function gradeRequest(
  item: Layer,
  base: DecodedPicture,
  sourceKey: string | number,
  size: number,
  boardPx: number,
): GradeRequest {
  const { w, h } = pictureSize(base);
  const pw = Math.max(1, Math.round(w * size));
  const ph = Math.max(1, Math.round(h * size));
  const startKey = `${sourceKey}|${pw}x${ph}|${recordKey(item.retouch)}`;
  return { item, base, change: lastChange(base), startKey, pw, ph, boardPx };
}

export const requestRecipe = ({ item, pw, boardPx }: GradeRequest): GradeRecipe =>
  gradeRecipe(item, pw / Math.max(1, boardPx));

/** Whether the picture shows something else by now: then it can't be graded, and whoever draws it next asks anew. */
export const isOutdated = ({ base, change }: GradeRequest): boolean => lastChange(base) !== change;

function baseOf(request: GradeRequest): DecodedPicture {
  if (isOutdated(request)) throw new Error("This picture has changed meanwhile.");
  return request.base;
}

/** Equal for requests that give the same pixels. */
export function gradeKey(request: GradeRequest): string {
  const recipe = requestRecipe(request);
  const scale = followsScale(recipe) ? recipe.scale.toPrecision(3) : "";
  return `grade|${request.startKey}|${recordKey(recipe.adjustments)}|${recordKey(recipe.filters)}|${scale}`;
}

/** Grades at once, on the page. */
export function gradeHere(
  request: GradeRequest,
  canvas = createCanvas(request.pw, request.ph),
): HTMLCanvasElement {
  const { data, width, height } = basePixels(request);
  const pixels = { data: bases.get(request.startKey) ? data.slice() : data, width, height };
  applyRecipe(pixels, requestRecipe(request));
  putPixels(canvas, pixels);
  return canvas;
}

export function putPixels(canvas: HTMLCanvasElement, { data, width, height }: PixelPicture, top = 0): void {
  const image = new ImageData(data as Uint8ClampedArray<ArrayBuffer>, width, height);
  context2D(canvas).putImageData(image, 0, top);
}

/** The picture at its working size with all retouching done. The pixels may be kept: copy them to change them. */
export function basePixels(request: GradeRequest): PixelPicture {
  const { item, startKey, pw, ph } = request;
  const kept = bases.get(startKey);
  if (kept) return { data: kept, width: pw, height: ph };
  const context = drawBase(baseOf(request), pw, ph);
  const picture = { data: context.getImageData(0, 0, pw, ph).data, width: pw, height: ph };
  releaseScratchCanvas(context.canvas);
  for (const stroke of item.retouch ?? []) retouch(picture, stroke);
  if (picture.data.length <= keptBases.bytes) bases.set(startKey, picture.data);
  return picture;
}

function retouch(picture: PixelPicture, { size, dx, dy, mode, hardness, within, ...stroke }: RetouchStroke) {
  const { data, width, height } = picture;
  const [across, down] = [width / 100, height / 100];
  const points = stroke.points.map(({ x, y }) => ({ x: x * across, y: y * down }));
  const radius = size * across;
  const heal = () => healStroke(picture, points, radius, dx * across, dy * down, mode, hardness);
  const touched = within && visiblePart({ canvas: picture }, around(points, radius));
  if (!touched) return heal();
  const { x, y, w, h } = touched;
  const before = data.slice(y * width * 4, (y + h) * width * 4);
  heal();
  const mask = pixelSelectionMask(within, w, h, { a: across, d: down, e: -x, f: -y });
  const selected = context2D(mask).getImageData(0, 0, w, h).data;
  for (let row = 0; row < h; row++)
    for (let column = 0; column < w; column++) {
      const left = 1 - selected[(row * w + column) * 4 + 3] / 255;
      if (!left) continue;
      const old = (row * width + x + column) * 4;
      const now = old + y * width * 4;
      for (let k = 0; k < 4; k++) data[now + k] += (before[old + k] - data[now + k]) * left;
    }
}

/** The same for one grade in bands: a picture that needs no retouching is never read as a whole. */
export function baseSource(request: GradeRequest): { source: PixelSource; release: () => void } {
  const { item, startKey, pw, ph } = request;
  if (item.retouch?.length || bases.get(startKey))
    return { source: sourceOf(basePixels(request)), release: () => undefined };
  const base = baseOf(request);
  const { w, h } = pictureSize(base);
  const isOwnSize = w === pw && h === ph && !("naturalWidth" in base);
  const frame = isOwnSize ? opaqueFrame(base) : null;
  if (frame) return { source: { width: pw, height: ph, frame }, release: () => frame.close() };
  // At its own size a picture needs no canvas as large as itself, unless it may change before all of it is read. A
  // drawing would be drawn anew for every strip.
  const whole = !isOwnSize || request.change > 0;
  const rows = Math.max(1, Math.floor(stripBytes / (4 * pw)));
  const context = whole ? drawBase(base, pw, ph) : context2D(takeScratchCanvas(pw, rows));
  const read = (top: number, into: Uint8ClampedArray) => {
    const bottom = top + into.length / (4 * pw);
    for (let row = top; row < bottom; row += rows) {
      if (!whole) {
        context.clearRect(0, 0, pw, rows);
        context.drawImage(base, 0, -row);
      }
      const strip = context.getImageData(0, whole ? row : 0, pw, Math.min(rows, bottom - row));
      into.set(strip.data, (row - top) * pw * 4);
    }
  };
  return { source: { width: pw, height: ph, read }, release: () => releaseScratchCanvas(context.canvas) };
}

/**
 * The picture for workers to read, which needs no memory here. Null when it may have transparent places: there a frame
 * holds colours multiplied by their alpha.
 */
function opaqueFrame(picture: Exclude<DecodedPicture, HTMLImageElement>): VideoFrame | null {
  try {
    const frame = new VideoFrame(picture, { timestamp: 0 });
    if (frame.format === "BGRX" || frame.format === "RGBX") return frame;
    frame.close();
  } catch {
    // Frames have a largest size, pictures have none.
  }
  return null;
}

/** Up to so many bytes the browser uses the same memory again. */
const stripBytes = 983_040;

function drawBase(base: DecodedPicture, width: number, height: number): CanvasRenderingContext2D {
  const context = context2D(takeScratchCanvas(width, height));
  context.imageSmoothingQuality = "high";
  context.drawImage(base, 0, 0, width, height);
  return context;
}
