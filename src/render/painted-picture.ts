import { unionBounds } from "../design/geometry.ts";
import type { Rect } from "../design/records/index.ts";
import { context2D, createCanvas } from "./canvas.ts";

/** A half of the canvas before it, a quarter of the one before that, and so on. */
interface Half {
  readonly canvas: HTMLCanvasElement;
  /** What has changed since, in pixels of the canvas itself */
  stale: Rect | null;
}

/** A canvas, or what does the same for a picture that has none of its size */
export interface Painted {
  readonly width: number;
  readonly height: number;
}

interface Followed {
  readonly halves: Half[];
  changes: { readonly serial: number; readonly region: Rect }[];
}

/** After so many the oldest are taken together. */
const mostChanges = 1000;
const followed = new WeakMap<object, Followed>();
let lastSerial = 1;

/**
 * Follows a canvas that is painted on, so that every drawing of it renews only what has changed, and needn't shrink the
 * whole of it for each dab. From then on all changes have to be told by `markChanged`.
 */
export function followChanges(canvas: Painted): void {
  if (!followed.has(canvas)) followed.set(canvas, { halves: [], changes: [] });
}

/** The region in pixels of the canvas; an empty one changes nothing. */
export function markChanged(canvas: Painted, region: Rect): void {
  for (const half of followed.get(canvas)?.halves ?? []) if (region.w) half.stale = union(half.stale, region);
  markCovered(canvas, region);
}

/** Only what lies over the canvas has changed there, and its own pixels are as they were. */
export function markCovered(canvas: Painted, region: Rect): void {
  const entry = followed.get(canvas);
  if (!entry || !region.w) return;
  entry.changes.push({ serial: ++lastSerial, region });
  if (entry.changes.length <= mostChanges) return;
  const old = entry.changes.splice(0, mostChanges / 2);
  const { serial } = old.at(-1)!;
  entry.changes.unshift({ serial, region: unionBounds(old.map((change) => change.region))! });
}

/** Grows with every change of a followed canvas; 0 for any other picture. */
export function lastChange(picture: object | null | undefined): number {
  const entry = picture && followed.get(picture);
  return entry ? (entry.changes.at(-1)?.serial ?? 1) : 0;
}

/** What has changed after that one, in fractions of the canvas. */
export function changedSince(canvas: Painted, serial: number): Rect | null {
  const changes = followed.get(canvas)?.changes ?? [];
  const first = changes.findLastIndex((change) => change.serial <= serial) + 1;
  const region = unionBounds(changes.slice(first).map((change) => change.region));
  if (!region) return null;
  const { width, height } = canvas;
  return { x: region.x / width, y: region.y / height, w: region.w / width, h: region.h / height };
}

/** Draws such a canvas from the copy nearest in size; false for any other picture. */
export function drawReduced(
  context: CanvasRenderingContext2D,
  picture: unknown,
  { x, y, w, h }: Rect,
): boolean {
  const canvas = picture as HTMLCanvasElement;
  const halves = followed.get(canvas)?.halves;
  if (!halves) return false;
  const { a, b, c, d } = context.getTransform();
  const scale = Math.max((Math.hypot(a, b) * w) / canvas.width, (Math.hypot(c, d) * h) / canvas.height);
  const wanted = Math.max(0, Math.round(-Math.log2(scale)));
  const steps = Math.min(wanted, halvesOf(canvas));
  const shown = steps ? halfAt(canvas, halves, steps) : canvas;
  const grown = 2 ** steps;
  const quality = context.imageSmoothingQuality;
  // The better ones would shrink the whole canvas once more, which only small ones can afford.
  context.imageSmoothingQuality = steps < wanted ? "medium" : "low";
  const across = (shown.width * grown * w) / canvas.width;
  const down = (shown.height * grown * h) / canvas.height;
  context.drawImage(shown, x, y, across, down);
  context.imageSmoothingQuality = quality;
  return true;
}

/** Pixels on the long side of the smallest copies: still smaller ones take longer to get than to do without. */
const smallestHalf = 128;

const halvesOf = ({ width, height }: Painted): number =>
  Math.max(0, Math.floor(Math.log2(Math.max(width, height) / smallestHalf)));

function halfAt(canvas: HTMLCanvasElement, halves: Half[], steps: number): HTMLCanvasElement {
  let from = canvas;
  for (let step = 1; step <= steps; step++) {
    const half = (halves[step - 1] ??= {
      canvas: createCanvas(from.width / 2, from.height / 2),
      stale: { x: 0, y: 0, w: canvas.width, h: canvas.height },
    });
    if (half.stale) halve(from, half.canvas, half.stale, 2 ** step);
    half.stale = null;
    from = half.canvas;
  }
  return from;
}

/** Two by two pixels make one: on whole pixels plain smoothing is their mean. */
function halve(from: HTMLCanvasElement, to: HTMLCanvasElement, { x, y, w, h }: Rect, size: number): void {
  const left = Math.floor(x / size);
  const top = Math.floor(y / size);
  const across = Math.min(to.width, Math.ceil((x + w) / size)) - left;
  const down = Math.min(to.height, Math.ceil((y + h) / size)) - top;
  if (across <= 0 || down <= 0) return;
  const context = context2D(to);
  context.imageSmoothingQuality = "low";
  context.clearRect(left, top, across, down);
  context.drawImage(from, 2 * left, 2 * top, 2 * across, 2 * down, left, top, across, down);
}

const union = (a: Rect | null, b: Rect): Rect => (a ? unionBounds([a, b])! : b);
