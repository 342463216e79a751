import { newID } from "../../base/id.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import { pictureForWorker } from "../../store/picture-for-worker.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import type { EdgeSettings } from "./refine-edge.ts";
import type { EdgeTask, RefinedEdge } from "./refine-edge.worker.ts";

const pool = createWorkerPool<EdgeTask, RefinedEdge>(
  () => new Worker(new URL("./refine-edge.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 60_000 },
);

/** Pixels on the long side of the mask, when the picture has as many there */
export const longestMask = 2400;

/** A picture in its frame, whose mask gets a finer edge */
export interface EdgeSource {
  /** Without its mask and with it, of the same size */
  readonly colour: HTMLCanvasElement;
  readonly masked: HTMLCanvasElement;
  readonly id: string;
}

export const edgeSource = (colour: HTMLCanvasElement, masked: HTMLCanvasElement): EdgeSource => ({
  colour,
  masked,
  id: newID(),
});

export interface EdgeWork {
  readonly marks: EdgeTask["marks"];
  /** Grows with every change of the marks */
  readonly painted: number;
  /** In pixels of the source */
  readonly settings: EdgeSettings;
}

interface WholePicture {
  readonly picture: DecodedPicture;
  /** What the frame shows of it, in its pixels */
  readonly frame: Rect;
}

/** Works on a copy whose long side has at most so many pixels. */
export async function refineMask(
  { colour, masked, id }: EdgeSource,
  { marks, painted, settings }: EdgeWork,
  longest = longestMask,
  whole?: WholePicture,
): Promise<RefinedEdge> {
  const scale = Math.min(1, longest / Math.max(colour.width, colour.height));
  const copy = {
    resizeWidth: Math.max(1, Math.round(colour.width * scale)),
    resizeHeight: Math.max(1, Math.round(colour.height * scale)),
    resizeQuality: "high",
  } as const;
  const sized = { ...settings, radius: settings.radius * scale, feather: settings.feather * scale };
  const task: EdgeTask = {
    colour: await createImageBitmap(colour, copy),
    masked: await createImageBitmap(masked, copy),
    // Whoever paints them may keep more in that record than a worker takes.
    marks: { data: marks.data, w: marks.w, h: marks.h },
    settings: sized,
    key: [id, longest, painted, settings.radius, settings.smart].join(),
    whole: whole && { picture: await pictureForWorker(whole.picture), frame: whole.frame },
  };
  return pool.run(task, [task.colour, task.masked, ...(task.whole ? [task.whole.picture] : [])]);
}
