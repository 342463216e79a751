import type { Point, Rect } from "../../design/records/index.ts";
import { contextScale } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { type Drawing, drawnWhole } from "./drawing.ts";

/** Something that is put together beside the canvas, on its whole pixels. */
export interface Subject {
  /** One picture is kept for each name */
  readonly name: string;
  /** What it looks like, apart from its place, order and opacity; null when that would take too long to say */
  content(): string | null;
  /** The point of the artboard that it moves with */
  readonly corner: Point;
  readonly bounds: Rect;
  /** How far, in artboard pixels, things outside the visible part still change it */
  readonly reach: number;
  /** May not be cut to its visible part */
  readonly undivided?: boolean;
  /** Kept only once it has stayed the same between two drawings: its contents may be changing all the time */
  readonly patient?: boolean;
  /** Draws that region of the context's canvas, in device pixels; the canvas may be larger. */
  draw(region: Rect): HTMLCanvasElement;
}

export interface FinishedPicture {
  readonly canvas: HTMLCanvasElement;
  /** Where its corner comes to lie on the context's canvas */
  readonly x: number;
  readonly y: number;
  /** Belongs to the cache and is not to be given back */
  readonly kept: boolean;
}

interface Made {
  readonly content: string;
  /** Where the corner was within its device pixel */
  readonly phase: string;
  readonly dx: number;
  readonly dy: number;
}

const made = new WeakMap<HTMLCanvasElement, Made>();
const lastContents = new WeakMap<ImageCache, Map<string, string>>();
const largestSide = 8192;

/**
 * The subject as a finished picture. The screen keeps it by what it looks like, so that whatever only moves is
 * drawn from it; files are drawn once and keep nothing.
 */
export function finishedPicture(
  context: CanvasRenderingContext2D,
  subject: Subject,
  drawing: Drawing,
): FinishedPicture | null {
  const whole = deviceBounds(context, subject.bounds);
  const seen = visiblePart(context, whole, subject.reach * contextScale(context));
  if (!seen) return null;
  const { width, height } = context.canvas;
  const tooLarge = whole.w * whole.h > Math.max(4_000_000, 2 * width * height);
  const fits = Math.max(whole.w, whole.h) <= largestSide && (subject.undivided || !tooLarge);
  const content = drawing.asyncGrade && fits ? subject.content() : null;
  if (content === null) {
    return { ...drawRegion(subject, fits && !subject.patient ? whole : seen), kept: false };
  }

  const { a, b, c, d, e, f } = context.getTransform();
  const left = a * subject.corner.x + c * subject.corner.y + e;
  const top = b * subject.corner.x + d * subject.corner.y + f;
  const corner = { x: Math.floor(left + 1e-6), y: Math.floor(top + 1e-6) };
  const phase = `${(left - corner.x).toFixed(2)},${(top - corner.y).toFixed(2)}`;
  const scale = [a, b, c, d].map((value) => value.toFixed(5)).join();
  const name = `${subject.name}|${scale}`;
  const known = drawing.images.peek(name) as HTMLCanvasElement | null;
  const about = known && made.get(known);
  if (about?.content === content && (about.phase === phase || drawing.moving)) {
    return { canvas: known!, x: corner.x + about.dx, y: corner.y + about.dy, kept: true };
  }
  if (subject.patient && !isSettled(drawing.images, name, content)) {
    return { ...drawRegion(subject, seen), kept: false };
  }
  let picture = { canvas: null as unknown as HTMLCanvasElement, x: 0, y: 0 };
  const kept = drawnWhole(drawing, () => {
    picture = drawRegion(subject, whole);
  });
  if (kept) {
    made.set(picture.canvas, { content, phase, dx: whole.x - corner.x, dy: whole.y - corner.y });
    drawing.images.replace(name, picture.canvas);
  }
  return { ...picture, kept };
}

const drawRegion = (subject: Subject, region: Rect) => ({
  canvas: subject.draw(region),
  x: region.x,
  y: region.y,
});

/** Whether it looked the same the last time. */
function isSettled(images: ImageCache, name: string, content: string): boolean {
  let contents = lastContents.get(images);
  if (!contents) lastContents.set(images, (contents = new Map()));
  const settled = contents.get(name) === content;
  contents.set(name, content);
  return settled;
}
