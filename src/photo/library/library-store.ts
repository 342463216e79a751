import { dataURLToBytes } from "../../base/data-url.ts";
import { isAlike } from "../../base/is-alike.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { desktop } from "../../bridge/desktop.ts";
import { thumbnailAddress, thumbnailShelf } from "../../bridge/photo-thumbnails.ts";
import { createDatabase } from "../../store/database.ts";
import { createPictureArchive } from "../../store/picture-archive.ts";
import { secondCopies } from "../../store/second-copies.ts";
import type { PhotoSize } from "../edits/crop.ts";
import { type PhotoEdits, tidyEdits } from "../edits/photo-edits.ts";
import type { PhotoCollection, PhotoPatch, PhotoRecord } from "./photo-record.ts";

interface StoredList<Item> {
  readonly id: string;
  readonly list: readonly Item[];
}

const database = createDatabase({
  name: "vemble-photo-library",
  version: 1,
  upgrade(created) {
    for (const name of ["photos", "meta"]) created.createObjectStore(name, { keyPath: "id" });
  },
});

const copies = secondCopies(database, "photo-library");
const files = createPictureArchive("photos");

const unreadable = "The photo library couldn't be opened.";
const full = "Storage is full — remove some photos and try again.";

/** Records read at a time: one answer with all of them would be a long task. */
const atOnce = 1000;

/** All photos by id */
export async function listLibraryPhotos(): Promise<PhotoRecord[]> {
  await copies.ready("photos");
  return database.run("photos", "readonly", unreadable, (store) => {
    const photos: PhotoRecord[] = [];
    const readOn = (range?: IDBKeyRange) => {
      const request = store.getAll(range, atOnce) as IDBRequest<PhotoRecord[]>;
      request.onsuccess = () => {
        photos.push(...request.result);
        const last = request.result[atOnce - 1];
        if (last) readOn(IDBKeyRange.lowerBound(last.id, true));
      };
    };
    readOn();
    return photos;
  });
}

/** The file as it was imported; of camera RAW the developed picture */
export const getPhotoFile = (id: string): Promise<Blob | null> => files.read(id);

/** The file goes first: a photo is there once its record is. */
export async function addLibraryPhoto(photo: PhotoRecord, file: Blob): Promise<void> {
  await copies.ready("photos");
  await (removingStrays ??= removeStrayFiles().catch(console.error));
  await files.write(photo.id, file);
  const record = { ...photo, thumb: await keepThumbnail(photo) };
  await database.run("photos", "readwrite", full, (store) => void store.put(record));
  copies.keep("photos", record);
}

/** In a file of its own, or every star would write it again, and the list of all photos would read them all. */
async function keepThumbnail({ id, thumb }: PhotoRecord): Promise<string> {
  const { library } = desktop();
  if (!library || !thumb.startsWith("data:")) return thumb;
  await library.write(thumbnailShelf, id, dataURLToBytes(thumb));
  return thumbnailAddress(id);
}

let removingStrays: Promise<void> | undefined;

/**
 * Files whose record was never written, or whose deletion was cut short, before the first import after a start. A
 * library without any record may have lost them: then every file stays.
 */
async function removeStrayFiles(): Promise<void> {
  const keys = await database.run("photos", "readonly", unreadable, (store) => store.getAllKeys());
  const known = new Set([...keys.result.map(String), ...(await copies.names("photos"))]);
  if (!known.size) return;
  for (const id of await files.ids()) if (!known.has(id)) await files.remove(id);
  const { library } = desktop();
  for (const id of (await library?.names(thumbnailShelf)) ?? [])
    if (!known.has(id)) await library?.remove(thumbnailShelf, id);
}

/**
 * Reads and writes the named photos in one transaction, so that no change made at the same time is lost. Answers the
 * new records by id; a field without a value is removed.
 */
export async function updateLibraryPhotos(
  ids: Iterable<string>,
  patch: PhotoPatch | ((photo: PhotoRecord) => PhotoPatch),
): Promise<PhotoRecord[]> {
  const named = [...new Set(ids)].sort();
  await copies.ready("photos");
  const changed = await database.run("photos", "readwrite", full, (store) => {
    const photos: PhotoRecord[] = [];
    for (const id of named) {
      const request = store.get(id) as IDBRequest<PhotoRecord | undefined>;
      request.onsuccess = () => {
        const photo = request.result;
        if (!photo) return;
        const next = patchRecord(photo, typeof patch === "function" ? patch(photo) : patch);
        store.put(next);
        photos.push(next);
      };
    }
    return photos;
  });
  for (const photo of changed) copies.keep("photos", photo);
  return changed;
}

/** Designs that show the photos keep their pictures. */
export async function deleteLibraryPhotos(ids: Iterable<string>): Promise<void> {
  const named = [...ids];
  await copies.ready("photos");
  await Promise.all(named.map((id) => copies.forget("photos", id)));
  const removed = await database.run("photos", "readwrite", "Those photos couldn't be deleted.", (store) => {
    const requests = named.map((id) => store.get(id) as IDBRequest<PhotoRecord | undefined>);
    for (const id of named) store.delete(id);
    return requests;
  });
  await rememberRemoved(removed.flatMap(({ result }) => result ?? [])).catch(console.error);
  await Promise.all(named.flatMap((id) => [files.remove(id), desktop().library?.remove(thumbnailShelf, id)]));
}

async function loadList<Item>(id: string): Promise<readonly Item[]> {
  await copies.ready("meta");
  const found = await database.run("meta", "readonly", unreadable, (store) => store.get(id));
  return (found.result as StoredList<Item> | undefined)?.list ?? [];
}

async function saveList<Item>(id: string, list: readonly Item[]): Promise<void> {
  const record: StoredList<Item> = { id, list };
  await copies.ready("meta");
  await database.run("meta", "readwrite", full, (store) => void store.put(record));
  copies.keep("meta", record);
}

/** In the order of their creation */
export const loadPhotoCollections = () => loadList<PhotoCollection>("collections");

export const savePhotoCollections = (list: readonly PhotoCollection[]) => saveList("collections", list);

/** What tells a photo's file from others of its name */
export type KnownPhoto = Pick<PhotoRecord, "name" | "size" | "taken" | "exif">;

const mostRemembered = 20_000;

/** Photos that were taken out of the library: the folder that it watches still holds them. */
export const removedPhotos = () => loadList<KnownPhoto>("removed");

/** Whoever chooses a folder anew wants all that lies there. */
export const forgetRemovedPhotos = () => saveList("removed", []);

async function rememberRemoved(photos: readonly PhotoRecord[]): Promise<void> {
  const known = photos.map(({ name, size, taken, exif }): KnownPhoto => {
    const time = exif.taken ? { taken: exif.taken } : {};
    return { name, size, exif: time, ...(taken !== undefined && { taken }) };
  });
  await saveList("removed", [...(await removedPhotos()), ...known].slice(-mostRemembered));
}

type Look = Pick<PhotoEdits, "adjustments" | "filters">;

/**
 * What was changed on the photo's layer in a design, which knows nothing of its crop. `shown`: the size of the layer's
 * picture. What was placed as cropped has masks of its own: their places are not those of the whole photo. Where the
 * photo has been developed otherwise since, such as in the Darkroom, it stays as it is: the design may be years old.
 * Fails when it can't be stored.
 */
export async function savePhotoEditsToLibrary(
  id: string,
  before: Look,
  now: Look,
  shown?: PhotoSize,
): Promise<void> {
  await updateLibraryPhotos([id], ({ edits, width, height }) => {
    const isPart = shown && (shown.width !== width || shown.height !== height);
    const asStored = ({ adjustments, filters }: Look) => {
      const ownMasks = isPart && edits?.crop && adjustments;
      const kept = ownMasks ? { ...adjustments, locals: edits.adjustments?.locals ?? [] } : adjustments;
      return tidyEdits({ adjustments: kept, filters, crop: edits?.crop });
    };
    return isAlike(asStored(before), edits) ? { edits: asStored(now) } : {};
  });
}
