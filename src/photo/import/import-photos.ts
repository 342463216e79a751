import { errorText } from "../../base/error-text.ts";
import { fileExtension } from "../../base/file-names.ts";
import { newID } from "../../base/id.ts";
import { createKeyedQueue, createTurns } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { pictureTypesByExtension } from "../../design/picture-intake.ts";
import { parseExifDateTime, readCameraFacts } from "../../formats/camera-raw/camera-facts.ts";
import { decodeRawFile, isRawFileName } from "../../formats/camera-raw/camera-raw.ts";
import { isPhonePhoto } from "../../formats/camera-raw/phone-photo.ts";
import { isDamagedPicture } from "../../formats/picture/damage.ts";
import { jpegSize } from "../../store/small-jpeg.ts";
import { addLibraryPhoto, type KnownPhoto, listLibraryPhotos } from "../library/library-store.ts";
import type { PhotoRecord } from "../library/photo-record.ts";
import { isUnreadKind, notDecoded } from "./photo-files.ts";
import type { PhotoReading, PhotoTask } from "./read-photo.worker.ts";

export interface ImportOutcome {
  /** In the order of the files */
  readonly added: readonly PhotoRecord[];
  /** Names of files that the library has already */
  readonly skipped: readonly string[];
  /** A sentence for each file that couldn't be read or stored */
  readonly failed: readonly string[];
  /** Names of the added photos of which a part is missing, as after a copy that broke off */
  readonly cut: readonly string[];
}

export type ImportProgress = (done: number, total: number, name: string) => void;

/** Photos that are decoded at a time, each in a worker and in memory at its full size */
const atOnce = 3;

const pool = createWorkerPool<PhotoTask, PhotoReading>(
  () => new Worker(new URL("./read-photo.worker.ts", import.meta.url), { type: "module" }),
  { size: atOnce, restAfter: 5000 },
);

const inTurn = createKeyedQueue();

/**
 * Takes photos into the library. Imports wait for each other: two at once would both store what both were given. What
 * the library has already is skipped.
 */
export const importPhotosToLibrary = (
  files: readonly File[],
  onProgress?: ImportProgress,
): Promise<ImportOutcome> => inTurn("import", () => importNow(files, onProgress));

const keyOf = ({ name, size }: { readonly name: string; readonly size: number }): string => `${name}|${size}`;

/** How a file is told from another one of its name and size */
interface Looks<Entry> {
  /** Milliseconds since 1970 */
  modified(file: Entry): number;
  /** So many bytes from its beginning, where cameras write the time */
  head(file: Entry, bytes: number): Blob | Promise<Blob>;
}

const headBytes = 2 ** 16;
const readAtOnce = 16;
/** Milliseconds that a camera may take to write a photo */
const writing = 10_000;

interface Shot {
  /** By the camera's clock, as it stands in the file */
  readonly time?: string | undefined;
  readonly taken?: number | undefined;
}

/**
 * Those that the library doesn't have yet. Cameras count from 1 again and again, and of some all files have one size:
 * two of one name and size are two photos where the camera's clock says so. `gone`: photos that shall not come back
 */
export async function newToLibrary<Entry extends { readonly name: string; readonly size: number }>(
  files: readonly Entry[],
  { modified, head }: Looks<Entry>,
  gone: readonly KnownPhoto[] = [],
): Promise<Entry[]> {
  const shots = new Map<string, readonly Shot[]>();
  const namesakesOf = (file: Entry) => shots.get(keyOf(file)) ?? [];
  const add = (key: string, shot: Shot) => shots.set(key, [...(shots.get(key) ?? []), shot]);
  for (const photo of [...(await listLibraryPhotos()), ...gone])
    add(keyOf(photo), { time: photo.exif.taken, taken: photo.taken });
  const met = new Set(shots.keys());
  const twice = new Set(files.map(keyOf).filter((key) => met.has(key) || !met.add(key)));
  const inTurns = createTurns(readAtOnce);
  const found = await Promise.all(
    files.map(async (file): Promise<Shot> => {
      const isSame = ({ taken = 0 }: Shot) => Math.abs(taken - modified(file)) < writing;
      if (!twice.has(keyOf(file)) || namesakesOf(file).some(isSame)) return {};
      return { time: await inTurns(() => cameraTime(async () => head(file, headBytes))) };
    }),
  );
  return files.filter((file, index) => {
    const { time } = found[index];
    const isKnown = namesakesOf(file).some((other) => !other.time || !time || other.time === time);
    if (!isKnown) add(keyOf(file), { time });
    return !isKnown;
  });
}

/** By the clock of the camera; nothing where the file's beginning can't be read */
async function cameraTime(head: () => Promise<Blob>): Promise<string | undefined> {
  const bytes = await head()
    .then((blob) => blob.arrayBuffer())
    .catch(() => null);
  return bytes ? readCameraFacts(new Uint8Array(bytes)).taken : undefined;
}

/** The library's photos that these files were or have become, by file */
export async function photosOfFiles(files: readonly File[]): Promise<ReadonlyMap<File, PhotoRecord>> {
  const photos = new Map<string, readonly PhotoRecord[]>();
  for (const photo of await listLibraryPhotos())
    photos.set(keyOf(photo), [...(photos.get(keyOf(photo)) ?? []), photo]);
  const inTurns = createTurns(readAtOnce);
  const found = new Map<File, PhotoRecord>();
  const find = async (file: File): Promise<void> => {
    const namesakes = photos.get(keyOf(file)) ?? [];
    const isOne = namesakes.length < 2;
    const time = isOne ? "" : await inTurns(() => cameraTime(async () => file.slice(0, headBytes)));
    const photo = isOne ? namesakes[0] : namesakes.find(({ exif }) => exif.taken === time);
    if (photo) found.set(file, photo);
  };
  await Promise.all(files.map(find));
  return found;
}

async function importNow(files: readonly File[], onProgress?: ImportProgress): Promise<ImportOutcome> {
  const fresh = await newToLibrary(files, {
    modified: ({ lastModified }) => lastModified,
    head: (file, bytes) => file.slice(0, bytes),
  });
  const skipped = files.filter((file) => !fresh.includes(file)).map(({ name }) => name);
  const added: PhotoRecord[] = [];
  const failed: string[] = [];
  const cut: string[] = [];
  const start = (file: File) => {
    const reading = readPhoto(file);
    // Whoever waits for it hears of it.
    reading.catch(() => undefined);
    return reading;
  };
  const ahead = fresh.slice(0, atOnce).map(start);
  const begun = Date.now();
  for (const [index, file] of fresh.entries()) {
    onProgress?.(skipped.length + index, files.length, file.name);
    try {
      const reading = await ahead.shift()!;
      // What was added last stands first: within an import its first photo does.
      const photo = recordOf(file, reading, begun - index);
      await addLibraryPhoto(photo, reading.kept ?? typed(file));
      added.push(photo);
      if (reading.isCut) cut.push(file.name);
    } catch (error) {
      const reason = errorText(error, "");
      failed.push(reason.startsWith(file.name) ? reason : [file.name, reason].filter(Boolean).join(" — "));
    }
    const next = fresh[index + atOnce];
    if (next) ahead.push(start(next));
  }
  onProgress?.(files.length, files.length, "");
  return { added, skipped, failed, cut };
}

interface PhotoTaken extends PhotoReading {
  readonly raw?: PhotoRecord["raw"];
  readonly rawPreview?: PhotoRecord["rawPreview"];
}

async function readPhoto(file: File): Promise<PhotoTaken> {
  const { name } = file;
  // The decoder would read all of it first.
  if (isUnreadKind(name)) throw new Error(notDecoded);
  if (isRawFileName(name) || (await isPhonePhoto(name, file))) return readForeignPhoto(file);
  const stored = await jpegSize(file);
  const endless = stored !== null && (await isDamagedPicture(file));
  return pool.run({ file: typed(file), stored, endless });
}

/** No view could show the file itself, so its picture is kept. */
async function readForeignPhoto(file: File): Promise<PhotoTaken> {
  const { file: kept, picture, facts, isDeveloped } = await decodeRawFile(file.name, file);
  picture.close();
  const reading = await pool.run({ file: kept, stored: await jpegSize(kept), endless: false });
  const raw = isRawFileName(file.name);
  return {
    ...reading,
    exif: facts,
    kept,
    ...(raw && { raw }),
    ...(raw && !isDeveloped && { rawPreview: true }),
  };
}

/** Files of the disk have no type of their own. */
function typed(file: File): Blob {
  const type = file.type || pictureTypesByExtension[fileExtension(file.name)] || "image/jpeg";
  return file.slice(0, file.size, type);
}

function recordOf(
  file: File,
  { width, height, thumb, exif, kept, raw, rawPreview }: PhotoTaken,
  added: number,
): PhotoRecord {
  const taken = parseExifDateTime(exif.taken) ?? (file.lastModified || undefined);
  return {
    id: newID(),
    name: file.name,
    added,
    ...(taken !== undefined && { taken }),
    size: file.size,
    width,
    height,
    mime: (kept ?? typed(file)).type,
    ...(raw && { raw }),
    ...(rawPreview && { rawPreview }),
    thumb,
    rating: 0,
    flag: null,
    label: null,
    keywords: [],
    collections: [],
    exif,
  };
}
