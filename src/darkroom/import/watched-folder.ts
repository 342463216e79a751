/*
 * Watches one folder through the desktop bridge and imports the photos that turn up in it. A first
 * scan and each later report of files are chained on one promise, so batches are taken in strictly
 * one after another. For each batch newToLibrary picks the photos to bring in; these are read
 * together with the batch's sidecars into File objects and handed to importFiles. Without a
 * folder, or without the bridge's functions for it, nothing happens.
 */
import { useEffect } from "react";
import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { createTurns } from "../../base/queue.ts";
import { desktop, readWhole } from "../../bridge/desktop.ts";
import type { MediaRecord } from "../../bridge/records.ts";
import { notify } from "../../kit/index.ts";
import { newToLibrary } from "../../photo/import/import-photos.ts";
import { isSidecar } from "../../photo/import/photo-files.ts";
import { type KnownPhoto, removedPhotos } from "../../photo/library/library-store.ts";
import type { Library } from "../library/library.ts";
import { importFiles } from "./import-files.ts";

/** The folder whose new photos come by themselves; the studio remembers it. */
export interface FolderWatcher {
  readonly folder: string | null;
  choose(): Promise<void>;
  stop(): void;
}

/**
 * Splits at both kinds of slash and drops empty parts, so "C:\Photos\Trip\" gives "Trip"; a path
 * of slashes alone, such as "/", comes back as it is.
 */
export const folderName = (path: string): string => path.split(/[\\/]/).filter(Boolean).at(-1) ?? path;

/** Brings in what lies in the folder, but for photos that were removed, and from then on what arrives there. */
export function useWatchedFolder(library: Library, folder: string | null): void {
  useEffect(() => {
    const { scanFolder, onFolderFiles } = desktop();
    if (!folder || !scanFolder || !onFolderFiles) return;
    // Read at the start of each batch: after the cleanup, batches still waiting in the chain do
    // nothing, while one already under way runs to its end.
    let ended = false;
    /** One batch after another: the next one knows what the last has brought. */
    let last = scanFolder(folder).then(async (found) =>
      take(
        found.filter((file) => !isSidecar(file)),
        await removedPhotos(),
      ),
    );
    const take = async (files: readonly MediaRecord[], gone?: readonly KnownPhoto[]) => {
      if (!ended) await takeIn(library, folder, files, gone);
    };
    const tell = (error: unknown) =>
      notify(errorText(error, "New photos in the watched folder couldn't be read."), "error");
    // Turns a failed scan into a notice and a fulfilled promise; otherwise the files reported
    // later would never get their turn.
    last = last.catch(tell);
    const stop = onFolderFiles((files) => {
      last = last.then(() => take(files)).catch(tell);
    });
    return () => {
      ended = true;
      stop();
    };
  }, [library, folder]);
}

const openedAtOnce = 16;

async function takeIn(
  library: Library,
  folder: string,
  files: readonly MediaRecord[],
  gone?: readonly KnownPhoto[],
): Promise<void> {
  const photos = await newToLibrary(
    files.filter((file) => !isSidecar(file)),
    {
      modified: (file) => file.modified,
      head: async ({ path }, bytes) => (await desktop().readFile(path, bytes)).data,
    },
    gone,
  );
  if (!photos.length) return;
  // Sidecars come along only beside a new photo, since a batch without one has already returned
  // above.
  const wanted = new Set([...photos, ...files.filter(isSidecar)]);
  const inTurns = createTurns(openedAtOnce);
  const found = await Promise.all(
    files
      .filter((file) => wanted.has(file))
      .map((file) =>
        inTurns(async () => {
          const { data } = await readWhole(file.path);
          // The path below the folder is defined on the object itself because webkitRelativePath
          // is read-only on File: in "C:\Pics", the file "C:\Pics\trip\a.jpg" gets "/trip/a.jpg".
          const photo = new File([data], file.name, { lastModified: file.modified });
          // By their folders sidecars find their photos.
          const value = file.path.slice(folder.length).replaceAll("\\", "/");
          return Object.defineProperty(photo, "webkitRelativePath", { value });
        }).catch(() => null),
      ),
  );
  // One that is gone by now is left out.
  const read = found.filter((file) => file !== null);
  const count = read.filter((file) => !isSidecar(file)).length;
  // Photos that could not be read have dropped out by now, perhaps leaving nothing but sidecars.
  if (!count) return;
  notify(`${counted(count, "new photo")} from ${folderName(folder)}`);
  await importFiles(library, read);
}
