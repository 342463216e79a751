import { openAsBlob } from "node:fs";
import { type FileHandle, open } from "node:fs/promises";

const paths = new WeakMap<Blob, string>();

/** A file as it lies on the disk: nothing of it is in memory until somebody reads the blob. */
export async function diskBlob(path: string): Promise<Blob> {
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
