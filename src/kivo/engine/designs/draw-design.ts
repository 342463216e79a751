import { clamp } from "../../../base/maths.ts";
import { createAllowance } from "../../../base/queue.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { Artboard, Design } from "../../../design/records/index.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { passPictures } from "../../../store/passed-pictures.ts";
import { pictures } from "../../../store/pictures.ts";
import { type DesignPiece, piecesOf } from "./design-pieces.ts";
import type { DesignTask, DrawnPiece } from "./designs.worker.ts";

/** A piece of a design as a picture file */
export interface DesignLayer extends Pick<DesignPiece, "name" | "blend"> {
  readonly png: Blob;
  /** In the drawn artboard, in its pixels */
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface DesignLayers<Kept> {
  /** From the lowest up */
  readonly layers: readonly Kept[];
  /** Pixels for each one of the artboard */
  readonly scale: number;
}

const worker = createWorkerPool<DesignTask, DrawnPiece | null>(
  () => new Worker(new URL("./designs.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 15_000 },
);

/** Drawn pictures that wait for being encoded and written at a time */
const mostAtOnce = Math.max(2, Math.min(8, navigator.hardwareConcurrency ?? 2));
let lastID = 0;

/**
 * Draws every layer of an artboard by itself, so that they add up to the artboard again. `keep` takes each picture as
 * soon as it is encoded, while the next ones are drawn.
 */
export async function drawDesign<Kept>(
  design: Design,
  artboard: Artboard,
  longestSide: number,
  keep: (layer: DesignLayer, place: number) => Promise<Kept | null>,
  progress: (done: number, total: number) => void = () => {},
): Promise<DesignLayers<Kept>> {
  const scale = clamp(longestSide / Math.max(artboard.width, artboard.height), 0.25, 3);
  const pieces = piecesOf(artboard);
  // Without a tab nobody else holds the design's pictures.
  const release = pictures.addHolder(() => [design]);
  const id = ++lastID;
  const allowance = createAllowance(mostAtOnce);
  const store = async ({ name, blend }: DesignPiece, { bitmap, x, y }: DrawnPiece, place: number) => {
    const { width: w, height: h } = bitmap;
    const png = await encodePicture(bitmap);
    bitmap.close();
    return keep({ name, blend, png, x, y, w, h }, place);
  };
  try {
    const carousel = { ...design.carousel, pageNumbers: false };
    const open = { design: { ...design, carousel }, artboard: { ...artboard, x: 0, y: 0 }, scale };
    await worker.run({ kind: "open", id, open, pictures: await passPictures(design) });
    const kept: Promise<Kept | null>[] = [];
    for (const [place, piece] of pieces.entries()) {
      progress(place + 1, pieces.length);
      await allowance.room(1);
      const drawn = await worker.run({ kind: "draw", id, piece });
      if (!drawn) continue;
      const stored = allowance.hold(1, store(piece, drawn, place));
      // The first failure ends it all, below; until then none counts as unheard.
      stored.catch(() => undefined);
      kept.push(stored);
    }
    return { layers: (await Promise.all(kept)).filter((layer) => layer !== null), scale };
  } finally {
    release();
    void worker.run({ kind: "close", id });
  }
}
