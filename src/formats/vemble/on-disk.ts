import { createPassingMap } from "../../base/passing-map.ts";
import type { ChangedFile, KeptPart } from "../../bridge/records.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { rememberPlace } from "../../store/picture-places.ts";

/** Where a package holds its pictures, in their order */
export type PicturePlaces = ReadonlyMap<PictureRef, PicturePlace>;

export interface PicturePlace {
  readonly start: number;
  readonly end: number;
  readonly crc: number;
}

const written = new WeakMap<Blob, PicturePlaces>();
const hours = 3_600_000;
/** By the path of the file that holds them, or the id of a safety copy */
const onDisk = createPassingMap<PicturePlaces>(40, 6 * hours);

export const rememberWritten = (file: Blob, places: PicturePlaces): void => void written.set(file, places);

export function rememberOnDisk(name: string, places: PicturePlaces): void {
  onDisk.set(name, places);
  // A safety copy may go at any time.
  if (!/[\\/]/.test(name)) return;
  for (const [reference, place] of places) rememberPlace(reference, { ...place, path: name });
}

/** Writes the design's file over its last version, which gives the pictures that both hold. `name`: of that place */
export async function writeOver<Result>(
  name: string,
  file: Blob,
  write: (content: Blob | ChangedFile) => Promise<Result>,
): Promise<Result> {
  const places = written.get(file);
  const old = onDisk.get(name);
  const kept: KeptPart[] = [];
  for (const [reference, place] of places ?? []) {
    const before = old?.get(reference);
    if (before && before.end - before.start === place.end - place.start && before.crc === place.crc)
      kept.push({ ...place, from: before.start });
  }
  const result = await write(kept.length ? { data: file, kept } : file);
  if (places) rememberOnDisk(name, places);
  return result;
}
