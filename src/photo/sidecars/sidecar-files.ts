import { dayOf } from "../../base/date-and-time.ts";
import { saveActionOutputs } from "../actions/save-outputs.ts";
import { editsForPhoto } from "../edits/photo-edits.ts";
import { listLibraryPhotos, updateLibraryPhotos } from "../library/library-store.ts";
import type { PhotoRecord } from "../library/photo-record.ts";
import { readXmpSidecar, writeXmpSidecar } from "./xmp-sidecar.ts";

const baseName = (name: string): string => name.replace(/\.[^.]*$/, "") || name;
const baseOf = ({ name }: { readonly name: string }): string => baseName(name).toLowerCase();

export const sidecarName = (name: string): string => `${baseName(name)}.xmp`;

/** Photos whose sidecars would have one name: RAW before the others, the newest first. */
function byBaseName(photos: readonly PhotoRecord[]): ReadonlyMap<string, readonly PhotoRecord[]> {
  const time = ({ taken, added }: PhotoRecord): number => taken ?? added;
  const ordered = photos.toSorted(
    (a, b) => Number(b.raw ?? 0) - Number(a.raw ?? 0) || time(b) - time(a) || a.name.localeCompare(b.name),
  );
  const groups = new Map<string, PhotoRecord[]>();
  for (const photo of ordered) {
    const base = baseOf(photo);
    groups.set(base, [...(groups.get(base) ?? []), photo]);
  }
  return groups;
}

const isSameShot = (raw: PhotoRecord, photo: PhotoRecord): boolean =>
  Boolean(raw.raw) && !photo.raw && raw.exif.taken === photo.exif.taken;

/**
 * A sidecar for each photo. A JPEG that the camera wrote beside its RAW has none, as the RAW's stands for both; other
 * photos of equal names get numbers.
 */
export function sidecarFiles(photos: readonly PhotoRecord[]): { name: string; blob: Blob }[] {
  const numbered = new Map<PhotoRecord, number>();
  for (const [first, ...others] of byBaseName(photos).values()) {
    numbered.set(first, 1);
    others
      .filter((photo) => !isSameShot(first, photo))
      .forEach((photo, index) => void numbered.set(photo, index + 2));
  }
  return photos.flatMap((photo) => {
    const number = numbered.get(photo);
    if (!number) return [];
    const name = number === 1 ? photo.name : `${baseName(photo.name)}-${number}.xmp`;
    return {
      name: sidecarName(name),
      blob: new Blob([writeXmpSidecar(photo)], { type: "application/rdf+xml" }),
    };
  });
}

/** Asks for a folder; answers what became of the sidecars. */
export const saveXmpSidecars = (photos: readonly PhotoRecord[]): Promise<string> =>
  saveActionOutputs(sidecarFiles(photos), `Vemble XMP ${dayOf(new Date())}`);

/** Without those whose own photo came with them and couldn't be read: another one of that name isn't theirs. */
export function sidecarsOfRead(
  sidecars: readonly File[],
  files: readonly File[],
  read: readonly PhotoRecord[],
): readonly File[] {
  const [came, taken] = [files, read].map((photos) => new Set(photos.map(baseOf)));
  return sidecars.filter((sidecar) => taken.has(baseOf(sidecar)) || !came.has(baseOf(sidecar)));
}

/**
 * Gives photos what their sidecars say, and answers how many sidecars found their photo. Cameras begin again at 0001,
 * so photos that came in together with the sidecars come before older ones of the same name. `cameAlong`: the nearest first
 */
export async function applyXmpSidecars(
  files: readonly File[],
  cameAlong: readonly (readonly PhotoRecord[])[] = [],
): Promise<number> {
  if (!files.length) return 0;
  const groups = [...cameAlong, await listLibraryPhotos()].map(byBaseName);
  let applied = 0;
  for (const file of files) {
    const base = file.name.replace(/\.xmp$/i, "").toLowerCase();
    const photo = groups.map((photos) => photoNamed(base, photos)).find(Boolean);
    const settings = photo && readXmpSidecar(await file.text());
    if (!settings) continue;
    const { edits, keywords, ...others } = settings;
    await updateLibraryPhotos([photo.id], (stored) => ({
      ...others,
      ...(edits && { edits: editsForPhoto(edits, stored) }),
      ...(keywords && { keywords: [...new Set([...stored.keywords, ...keywords])] }),
    }));
    applied++;
  }
  return applied;
}

/** The first of that name, or the one that such a number was given to. */
function photoNamed(
  base: string,
  photos: ReadonlyMap<string, readonly PhotoRecord[]>,
): PhotoRecord | undefined {
  const [first] = photos.get(base) ?? [];
  if (first) return first;
  const [, shared, number] = /^(.+)-(\d+)$/.exec(base) ?? [];
  const [raw, ...others] = photos.get(shared) ?? [];
  return others.filter((photo) => !isSameShot(raw, photo))[Number(number) - 2];
}
