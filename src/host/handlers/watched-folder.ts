import { type FSWatcher, watch } from "node:fs";
import { readdir, stat } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { errorText } from "../../base/error-text.ts";
import { isWatchedPhoto } from "../../bridge/file-endings.ts";
import type { MediaRecord } from "../../bridge/records.ts";
import { recordOf, recordsOf } from "./media-files.ts";

const deepest = 4;

interface Listing {
  /** Photos at which the listing ends; a folder that is being read then is read to its end. */
  readonly most: number;
  /** Told of each folder before it is read */
  enter?(folder: string): void;
}

/** Photos and their sidecars in a folder and the folders in it; what can't be read is left out. */
async function listPhotos(
  folder: string,
  listing: Listing,
  depth = 0,
  found: MediaRecord[] = [],
): Promise<MediaRecord[]> {
  if (depth > deepest || found.length > listing.most) return found;
  listing.enter?.(folder);
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => []);
  const visible = entries.filter(({ name }) => !name.startsWith("."));
  const photos = visible.filter((entry) => !entry.isDirectory() && isWatchedPhoto(entry.name));
  for (const file of await recordsOf(photos.map(({ name }) => join(folder, name))))
    if (file?.size) found.push(file);
  for (const entry of visible)
    if (entry.isDirectory()) await listPhotos(join(folder, entry.name), listing, depth + 1, found);
  return found;
}

/** Milliseconds */
export interface WatchPace {
  /** From one look at files that may still be growing to the next */
  readonly look: number;
  /** Without any change, after which a file counts as whole */
  readonly rest: number;
}

/**
 * Tells of photos that arrive in a folder, each once and when it is whole: a copier may reserve the full size first, so
 * size and time of change both have to rest. A folder that goes with its card is looked for until it is back. Returns
 * the call that ends it.
 */
function followFolder(
  root: string,
  { look, rest }: WatchPace,
  tell: (files: readonly MediaRecord[]) => void,
): () => void {
  const watchers = new Map<string, FSWatcher>();
  /** What lay there from the start or was told of, by path: other rights alone make no new photo. */
  const known = new Map<string, string>();
  /** What has changed, as it was at the last look, and since when */
  const changed = new Map<string, { readonly state: string; readonly since: number }>();
  let place: string | null = null;
  let isNew = true;
  let ended = false;

  function note(path: string): void {
    // Before the first look it is open whether the listing or the photo came first.
    if (isNew) known.delete(path);
    if (!changed.has(path)) changed.set(path, { state: "", since: 0 });
  }

  function watchOne(folder: string): void {
    // Linux watches single folders only.
    const recursive = process.platform !== "linux";
    if (ended || watchers.has(folder) || (recursive && folder !== root)) return;
    try {
      const watcher = watch(folder, { recursive, persistent: false }, (_event, name) => {
        if (!name || !/(^|[\\/])\./.test(name)) note(join(folder, name ?? ""));
      });
      watchers.set(folder, watcher);
      watcher.on("error", (error) => {
        console.error(`[watch] ${errorText(error, "failed")}`);
        watcher.close();
        watchers.delete(folder);
      });
    } catch (error) {
      console.error(`[watch] couldn't watch ${folder}: ${errorText(error, "failed")}`);
    }
  }

  function closeWatchers(): void {
    for (const watcher of watchers.values()) watcher.close();
    watchers.clear();
  }

  const depthOf = (path: string) => path.slice(root.length).split(/[\\/]/).filter(Boolean).length;
  const listing = { most: 50_000, enter: watchOne };

  /** Where a card was taken out, an empty folder of its name may stay, on another disk. */
  async function findFolder(): Promise<void> {
    const found = await stat(root).catch(() => null);
    const now = found?.isDirectory() ? `${found.dev}|${found.ino}` : null;
    if (now === place && (!now || watchers.has(root))) return;
    place = now;
    closeWatchers();
    if (!now) return;
    for (const file of await listPhotos(root, listing)) {
      if (!isNew) note(file.path);
      else if (!changed.has(file.path)) known.set(file.path, stateOf(file));
    }
  }

  async function takeWhole(): Promise<MediaRecord[]> {
    const whole: MediaRecord[] = [];
    for (const [path, before] of [...changed]) {
      const found = await stat(path).catch(() => null);
      if (found?.isDirectory()) {
        changed.delete(path);
        for (const file of await listPhotos(path, listing, depthOf(path))) note(file.path);
        continue;
      }
      const file = found && isWatchedPhoto(path) ? await recordOf(path) : null;
      const state = file && stateOf(file);
      if (!file || !state || state === known.get(path)) changed.delete(path);
      else if (state !== before.state) changed.set(path, { state, since: performance.now() });
      else if (performance.now() - before.since >= rest) {
        changed.delete(path);
        if (!file.size) continue;
        known.set(path, state);
        whole.push(file);
      }
    }
    return whole;
  }

  async function follow(): Promise<void> {
    while (!ended) {
      await findFolder();
      const whole = isNew ? [] : await takeWhole();
      if (whole.length && !ended) tell(whole);
      await pause(look, undefined, { ref: false });
      isNew = false;
    }
    closeWatchers();
  }

  follow().catch((error) => console.error(`[watch] ${errorText(error, "failed")}`));
  return () => {
    ended = true;
    closeWatchers();
  };
}

const stateOf = ({ size, modified }: MediaRecord): string => `${size}|${modified}`;

/** One folder at a time is followed; `tell` hears of new photos in it. */
export function watchedFolder(
  tell: (files: readonly MediaRecord[]) => void,
  pace: WatchPace = { look: 1000, rest: 1500 },
) {
  let end: (() => void) | null = null;
  return {
    scanFolder: async (folder: unknown): Promise<readonly MediaRecord[]> =>
      typeof folder === "string" && folder ? listPhotos(folder, { most: 5000 }) : [],
    /** Nothing ends it. */
    watchFolder: (folder: unknown): string | null => {
      end?.();
      end = null;
      if (typeof folder !== "string" || !folder) return null;
      end = followFolder(folder, pace, tell);
      return folder;
    },
  };
}
