import { createEmitter } from "../../base/emitter.ts";
import type { Layer, PixelPicture } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { createCanvas, pictureSize } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { shrunkPicture } from "../shrunk-picture.ts";
import { gradeInBands, gradeWorkersReady, releaseBand } from "./grade-pool.ts";
import { gradeRecipe } from "./grade-recipe.ts";
import {
  baseSource,
  type GradeRequest,
  gradeHere,
  gradeKey,
  gradeRequest,
  putPixels,
  requestRecipe,
} from "./grade-request.ts";
import { previewGrade } from "./preview-grade.ts";

export type { GradeRequest } from "./grade-request.ts";

/** What a drawing says about how its pictures may be graded. */
export interface GradeState {
  readonly images: ImageCache;
  /** Set by drawings for the screen: grades are made in the background, an older or reduced one stands in */
  readonly asyncGrade?: boolean;
  readonly collect?: Map<string, GradeRequest>;
  readonly pregraded?: ReadonlyMap<string, HTMLCanvasElement>;
  /** Hears that something older or smaller stands in for what is being graded */
  readonly progress?: { unfinished: boolean };
}

/** Pixels of the reduced grade that follows a slider */
const previewPixels = 1_200_000;
const plainPixels = { whole: 4_000_000, most: 16_000_000 };
/** A grade that keeps failing in the background is left at its preview. */
const mostTries = 3;

const fullQuality = createEmitter();
const gradeReady = createEmitter();
let interactive = false;
let readyTimer: ReturnType<typeof setTimeout> | undefined;

/** Full grades under way, by layer and size: a newer one takes the place of the older. */
const background = new Map<string, { key: string; abort: AbortController }>();
const failures = new Map<string, number>();

/** On while a slider is dragged: only reduced grades are made, and they are kept out of the cache. */
export function setInteractivePreview(on: boolean): void {
  if (on === interactive) return;
  interactive = on;
  if (on) for (const { abort } of background.values()) abort.abort();
  else fullQuality.emit();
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
  if (!needsGrade(item)) return ungradedPicture(base, sourceKey, targetWidth, targetHeight, state);
  const { w, h } = pictureSize(base);
  const size = sizeFor(base, targetWidth, targetHeight);
  const request = gradeRequest(item, base, sourceKey, size, boardPx);
  const key = gradeKey(request);
  const found = state.pregraded?.get(key) ?? state.images.peek(key);
  if (found) return found;
  if (state.collect) {
    state.collect.set(key, request);
    return base;
  }
  if (!state.asyncGrade || !(interactive || gradeWorkersReady()))
    return state.images.memo(key, () => gradeHere(request));

  const large = request.pw * request.ph > previewPixels;
  if (large && !interactive) gradeInBackground(key, request, state.images);
  // The reduced size hangs on the picture alone: at every zoom the same grade stands in.
  const reduced = Math.sqrt(previewPixels / (w * h));
  const shown = large ? gradeRequest(item, base, sourceKey, reduced, boardPx) : request;
  const preview = previewGrade(`${item.id}|${sourceKey}`, shown, state.images, () => gradeReady.emit());
  if (preview.current && !large && !interactive) state.images.put(key, preview.share());
  else if (state.progress) state.progress.unfinished = true;
  return preview.canvas;
}

export function needsGrade(item: Layer): boolean {
  const { adjustments, filters } = gradeRecipe(item, 1);
  return Boolean(adjustments || filters || item.retouch?.length);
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
  const { source, release } = baseSource(request);
  try {
    const take = (band: PixelPicture, top: number) => {
      putPixels(canvas, band, top);
      releaseBand(band);
    };
    await gradeInBands(source, requestRecipe(request), take, { signal });
  } finally {
    release();
  }
  return canvas;
}

/** The part of its own size that will do, in steps of the square root of two: small changes of the zoom need no other. */
function sizeFor(base: DecodedPicture, width: number, height: number): number {
  const { w, h } = pictureSize(base);
  const need = Math.max(width / w, height / h);
  return Math.min(1, 2 ** (Math.ceil(2 * Math.log2(Math.max(1 / 64, need))) / 2));
}

/** Pictures too large to be drawn at once are drawn from a smaller copy. */
export function ungradedPicture(
  base: DecodedPicture,
  sourceKey: string | number,
  targetWidth: number,
  targetHeight: number,
  { images, collect, pregraded }: GradeState,
): DecodedPicture {
  const { w, h } = pictureSize(base);
  if (collect || pregraded || w * h <= plainPixels.whole) return base;
  const factor = Math.min(sizeFor(base, targetWidth, targetHeight), Math.sqrt(plainPixels.most / (w * h)));
  if (factor >= 1) return base;
  const [width, height] = [Math.max(1, Math.round(w * factor)), Math.max(1, Math.round(h * factor))];
  return images.memo(`shrunk|${sourceKey}|${width}x${height}`, () => shrunkPicture(base, { width, height }));
}

function gradeInBackground(key: string, request: GradeRequest, images: ImageCache): void {
  const slot = `${request.item.id}|${request.pw}x${request.ph}`;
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
      // Grades that end close together are drawn together.
      clearTimeout(readyTimer);
      readyTimer = setTimeout(() => gradeReady.emit(), 16);
    });
}
