import { constants, openAsBlob } from "node:fs";
import { access, open, stat } from "node:fs/promises";
import { basename } from "node:path";
import type { Readable } from "node:stream";
import { shareOut } from "./byte-shares.ts";

interface Place {
  readonly path: string;
  readonly start: number;
  /** Of the file when the blob was made */
  readonly modified: number;
}

const places = new WeakMap<Blob, Place>();

/** A file as it lies on the disk: nothing of it is in memory until somebody reads the blob. */
export async function diskBlob(path: string): Promise<Blob> {
  // The blob would tell only while it is read, when one bad file spoils the whole answer.
  await access(path, constants.R_OK);
  const found = await stat(path);
  if (!found.isFile()) throw new Error(`“${basename(path)}” isn't a file.`);
  const blob = await openAsBlob(path);
  places.set(blob, { path, start: 0, modified: found.mtimeMs });
  return blob;
}

/** A part of the blob, which stays on the disk as well */
export function sliceBlob(blob: Blob, start: number, end: number): Blob {
  const place = places.get(blob);
  const piece = blob.slice(start, end);
  if (place) places.set(piece, { ...place, start: place.start + start });
  return piece;
}

/** The blob in the pieces in which it travels */
export const cutBlob = (blob: Blob): Blob[] =>
  shareOut([{ start: 0, end: blob.size }]).map(([{ start, end }]) => sliceBlob(blob, start, end));

/** What such a blob holds, read from its file three times as fast as by the blob's own stream; null for others. */
export async function openDiskBlob(blob: Blob): Promise<Readable | null> {
  const place = places.get(blob);
  if (!place || !blob.size) return null;
  const file = await open(place.path, "r");
  // Pieces of two versions would make a file that never was.
  if ((await file.stat()).mtimeMs !== place.modified) {
    await file.close();
    throw new Error(`“${basename(place.path)}” has changed while it was read.`);
  }
  const { start } = place;
  return file.createReadStream({ start, end: start + blob.size - 1, highWaterMark: 2 ** 20 });
}
