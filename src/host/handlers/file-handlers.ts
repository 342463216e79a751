import { randomUUID } from "node:crypto";
import { stat } from "node:fs/promises";
import { basename, dirname, extname, join } from "node:path";
import { within } from "../../base/patience.ts";
import { dialogFilters, exportFilter, isWatchedPhoto } from "../../bridge/file-endings.ts";
import {
  type ExportFileOptions,
  type FileRecord,
  type MediaRecord,
  type NamedBytes,
  type OpenDialogOptions,
  type SaveFileOptions,
  type SaveResult,
  worthSumming,
} from "../../bridge/records.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { atomicWrite } from "../files/atomic-write.ts";
import type { ChosenFiles } from "../files/chosen-files.ts";
import { diskBlob, sliceBlob } from "../files/disk-blob.ts";
import { sumAhead } from "../files/file-sums.ts";
import type { HomeFolder } from "../files/folders.ts";
import { rememberDisk } from "../files/known-disks.ts";
import { makeNewFolder } from "../files/new-folder.ts";
import { plainError } from "../files/plain-error.ts";
import { numberedName, safeName } from "../files/safe-name.ts";
import { truePath } from "../files/true-path.ts";

interface Surroundings {
  readonly dialogs: Dialogs;
  readonly chosen: ChosenFiles;
  homeFolder(name: HomeFolder): string;
  /** Everything goes straight in here, without dialogs, when set */
  readonly downloadFolder: string | undefined;
  addToRecentDocuments(path: string): void;
  /** Lays a file into a field of the page. */
  fillField(token: string, path: string): Promise<void> | undefined;
}

/** Milliseconds for a folder to answer; its disk may hang. */
const patience = 1000;

/** What a package of the studio's own can hold */
const largest = 2 ** 32;

/** Bytes from which on opening a design takes noticeably less when the page reads it from the disk */
const worthLending = 2 ** 25;

const isPackage = (path: string): boolean => /\.vemble$/i.test(path);

const isWorthLending = (path: string): Promise<boolean> =>
  stat(path).then(
    ({ size }) => size >= worthLending,
    () => false,
  );

const unread = (path: string): FileRecord => ({
  path,
  name: basename(path),
  size: 1,
  modified: 0,
  data: new Blob(),
});

/** Opening, saving and exporting files. */
export function fileHandlers({ dialogs, chosen, homeFolder, downloadFolder, ...around }: Surroundings) {
  const result = (path: string): SaveResult => ({ path, name: basename(path) });

  async function chooseSavePath(options: Omit<SaveFileOptions, "data">): Promise<string | null> {
    const { suggestedName = "Untitled.vemble", kind = "vemble", title = "Save", beside } = options;
    const folder = beside && dirname(beside);
    const named = await dialogs.save({
      title,
      folder:
        folder && (await within(patience, stat(folder), null).catch(() => null))
          ? folder
          : homeFolder("Documents"),
      name: safeName(suggestedName),
      filters: dialogFilters(kind),
    });
    const path = named && (await truePath(named));
    if (path) await chosen.addFirst(path);
    return path;
  }

  const places = new Map<string, SavePlace>();

  const chooseFolder = async (): Promise<string | null> =>
    downloadFolder ??
    (await dialogs.folder({
      title: "Choose where to save the files",
      folder: homeFolder("Pictures"),
      button: "Save here",
    })) ??
    null;

  /** Whoever may write to a link may write to the file behind it. */
  async function find(given: string): Promise<MediaRecord> {
    const name = basename(given);
    const path = await truePath(given);
    const { size, mtimeMs } = await stat(path);
    if (size > largest) throw new Error(`${name} is over 4 GB — too large to open in one piece.`);
    if (path !== given && chosen.has(given)) chosen.add(path);
    await rememberDisk(path);
    return { path, name, size, modified: mtimeMs };
  }

  async function readForPage(given: string, beginning?: number): Promise<FileRecord> {
    try {
      const file = await find(given);
      const { path, size, modified } = file;
      const data = sliceBlob(await diskBlob(path), 0, Math.min(size, beginning ?? size));
      if (beginning === undefined && isPackage(path) && size >= worthSumming) sumAhead(path, modified);
      return { ...file, data };
    } catch (error) {
      throw plainError(error, basename(given), true);
    }
  }

  return {
    async openDialog({
      title = "Open",
      multiple = false,
      kind = "open",
      more,
      lend = false,
    }: OpenDialogOptions = {}) {
      const folder = homeFolder("Documents");
      const paths = await dialogs.open({ title, multiple, folder, filters: dialogFilters(kind, more) });
      for (const path of paths) chosen.add(path);
      return Promise.all(
        paths.map(async (path) => {
          const isLent = lend && isPackage(path) && (await isWorthLending(path));
          const reading = readForPage(path, isLent ? 0 : undefined);
          // Whoever asks for it once more hears why, and has the others.
          return lend ? reading.catch(() => unread(path)) : reading;
        }),
      );
    },

    readFile: (path: string, beginning?: number) => readForPage(String(path), beginning),

    async lendFile(given: string, token: string): Promise<MediaRecord | null> {
      const isDesign = isPackage(given);
      if (!isDesign && !isWatchedPhoto(given)) return null;
      try {
        const file = await find(given);
        if (isDesign && file.size < worthLending) return null;
        if (isDesign) sumAhead(file.path, file.modified);
        await around.fillField(token, file.path);
        return file;
      } catch (error) {
        throw plainError(error, basename(given), true);
      }
    },

    async chooseSaveFile(options: Omit<SaveFileOptions, "data">): Promise<SaveResult | null> {
      const path = await chooseSavePath(options);
      return path ? result(path) : null;
    },

    async saveFile(options: SaveFileOptions): Promise<SaveResult | null> {
      const { filePath, data } = options;
      if (filePath && !chosen.has(filePath)) {
        throw new Error(`Choose where to save “${basename(filePath)}” first.`);
      }
      const path = filePath || (await chooseSavePath(options));
      if (!path) return null;
      await atomicWrite(path, data);
      if (/\.vemble$/i.test(path)) around.addToRecentDocuments(path);
      return result(path);
    },

    async exportFile(options: ExportFileOptions): Promise<SaveResult | null> {
      const given = options.extension ?? (extname(options.suggestedName ?? "").slice(1) || "png");
      const extension = given.toLowerCase();
      const name = safeName(options.suggestedName ?? `vemble.${extension}`);
      if (downloadFolder) {
        const path = join(downloadFolder, name);
        await atomicWrite(path, options.data, { makeFolder: true });
        console.log(
          `[download] completed ${name} ${options.data instanceof Blob ? options.data.size : Buffer.byteLength(options.data)}`,
        );
        return result(path);
      }
      const filters = [exportFilter(extension)];
      const path = await dialogs.save({ title: "Export", folder: homeFolder("Downloads"), name, filters });
      if (!path) return null;
      await chosen.addFirst(path);
      await atomicWrite(path, options.data);
      return result(path);
    },

    async chooseSavePlace(): Promise<string | null> {
      const base = await chooseFolder();
      if (!base) return null;
      const place = randomUUID();
      places.set(place, { base, made: null });
      return place;
    },

    /** Writes many files into a new folder; those of equal names are numbered. */
    async saveFiles(
      files: readonly NamedBytes[],
      folderName = "Vemble export",
      place?: string,
    ): Promise<string | null> {
      if (!Array.isArray(files) || !files.length) return null;
      const chosenPlace =
        place === undefined ? { base: await chooseFolder(), made: null } : places.get(place);
      if (!chosenPlace) throw new Error("Choose where to save the files first.");
      if (!chosenPlace.base) return null;
      // The folder comes with its first file, so that work without a result leaves none behind.
      chosenPlace.made ??= makeNewFolder(chosenPlace.base, safeName(folderName)).then(async (folder) => {
        await chosen.addFirst(join(folder, safeName(files[0]!.name)));
        return { folder, taken: new Set<string>() };
      });
      const { folder, taken } = await chosenPlace.made.catch((error) => {
        chosenPlace.made = null;
        throw plainError(error, folderName);
      });
      for (const { name, bytes } of files) {
        await atomicWrite(join(folder, numberedName(safeName(name), taken)), bytes);
      }
      if (place === undefined) console.log(`[save-files] ${files.length} → ${folder}`);
      return folder;
    },
  };
}

interface SavePlace {
  readonly base: string | null;
  made: Promise<{ readonly folder: string; readonly taken: Set<string> }> | null;
}
