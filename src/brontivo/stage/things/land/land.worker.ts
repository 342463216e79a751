/*
 * Does the heavy work on land away from the page: raises rows of heights, wears down a whole
 * field, or paints a patch of colours. Each request carries all that it needs, so no state stays
 * between them and any worker can take any share.
 */
import { answerRequests } from "../../../../base/worker-pool.ts";
import { raiseRows, wearDown } from "../../../model/land/generate.ts";
import { HeightField } from "../../../model/land/height-field.ts";
import { type Patch, paintPart } from "../../../model/land/paint.ts";
import type { Terrain } from "../../../model/records/index.ts";

/** Rows of heights, rain on all of them, or some of the colours */
export type LandTask =
  | {
      readonly task: "raise";
      readonly terrain: Terrain;
      readonly n: number;
      /**
       * First and last row, both included, unlike the bottom of a patch to paint.
       */
      readonly rows: readonly [number, number];
    }
  | { readonly task: "wear"; readonly terrain: Terrain; readonly n: number; readonly heights: Heights }
  | {
      readonly task: "paint";
      readonly terrain: Terrain;
      readonly n: number;
      readonly heights: Heights;
      readonly side: number;
      readonly patch: Patch;
    };

export type Heights = Float32Array<ArrayBuffer>;
export type LandAnswer = Heights | Uint8ClampedArray<ArrayBuffer>;

function work(asked: LandTask): LandAnswer {
  const { terrain, n } = asked;
  if (asked.task === "raise") return raiseRows(terrain, n, ...asked.rows);
  const field = new HeightField(n, terrain.size, asked.heights);
  if (asked.task === "paint") return paintPart(field, terrain, asked.side, asked.patch);
  // Wearing changes the field in place and needs all rows at once, so it can't be shared out as
  // raising is.
  wearDown(field, terrain);
  return field.heights;
}

answerRequests(work, ({ buffer }) => [buffer]);
