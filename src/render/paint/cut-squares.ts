import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import type { CutSquare, CutTask } from "./cut-squares.worker.ts";

const workers = 4;
/** Milliseconds after the last change of a whole layer in which another one is likely */
const restAfter = 30_000;

const pool = createWorkerPool<CutTask, CutSquare[]>(
  () => new Worker(new URL("./cut-squares.worker.ts", import.meta.url), { type: "module" }),
  { size: workers, restAfter },
);

/**
 * The squares of a region that begins and ends with them, row by row. Workers share them out: most of the time goes
 * into fresh memory, and each gets its own.
 */
export async function cutSquares(
  canvas: HTMLCanvasElement | ImageBitmap,
  { x, y, w, h }: Rect,
  { side, flatOnly }: Pick<CutTask, "side" | "flatOnly">,
): Promise<CutSquare[]> {
  const part = side * Math.ceil(h / side / workers);
  const parts: Promise<CutSquare[]>[] = [];
  for (let top = y; top < y + h; top += part) {
    const frame = new VideoFrame(canvas, { timestamp: 0 });
    const region = { x, y: top, w, h: Math.min(part, y + h - top) };
    parts.push(pool.run({ frame, region, side, flatOnly }, [frame]));
  }
  return (await Promise.all(parts)).flat();
}
