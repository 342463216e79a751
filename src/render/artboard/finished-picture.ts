import type { Point, Rect } from "../../design/records/index.ts";
import { context2D, contextScale, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import type { ImageCache } from "../image-cache.ts";
import { deviceBounds, visiblePart } from "../sheet.ts";
import { type Drawing, drawnWhole, slowPixels } from "./drawing.ts";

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
  /** Whether it has effects that the screen may not be able to wait for */
  readonly hasEffects: boolean;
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
  /** From the corner itself to that of the picture, in artboard pixels */
  readonly left: number;
  readonly top: number;
  /** Device pixels per artboard pixel */
  readonly across: number;
  readonly down: number;
}

const made = new WeakMap<HTMLCanvasElement, Made>();
/** The names under which a subject's pictures were kept, each for another zoom */
const zooms = new WeakMap<ImageCache, Map<string, Set<string>>>();
const lastContents = new WeakMap<ImageCache, Map<string, string>>();
/** Device pixels; what is larger is cut to its visible part. */
export const largestSide = 8192;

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
  // What is cut to the canvas looks another wherever it moves.
  const mayKeep = fits || !drawing.moving;
  const all = drawing.asyncGrade && (mayKeep || drawing.late) ? subject.content() : null;
  const draw = (region: Rect) => drawnInTime(context, subject, all, region, drawing);
  const drawForNow = (region: Rect) => ({ ...withoutHelp(drawing, () => draw(region)), kept: false });
  if (all === null || !mayKeep) return drawForNow(fits && !subject.patient ? whole : seen);

  const place = placeOf(context, subject);
  const { corner, phase } = place;
  const region = fits ? whole : seen;
  const [dx, dy] = [region.x - corner.x, region.y - corner.y];
  const content = fits ? all : [all, dx, dy, region.w, region.h].join("|");
  const name = `${subject.name}|${place.scale}`;
  const known = drawing.images.peek(name) as HTMLCanvasElement | null;
  const about = known && made.get(known);
  if (about?.content === content && (about.phase === phase || drawing.moving)) {
    return { canvas: known!, x: corner.x + about.dx, y: corner.y + about.dy, kept: true };
  }
  if (subject.patient && !isSettled(drawing.images, name, content)) return drawForNow(seen);
  const keep = (canvas: HTMLCanvasElement) => {
    const { across, down } = place;
    const [left, top] = [(region.x - place.x) / across, (region.y - place.y) / down];
    made.set(canvas, { content, phase, dx, dy, left, top, across, down });
    drawing.images.replace(name, canvas);
    if (fits) zoomsOf(drawing.images, subject.name).add(name);
  };
  const { progress } = drawing;
  const work = `${name}|${phase}|${content}`;
  if (progress.help?.has(work)) {
    progress.unfinished = true;
    return null;
  }
  let picture = { canvas: null as unknown as HTMLCanvasElement, x: 0, y: 0 };
  const kept = drawnWhole(drawing, () => {
    picture = draw(region);
  });
  if (kept) keep(picture.canvas);
  else if (progress.coming !== undefined)
    progress.help?.follow(work, region.w * region.h, progress.coming.then(keep));
  progress.coming = undefined;
  return { ...picture, kept };
}

/** Draws all of it at once where no picture could be kept of what workers give. */
function withoutHelp<Result>({ progress }: Drawing, draw: () => Result): Result {
  const { help } = progress;
  progress.help = null;
  const result = draw();
  progress.help = help;
  return result;
}

/** Where the subject's corner comes to lie on the canvas, and how large it is drawn there */
function placeOf(context: CanvasRenderingContext2D, { corner: { x, y } }: Subject) {
  const { a, b, c, d, e, f } = context.getTransform();
  const [left, top] = [a * x + c * y + e, b * x + d * y + f];
  const corner = { x: Math.floor(left + 1e-6), y: Math.floor(top + 1e-6) };
  return {
    ...{ x: left, y: top, across: a, down: d, corner },
    phase: `${(left - corner.x).toFixed(2)},${(top - corner.y).toFixed(2)}`,
    scale: [a, b, c, d].map((value) => value.toFixed(5)).join(),
  };
}

/** Where its effects would come too late, the picture that was kept for another zoom stands in. */
function drawnInTime(
  context: CanvasRenderingContext2D,
  subject: Subject,
  content: string | null,
  region: Rect,
  drawing: Drawing,
) {
  const { progress } = drawing;
  const other =
    drawing.late && subject.hasEffects && content !== null ? keptElsewhere(subject, content, drawing) : null;
  if (other && (progress.isSpent || region.w * region.h > slowPixels)) {
    progress.unfinished = progress.late = true;
    return stretched(context, subject, other);
  }
  const lacked = progress.lacking;
  progress.lacking = false;
  const drawn = { canvas: subject.draw(region), x: region.x, y: region.y };
  const isLacking = progress.lacking;
  progress.lacking = lacked || (isLacking && !other);
  if (!isLacking || !other) return drawn;
  releaseScratchCanvas(drawn.canvas);
  return stretched(context, subject, other);
}

/** As much of it as can be seen */
function stretched(context: CanvasRenderingContext2D, subject: Subject, { canvas, about }: Kept) {
  const region = visiblePart(context, deviceBounds(context, subject.bounds))!;
  const { x, y, across, down } = placeOf(context, subject);
  const [left, top] = [x + about.left * across - region.x, y + about.top * down - region.y];
  const sheet = takeScratchCanvas(region.w, region.h);
  const on = context2D(sheet);
  // Half a pixel away it is sharper than between two pixels.
  if (across === about.across) on.drawImage(canvas, Math.round(left), Math.round(top));
  else
    on.drawImage(
      canvas,
      left,
      top,
      (canvas.width * across) / about.across,
      (canvas.height * down) / about.down,
    );
  return { canvas: sheet, x: region.x, y: region.y };
}

interface Kept {
  readonly canvas: HTMLCanvasElement;
  readonly about: Made;
}

/** The finest picture of the same content at another zoom */
function keptElsewhere({ name }: Subject, content: string, { images }: Drawing): Kept | null {
  const names = zoomsOf(images, name);
  let finest: Kept | null = null;
  for (const each of names) {
    const canvas = images.peek(each) as HTMLCanvasElement | null;
    const about = canvas && made.get(canvas);
    if (!about) names.delete(each);
    else if (about.content === content && about.across > (finest?.about.across ?? 0))
      finest = { canvas, about };
  }
  return finest;
}

function zoomsOf(images: ImageCache, name: string): Set<string> {
  let all = zooms.get(images);
  if (!all) zooms.set(images, (all = new Map()));
  let names = all.get(name);
  if (!names) all.set(name, (names = new Set()));
  return names;
}

/** Whether it looked the same the last time. */
function isSettled(images: ImageCache, name: string, content: string): boolean {
  let contents = lastContents.get(images);
  if (!contents) lastContents.set(images, (contents = new Map()));
  const settled = contents.get(name) === content;
  contents.set(name, content);
  return settled;
}
