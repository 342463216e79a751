import { createEmitter } from "../../base/emitter.ts";
import type { Layer, PixelPicture } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { context2D, createCanvas, pictureSize, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { gradeInBands, gradeWorkersReady } from "./grade-pool.ts";
import { applyRecipe, followsScale, gradeRecipe } from "./grade-recipe.ts";
import { healStroke } from "./heal-stroke.ts";
import { recordKey } from "./record-key.ts";

/** A picture that still needs its grade, noted by the first pass of a render. */
export interface GradeRequest {
  readonly item: Layer;
  readonly base: DecodedPicture;
  readonly startKey: string;
  /** Working size in pixels */
  readonly pw: number;
  readonly ph: number;
  /** Drawn width in artboard pixels */
  readonly boardPx: number;
}

/** What a drawing says about how its pictures may be graded. */
export interface GradeState {
  readonly images: ImageCache;
  /** Set by drawings for the screen: big grades run in the background, a reduced one stands in */
  readonly asyncGrade?: boolean;
  readonly collect?: Map<string, GradeRequest>;
  readonly pregraded?: ReadonlyMap<string, HTMLCanvasElement>;
}

/** Pixels of the reduced grade that follows a slider. */
const previewPixels = 1_200_000;
const plainPixels = { whole: 4_000_000, most: 16_000_000 };
const keptPreviews = 8;
const keptBases = { count: 3, bytes: 48_000_000 };
/** A grade that keeps failing in the background is left at its preview. */
const mostTries = 3;

const fullQuality = createEmitter();
const gradeReady = createEmitter();
let interactive = false;
let readyTimer: ReturnType<typeof setTimeout> | undefined;

const previews = new Map<string, { key: string; canvas: HTMLCanvasElement }>();
const retouchedBases = new Map<string, Uint8ClampedArray>();
/** Background grades under way, by layer and source: a newer grade takes the place of the older one. */
const background = new Map<string, { key: string; abort: AbortController }>();
const failures = new Map<string, number>();

/** On while a slider is dragged: only the reduced grade is made, and kept out of the cache. */
export function setInteractivePreview(on: boolean): void {
  if (on === interactive) return;
  interactive = on;
  if (!on) fullQuality.emit();
}

export const isInteractivePreview = (): boolean => interactive;
/** Calls back when a drag has ended and pictures want to be drawn in full again. */
export const subscribeFullQuality = (callback: () => void): (() => void) => fullQuality.on(callback);
/** Calls back when grades made in the background can be drawn. */
export const subscribeGradeReady = (callback: () => void): (() => void) => gradeReady.on(callback);

/**
 * What to draw for an image layer's picture: the picture itself, a smaller copy of a very large one, or its
 * graded pixels at about the size wanted. `boardPx`: drawn width in artboard pixels.
 */
export function gradedPicture(
  item: Layer,
  base: DecodedPicture,
  sourceKey: string | number,
  targetWidth: number,
  targetHeight: number,
  state: GradeState,
  boardPx: number,
): DecodedPicture {
  const { w, h } = pictureSize(base);
  const need = Math.max(targetWidth / w, targetHeight / h);
  // Steps of the square root of two, so that small changes of the zoom find the same grade again.
  const size = Math.min(1, 2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 64, need))) / 2));
  if (!needsGrade(item)) return ungraded(base, sourceKey, size, state);

  const request = requestAt(item, base, sourceKey, size, boardPx);
  const key = gradeKey(request);
  const found = state.pregraded?.get(key) ?? state.images.peek(key);
  if (found) return found;
  if (state.collect) {
    state.collect.set(key, request);
    return base;
  }
  const pixels = request.pw * request.ph;
  if (!state.asyncGrade || pixels <= previewPixels || !(interactive || gradeWorkersReady()))
    return state.images.memo(key, () => gradeHere(request));

  const slot = `${item.id}|${sourceKey}`;
  if (!interactive) gradeInBackground(slot, key, request, state.images);
  const reduced = requestAt(item, base, sourceKey, size * Math.sqrt(previewPixels / pixels), boardPx);
  return previewOf(slot, reduced);
}

export function needsGrade({ adjustments, filters, retouch }: Layer): boolean {
  const recipe = gradeRecipe({ ...(adjustments && { adjustments }), ...(filters && { filters }) }, 1);
  return Boolean(recipe.adjustments || recipe.filters || retouch?.length);
}

/** Grades all that a first pass collected; what fails is left out and graded by the second pass itself. */
export async function runGradeJobs(
  requests: ReadonlyMap<string, GradeRequest>,
): Promise<Map<string, HTMLCanvasElement>> {
  const results = new Map<string, HTMLCanvasElement>();
  await Promise.all(
    [...requests].map(async ([key, request]) => {
      try {
        results.set(key, await runGradeJob(request));
      } catch {}
    }),
  );
  return results;
}

export async function runGradeJob(request: GradeRequest, signal?: AbortSignal): Promise<HTMLCanvasElement> {
  const canvas = createCanvas(request.pw, request.ph);
  const context = context2D(canvas);
  await gradeInBands(
    retouchedPixels(request),
    recipeOf(request),
    (band, top) => context.putImageData(imageData(band), 0, top),
    signal,
  );
  return canvas;
}

function requestAt(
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
  return { item, base, startKey, pw, ph, boardPx };
}

const recipeOf = ({ item, pw, boardPx }: GradeRequest) => gradeRecipe(item, pw / Math.max(1, boardPx));

function gradeKey(request: GradeRequest): string {
  const recipe = recipeOf(request);
  const scale = followsScale(recipe) ? recipe.scale.toPrecision(3) : "";
  return `grade|${request.startKey}|${recordKey(recipe.adjustments)}|${recordKey(recipe.filters)}|${scale}`;
}

/** Pictures too large to be drawn at once are drawn from a smaller copy. */
function ungraded(
  base: DecodedPicture,
  sourceKey: string | number,
  size: number,
  { images, collect, pregraded }: GradeState,
): DecodedPicture {
  const { w, h } = pictureSize(base);
  if (collect || pregraded || w * h <= plainPixels.whole) return base;
  const factor = Math.min(size, Math.sqrt(plainPixels.most / (w * h)));
  if (factor >= 1) return base;
  const [width, height] = [Math.max(1, Math.round(w * factor)), Math.max(1, Math.round(h * factor))];
  return images.memo(`shrunk|${sourceKey}|${width}x${height}`, () => {
    const canvas = createCanvas(width, height);
    drawWhole(context2D(canvas), base);
    return canvas;
  });
}

function gradeHere(request: GradeRequest, canvas = createCanvas(request.pw, request.ph)): HTMLCanvasElement {
  const pixels = retouchedPixels(request);
  applyRecipe(pixels, recipeOf(request));
  context2D(canvas).putImageData(imageData(pixels), 0, 0);
  return canvas;
}

/** The layer's reduced grade: made anew only when the layer or its picture changed since. */
function previewOf(slot: string, request: GradeRequest): HTMLCanvasElement {
  const key = gradeKey(request);
  const kept = previews.get(slot);
  if (kept?.key === key) return kept.canvas;
  const reusable = kept?.canvas.width === request.pw && kept.canvas.height === request.ph;
  const canvas = gradeHere(request, reusable ? kept.canvas : undefined);
  previews.set(slot, { key, canvas });
  dropOldest(previews, keptPreviews);
  return canvas;
}

function gradeInBackground(slot: string, key: string, request: GradeRequest, images: ImageCache): void {
  const before = background.get(slot);
  if (before?.key === key || (failures.get(key) ?? 0) >= mostTries) return;
  before?.abort.abort();
  const entry = { key, abort: new AbortController() };
  background.set(slot, entry);
  runGradeJob(request, entry.abort.signal)
    .then(
      (canvas) => images.put(key, canvas),
      () => {
        if (!entry.abort.signal.aborted) failures.set(key, (failures.get(key) ?? 0) + 1);
      },
    )
    .finally(() => {
      if (background.get(slot) === entry) background.delete(slot);
      clearTimeout(readyTimer);
      readyTimer = setTimeout(() => gradeReady.emit(), 16);
    });
}

/** The picture's pixels at its working size with all retouching done: the caller may change them. */
function retouchedPixels({ item, base, startKey, pw, ph }: GradeRequest): PixelPicture {
  const kept = retouchedBases.get(startKey);
  if (kept) {
    retouchedBases.delete(startKey);
    retouchedBases.set(startKey, kept);
    return { data: kept.slice(), width: pw, height: ph };
  }
  const scratch = takeScratchCanvas(pw, ph);
  const context = context2D(scratch);
  drawWhole(context, base);
  const picture = { data: context.getImageData(0, 0, pw, ph).data, width: pw, height: ph };
  releaseScratchCanvas(scratch);
  for (const { points, size, dx, dy, mode, hardness } of item.retouch ?? [])
    healStroke(
      picture,
      points.map(({ x, y }) => ({ x: (x / 100) * pw, y: (y / 100) * ph })),
      (size / 100) * pw,
      (dx / 100) * pw,
      (dy / 100) * ph,
      mode,
      hardness,
    );
  if (picture.data.length * keptBases.count <= keptBases.bytes) {
    retouchedBases.set(startKey, picture.data.slice());
    dropOldest(retouchedBases, keptBases.count);
  }
  return picture;
}

function drawWhole(context: CanvasRenderingContext2D, picture: DecodedPicture): void {
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, context.canvas.width, context.canvas.height);
}

const imageData = ({ data, width, height }: PixelPicture): ImageData =>
  new ImageData(data as Uint8ClampedArray<ArrayBuffer>, width, height);

function dropOldest(entries: Map<string, unknown>, most: number): void {
  for (const key of entries.keys()) {
    if (entries.size <= most) return;
    entries.delete(key);
  }
}
