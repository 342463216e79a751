import { newID } from "../../base/id.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { knowAsSolid, pictureForWorker } from "../../store/picture-for-worker.ts";
import { bringShrunk, lastShrunkSize } from "../shrunk-picture.ts";
import type { LargeChange, LargeResult } from "./large-change.worker.ts";
import type { Piece } from "./photo-squares.ts";

const pool = createWorkerPool<LargeChange, LargeResult | null>(
  () => new Worker(new URL("./large-change.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 10_000 },
);

/**
 * A worker makes the changed picture, since the page would stand still while it gets memory for a large one. Without
 * patches and pieces it only gets ready for the change with that id.
 */
export async function changeLarge(
  picture: ImageBitmap | HTMLCanvasElement,
  change: Omit<LargeChange, "before" | "shrunk">,
): Promise<ImageBitmap | null> {
  const before = await pictureForWorker(picture);
  const buffers = change.patches?.map(({ data }) => data.buffer) ?? [];
  const pieces = change.pieces?.map((piece) => piece.picture) ?? [];
  const shrunk = change.isShown ? lastShrunkSize(picture) : null;
  const changed = await pool.run({ ...change, before, shrunk }, [before, ...buffers, ...pieces]);
  if (!changed) return null;
  if (changed.shrunk) bringShrunk(changed.picture, changed.shrunk);
  return changed.solid ? knowAsSolid(changed.picture) : changed.picture;
}

/** The whole photo with these pieces in place of its own pixels, as a picture */
export async function withPieces(
  photo: ImageBitmap,
  pieces: readonly Piece[],
  hasHoles: boolean,
): Promise<ImageBitmap> {
  return (await changeLarge(photo, { id: newID(), pieces: await sentPieces(pieces), hasHoles }))!;
}

/** The same as a file; `photo`: a JPEG, if nothing is see-through */
export const writeWithPieces = async (
  picture: ImageBitmap,
  pieces: readonly Piece[],
  photo: boolean,
): Promise<Blob> => encodePicture(picture, { photo }, await sentPieces(pieces));

/** As they are at this moment */
export const sentPieces = (pieces: readonly Piece[]) =>
  Promise.all(pieces.map(async ({ x, y, canvas }) => ({ x, y, picture: await createImageBitmap(canvas) })));
