import { shortPauses } from "../../base/idle.ts";
import { clamp } from "../../base/maths.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { pictureSize } from "../canvas.ts";
import type { Patch } from "../paint/patch.ts";
import type { BendField } from "./bend.ts";
import type { BendTask, FieldRows } from "./bend.worker.ts";

const size = clamp(Math.floor((navigator.hardwareConcurrency ?? 2) / 2), 1, 4);
const pool = createWorkerPool<BendTask, Patch[]>(
  () => new Worker(new URL("./bend.worker.ts", import.meta.url), { type: "module" }),
  { size, restAfter: 10_000 },
);

/** Pixels on a side of the squares that are drawn: only those in which something moves */
const side = 256;
/** Squares that are worth a worker */
const fewest = 16;

/**
 * Bends a whole picture at its own size. Gives the pixels that change; `expect` hears how many before they are drawn.
 */
export async function bendPicture(
  picture: DecodedPicture,
  field: BendField,
  expect?: (pixels: number) => void,
): Promise<Patch[]> {
  const { w: width, h: height } = pictureSize(picture);
  const pause = shortPauses();
  const squares = movingSquares(field, width, height);
  if (!squares.length) return [];
  expect?.(squares.reduce((sum, { w, h }) => sum + w * h, 0));
  const frame = new VideoFrame(picture, { timestamp: 0 });
  const tasks: BendTask[] = [];
  const each = Math.max(fewest, Math.ceil(squares.length / size));
  for (let start = 0; start < squares.length; start += each) {
    await pause();
    const own = squares.slice(start, start + each);
    const rows = fieldRows(field, height, own[0].y, own.at(-1)!.y + own.at(-1)!.h);
    const source = frame.clone();
    tasks.push({ source, seen: rowsSeen(rows, height), width, height, squares: own, field: rows });
  }
  frame.close();
  const parts = tasks.map((task) =>
    pool.run(task, [task.source, task.field.dx.buffer, task.field.dy.buffer]),
  );
  return (await Promise.all(parts)).flat();
}

function movingSquares(field: BendField, width: number, height: number): Rect[] {
  const squares: Rect[] = [];
  for (let y = 0; y < height; y += side)
    for (let x = 0; x < width; x += side) {
      const square = { x, y, w: Math.min(side, width - x), h: Math.min(side, height - y) };
      if (moves(field, square, field.w / width, field.h / height)) squares.push(square);
    }
  return squares;
}

function moves({ w, h, dx, dy }: BendField, square: Rect, perX: number, perY: number): boolean {
  const right = Math.min(w - 1, Math.ceil((square.x + square.w) * perX));
  const bottom = Math.min(h - 1, Math.ceil((square.y + square.h) * perY));
  for (let y = Math.floor(square.y * perY); y <= bottom; y++)
    for (let i = y * w + Math.floor(square.x * perX); i <= y * w + right; i++)
      if (dx[i] || dy[i]) return true;
  return false;
}

/** What of the field decides about these rows of the picture: all of it for each worker would take long to send. */
function fieldRows(
  { w, h, dx, dy, open }: BendField,
  height: number,
  top: number,
  bottom: number,
): FieldRows {
  const first = Math.max(0, Math.floor((top * h) / height) - 1);
  const last = Math.min(h, Math.ceil((bottom * h) / height) + 2);
  return { w, h, open, first, last, dx: dx.slice(first * w, last * w), dy: dy.slice(first * w, last * w) };
}

/** Cells to which nothing has moved lead further away than any other. */
const nowhere = -5e5;

/** The rows of the picture that show where this part of the field lies */
function rowsSeen({ w, h, first, last, dy, open }: FieldRows, height: number) {
  const perRow = height / h;
  const seen = { top: height, bottom: 0 };
  for (let y = first, place = 0; y < last; y++)
    for (const end = place + w; place < end; place++) {
      if (open && dy[place] < nowhere) continue;
      const row = clamp((y + dy[place]) * perRow, 0, height);
      seen.top = Math.min(seen.top, row);
      seen.bottom = Math.max(seen.bottom, row);
    }
  // Two cells further, for what lies between cells and between pixels
  const start = clamp(Math.floor(seen.top - 2 * perRow - 2), 0, height - 1);
  return { top: start, bottom: clamp(Math.ceil(seen.bottom + 2 * perRow + 2), start + 1, height) };
}
