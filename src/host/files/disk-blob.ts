import { constants, openAsBlob } from "node:fs";
import { access, type FileHandle, open, stat } from "node:fs/promises";
import { basename } from "node:path";

const paths = new WeakMap<Blob, string>();

/** A file as it lies on the disk: nothing of it is in memory until somebody reads the blob. */
export async function diskBlob(path: string): Promise<Blob> {
  // The blob would tell only while it is read, when one bad file spoils the whole answer.
  await access(path, constants.R_OK);
  if (!(await stat(path)).isFile()) throw new Error(`“${basename(path)}” isn't a file.`);
  const blob = await openAsBlob(path);
  paths.set(blob, path);
  return blob;
}

/** The file behind such a blob, opened; its own streams are three times as fast as the blob's. */
export async function openDiskBlob(blob: Blob): Promise<{ file: FileHandle; size: number } | null> {
  const path = paths.get(blob);
  if (!path) return null;
  const file = await open(path, "r");
  return { file, size: (await file.stat()).size };
}
