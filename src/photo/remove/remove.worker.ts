import { answerRequests } from "../../base/worker-pool.ts";
import { commonBounds, grownRect, pointsBounds } from "../../design/geometry.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import type { Patch } from "../../render/paint/patch.ts";
import type { PictureForWorker } from "../../store/picture-for-worker.ts";
import { fillHole, pixelKinds } from "./fill-hole.ts";

/** A line painted over a picture, in its pixels */
export interface PaintedLine {
  readonly points: readonly Point[];
  readonly width: number;
}

export interface RemoveTask extends PaintedLine {
  readonly picture: PictureForWorker;
  /** What of it is looked at; the line lies in that. */
  readonly part: Rect;
}

export interface Removed {
  readonly patches: readonly Patch[];
  /** False when there was nothing to copy and colours flowed in from the edges */
  readonly copied: boolean;
}

/** Pixels that are worked on at a time; more are worked on at a smaller size. */
const mostPixels = 1_400_000;
const smallestSide = 16;
/** A painted pixel has more than this alpha; what has less than the second is no picture to copy from. */
const painted = 40;
const seen = 32;
/** Pixels beside the line that take on some of the filling */
const ringShare = 0.45;

/** A long thin line is worked along in squares of this side, each with so much of the picture around it. */
const square = { side: 448, around: 360, rim: 16 };
/** With more of a square under the line, there is too little picture around it. */
const thin = 0.5;

answerRequests<RemoveTask, Removed>(
  ({ picture, part: looked, ...line }) => {
    const context = contextOf(looked.w, looked.h);
    context.drawImage(picture, -looked.x, -looked.y);
    picture.close();
    const { width: w, height: h } = context.canvas;
    const bounds = commonBounds(grownRect(lineBounds(line), 2), { x: 0, y: 0, w, h });
    if (!bounds) return { patches: [], copied: false };
    const area = commonBounds(grownRect(bounds, reach(bounds)), { x: 0, y: 0, w, h })!;
    const squares = area.w * area.h > mostPixels ? alongLine(line, bounds) : null;
    const done: Rect[] = [];
    const patches: Patch[] = [];
    let copied = false;
    for (const core of squares ?? [bounds]) {
      const part = squares ? commonBounds(grownRect(core, square.around), { x: 0, y: 0, w, h })! : area;
      copied = rebuild(context, line, part, core, done, patches) || copied;
      done.push(core);
    }
    return { patches, copied };
  },
  ({ patches }) => patches.map(({ data }) => data.buffer),
);

/** How much of the picture around a painted part is looked at */
const reach = ({ w, h }: Rect): number => Math.max(48, Math.round(1.6 * Math.max(w, h)));

const lineBounds = ({ points, width }: PaintedLine): Rect => {
  const { x, y, w, h } = grownRect(pointsBounds(points), width / 2);
  const [left, top] = [Math.floor(x), Math.floor(y)];
  return { x: left, y: top, w: Math.ceil(x + w) - left, h: Math.ceil(y + h) - top };
};

/** The squares that the line touches, or null when it is too thick for them. */
function alongLine(line: PaintedLine, bounds: Rect): Rect[] | null {
  const found: Rect[] = [];
  for (let y = bounds.y; y < bounds.y + bounds.h; y += square.side)
    for (let x = bounds.x; x < bounds.x + bounds.w; x += square.side) {
      const core = commonBounds({ x, y, w: square.side, h: square.side }, bounds)!;
      const some = lineMask(line, grownRect(core, 1)).reduce((sum, on) => sum + on, 0);
      if (some > thin * square.side ** 2) return null;
      if (some) found.push(core);
    }
  return found;
}

/** 1 for each pixel of the area under the line */
function lineMask({ points, width }: PaintedLine, { x, y, w, h }: Rect): Uint8Array {
  const context = contextOf(w, h);
  context.lineWidth = width;
  context.lineCap = context.lineJoin = "round";
  context.beginPath();
  for (const point of points) context.lineTo(point.x - x, point.y - y);
  // A single point draws nothing.
  if (points.length === 1) context.lineTo(points[0].x - x + 0.1, points[0].y - y);
  context.stroke();
  const { data } = context.getImageData(0, 0, w, h);
  const mask = new Uint8Array(w * h);
  for (let i = 0; i < mask.length; i++) mask[i] = data[4 * i + 3] > painted ? 1 : 0;
  return mask;
}

/** Fills what of the line lies in `core` from the picture in `area`; false when there was nothing to copy. */
function rebuild(
  context: OffscreenCanvasRenderingContext2D,
  line: PaintedLine,
  area: Rect,
  core: Rect,
  done: readonly Rect[],
  patches: Patch[],
): boolean {
  const scale = Math.min(1, Math.sqrt(mostPixels / (area.w * area.h)));
  const w = scale < 1 ? Math.max(smallestSide, Math.round(area.w * scale)) : area.w;
  const h = scale < 1 ? Math.max(smallestSide, Math.round(area.h * scale)) : area.h;
  const work = contextOf(w, h);
  work.imageSmoothingQuality = "high";
  work.drawImage(context.canvas, area.x, area.y, area.w, area.h, 0, 0, w, h);
  const pixels = work.getImageData(0, 0, w, h);

  const whole = commonBounds(grownRect(lineBounds(line), 2), area)!;
  const mask = lineMask(line, whole);
  const kinds = new Uint8Array(w * h);
  const columns = footprints(area.w, w, scale);
  const rows = footprints(area.h, h, scale);
  const near = grownRect(core, square.rim);
  for (let y = 0, i = 0; y < whole.h; y++)
    for (let x = 0; x < whole.w; x++, i++) {
      if (!mask[i]) continue;
      const at = { x: whole.x + x, y: whole.y + y };
      if (done.some((rect) => holds(rect, at))) continue;
      // What of the line is filled later is no picture to copy from.
      const kind = holds(near, at) ? pixelKinds.hole : pixelKinds.closed;
      const column = columns[at.x - area.x];
      const row = rows[at.y - area.y];
      for (let down = row.from; down <= row.to; down++)
        for (let across = column.from; across <= column.to; across++)
          if (kinds[down * w + across] !== pixelKinds.hole) kinds[down * w + across] = kind;
    }
  for (let i = 0; i < kinds.length; i++) if (pixels.data[4 * i + 3] < seen) kinds[i] = pixelKinds.closed;
  const copied = fillHole(pixels, kinds);
  work.putImageData(pixels, 0, 0);

  const filled = contextOf(core.w, core.h);
  filled.imageSmoothingQuality = "high";
  filled.drawImage(work.canvas, area.x - core.x, area.y - core.y, area.w, area.h);
  const fresh = filled.getImageData(0, 0, core.w, core.h).data;
  const old = context.getImageData(core.x, core.y, core.w, core.h);
  const on = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < whole.w && y < whole.h && mask[y * whole.w + x] === 1;
  const changed = { left: core.w, top: core.h, right: 0, bottom: 0 };
  for (let y = 0, i = 0; y < core.h; y++)
    for (let x = 0; x < core.w; x++, i += 4) {
      const column = core.x - whole.x + x;
      const row = core.y - whole.y + y;
      const beside = on(column - 1, row) || on(column + 1, row) || on(column, row - 1) || on(column, row + 1);
      const share = on(column, row) ? 1 : beside ? ringShare : 0;
      if (!share || !old.data[i + 3]) continue;
      for (let at = i; at < i + 3; at++) old.data[at] += (fresh[at] - old.data[at]) * share;
      changed.left = Math.min(changed.left, x);
      changed.right = Math.max(changed.right, x + 1);
      changed.top = Math.min(changed.top, y);
      changed.bottom = y + 1;
    }
  if (!changed.right) return copied;
  context.putImageData(old, core.x, core.y);
  // Of a thin line's square hardly anything changes, and the page has work with every pixel.
  const { left, top, right, bottom } = changed;
  const place = { x: core.x + left, y: core.y + top, w: right - left, h: bottom - top };
  patches.push({ ...place, data: context.getImageData(place.x, place.y, place.w, place.h).data });
  return copied;
}

/** For each pixel, the ones of the smaller copy that show it or one beside it */
function footprints(length: number, small: number, scale: number): { from: number; to: number }[] {
  const found = Array.from({ length }, () => ({ from: small, to: -1 }));
  for (let place = 0; place < small; place++) {
    const end = Math.min(length, Math.ceil((place + 1) / scale) + 1);
    for (let at = Math.max(0, Math.floor(place / scale) - 1); at < end; at++) {
      found[at].from = Math.min(found[at].from, place);
      found[at].to = place;
    }
  }
  return found;
}

const contextOf = (width: number, height: number): OffscreenCanvasRenderingContext2D =>
  new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;

const holds = ({ x, y, w, h }: Rect, at: Point): boolean =>
  at.x >= x && at.y >= y && at.x < x + w && at.y < y + h;
