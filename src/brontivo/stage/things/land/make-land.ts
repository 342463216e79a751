/*
 * Shares the making and painting of land among a few workers and puts their rows together again.
 * Heights are raised in parallel, then worn down by one worker, and the promise of the result is
 * kept under the settings that it came from. Painting reads finished heights and writes into a
 * picture that the caller owns.
 */
import { createWorkerPool } from "../../../../base/worker-pool.ts";
import { fieldCells, HeightField } from "../../../model/land/height-field.ts";
import type { Patch } from "../../../model/land/paint.ts";
import type { Terrain } from "../../../model/records/index.ts";
import type { Heights, LandAnswer, LandTask } from "./land.worker.ts";

/**
 * One core is left to the page: 2 cores give one worker, 8 give four, and an unknown number counts
 * as 4 and gives three.
 */
const hands = Math.max(1, Math.min(4, (globalThis.navigator?.hardwareConcurrency ?? 4) - 1));
const pool = createWorkerPool<LandTask, LandAnswer>(
  () => new Worker(new URL("./land.worker.ts", import.meta.url), { type: "module" }),
  { size: hands, restAfter: 20_000 },
);

/** The land that seeds made lately, by all that its heights hang on: sculpting and colours need no new one. */
const made = new Map<string, Promise<HeightField>>();
const mostMade = 6;

export function makeLand(terrain: Terrain): Promise<HeightField> {
  const { style, seed, size, height, detail, roughness, sharpness, terraces, erosion, edge } = terrain;
  const key = JSON.stringify([
    [style, seed, size, height, edge, terrain.offsetX, terrain.offsetZ],
    [detail, roughness, sharpness, terraces, erosion],
  ]);
  // The key leaves sculpting out, so the land is raised without it too; otherwise one record's
  // strokes would show up in another's land.
  const land = made.get(key) ?? raise({ ...terrain, sculpt: undefined });
  // A map keeps the order of insertion, so taking the key out and putting it back makes it the
  // newest, and the first key is the one unused for longest.
  made.delete(key);
  made.set(key, land);
  // A failure isn't kept, so the next call tries again; the caller still gets the rejection.
  land.catch(() => made.delete(key));
  if (made.size > mostMade) made.delete(made.keys().next().value!);
  return land;
}

async function raise(terrain: Terrain): Promise<HeightField> {
  const n = fieldCells;
  // A side of n cells has n + 1 points.
  const heights = new Float32Array((n + 1) ** 2);
  await Promise.all(
    shares(0, n + 1).map(async ([first, end]) => {
      const rows = await pool.run({ task: "raise", terrain, n, rows: [first, end - 1] });
      // Each share has its own place, so the workers may finish in any order.
      heights.set(rows, first * (n + 1));
    }),
  );
  // The buffer is handed over to the worker, so `heights` can't be used after this; the worn
  // heights come back as the answer.
  const worn = await pool.run({ task: "wear", terrain, n, heights }, [heights.buffer]);
  return new HeightField(n, terrain.size, worn as Heights);
}

/** Paints a part of the land's colours into the picture of it, `side` pixels wide. */
export async function paintLand(
  { n, heights }: HeightField,
  { sculpt: _, ...terrain }: Terrain,
  picture: Uint8Array,
  side: number,
  { left, right, top, bottom }: Patch,
): Promise<void> {
  // With four workers, rows 0 to 10 are shared as 0–3, 3–5, 5–8 and 8–10, each end excluded.
  await Promise.all(
    shares(top, bottom).map(async ([first, end]) => {
      const patch = { left, right, top: first, bottom: end };
      // No buffer is handed over here: all shares read the same heights, and the field goes on
      // using them.
      const bytes = await pool.run({ task: "paint", terrain, n, heights, side, patch });
      const width = (right - left) * 4;
      // The answer holds only the patch, without gaps, while the picture is `side` pixels wide, so
      // each row is copied by itself. At side 256 and left 10, row 2 begins at byte (2 * 256 + 10)
      // * 4 = 2088.
      for (let row = first; row < end; row++)
        picture.set(
          bytes.subarray((row - first) * width, (row - first + 1) * width),
          (row * side + left) * 4,
        );
    }),
  );
}

/** Rows for each of the workers */
const shares = (first: number, end: number): (readonly [number, number])[] =>
  Array.from(
    { length: hands },
    (_, hand) =>
      [
        first + Math.round(((end - first) * hand) / hands),
        first + Math.round(((end - first) * (hand + 1)) / hands),
      ] as const,
  ).filter(([from, to]) => to > from);
