import { constants, type Stats } from "node:fs";
import { access, cp, mkdir, readdir, readFile, rename, rm, stat } from "node:fs/promises";
import { tmpdir, userInfo } from "node:os";
import { join } from "node:path";
import { within } from "../../base/patience.ts";
import type { AutosaveEntry, ChangedFile, FileContent, SafetyCopyAbout } from "../../bridge/records.ts";
import { atomicWrite, removeFile } from "../files/atomic-write.ts";
import { diskBlob } from "../files/disk-blob.ts";
import type { JsonStore } from "../files/json-store.ts";

const ending = ".vemble";
const aboutEnding = ".about.json";
/** Milliseconds for a folder or a design's own file to answer: its disk may hang, and nobody else shall wait for it. */
const patience = 2000;
const valid = /^[A-Za-z0-9_-]{4,80}$/;

/** Folders in which copies lie or may still lie: the preferences that name the scratch folder can be lost */
const store = "copies.json";

/** Milliseconds for a folder to take a copy before another one does */
const longestWrite = 20_000;

/**
 * Crash-safe copies of open designs, one file a design. What a chosen scratch folder doesn't take, such as one on a
 * disk that was taken out, goes to the user-data folder, and where that is full or hangs, to the refuge; the list
 * shows the copies of every place. `foundLate` hears of places with copies that answered after a list was given.
 */
export function safetyCopies(
  userData: string,
  json: JsonStore,
  scratchRoot: () => string | null,
  foundLate: () => void,
  refuge = join(tmpdir(), `vemble-copies-${userInfo().username}`),
) {
  const own = join(userData, "Autosave");
  const current = () => {
    const root = scratchRoot();
    return root ? join(root, "Vemble Scratch", "Autosave") : own;
  };
  let earlier = json.read<readonly string[]>(store, []);
  const places = () => [...new Set([current(), own, refuge, ...earlier])];
  /** Where a disk hangs, their copies are still to go. */
  const removed = new Set<string>();

  async function write(
    id: string,
    content: FileContent | ChangedFile,
    about?: SafetyCopyAbout,
  ): Promise<boolean> {
    if (!valid.test(id)) return false;
    removed.delete(id);
    const writeInto = async (folder: string) => {
      if (folder === refuge) await mkdir(refuge, { recursive: true, mode: 0o700 });
      if (!(await isOurs(folder))) throw new Error("That folder belongs to somebody else.");
      const put = (ending: string, content: FileContent | ChangedFile) =>
        atomicWrite(join(folder, id + ending), content, { makeFolder: true, secret: true });
      const isFirst = !(await stat(join(folder, id + ending)).catch(() => null));
      if (about && isFirst) await put(aboutEnding, JSON.stringify(about));
      await put(ending, content);
      // Not before: an older copy would pass for one of the newest file, and could take its place.
      if (about && !isFirst) await put(aboutEnding, JSON.stringify(about));
    };
    const [folder, ...standIns] = new Set([current(), own, refuge]);
    try {
      await inTime(writeInto(folder!));
    } catch (error) {
      for (const standIn of standIns) {
        const taken = await inTime(writeInto(standIn)).then(
          () => true,
          () => false,
        );
        if (taken) return false;
      }
      throw error;
    }
    // Older copies of a time when the scratch folder was away or another one
    void Promise.all(
      places().map((other) => other !== folder && removeFrom(other, id).catch(() => undefined)),
    );
    return true;
  }

  /** Anybody may make folders beside the refuge. */
  async function isOurs(folder: string): Promise<boolean> {
    if (folder !== refuge || !process.getuid) return true;
    return (await stat(refuge).catch(() => null))?.uid === process.getuid();
  }

  /** What a hanging disk has not done in time it does when it answers again. */
  const everywhere = (work: (folder: string) => Promise<void>) =>
    Promise.all(places().map((folder) => within(patience, work(folder), undefined)));

  async function removeFrom(folder: string, id: string): Promise<void> {
    await removeFile(join(folder, id + ending));
    await removeFile(join(folder, id + aboutEnding));
  }

  async function read(folder: string, name: string): Promise<AutosaveEntry> {
    const id = name.slice(0, -ending.length);
    const file = join(folder, name);
    const [text, { mtimeMs }] = await Promise.all([diskBlob(file), stat(file)]);
    const about = await readFile(join(folder, id + aboutEnding), "utf8")
      .then((text) => soundAbout(JSON.parse(text)))
      .catch((): SafetyCopyAbout => ({}));
    const saved = about.filePath
      ? await within(patience, stat(about.filePath), null).catch(() => null)
      : null;
    return {
      ...about,
      id,
      text,
      modified: mtimeMs,
      fileIsNewer: saved !== null && isNewer(saved, about, mtimeMs),
    };
  }

  /** One that can't be read hides none of the others. */
  async function copiesIn(folder: string): Promise<readonly AutosaveEntry[]> {
    if (!(await isOurs(folder))) return [];
    const names = (await readdir(folder).catch(() => [])).filter((name) => name.endsWith(ending));
    const results = await Promise.allSettled(names.map((name) => read(folder, name)));
    return results.flatMap((result) => (result.status === "fulfilled" ? [result.value] : []));
  }

  async function copiesInTime(folder: string): Promise<readonly AutosaveEntry[]> {
    const copies = copiesIn(folder);
    const inTime = await within(patience, copies, null);
    if (!inTime) void copies.then(({ length }) => length && foundLate());
    return inTime ?? [];
  }

  return {
    folder: current,
    write,
    async describe(id: string, about: SafetyCopyAbout): Promise<void> {
      if (!valid.test(id)) return;
      await everywhere(async (folder) => {
        if (await stat(join(folder, id + ending)).catch(() => null))
          await atomicWrite(join(folder, id + aboutEnding), JSON.stringify(about));
      });
    },
    async remove(id: string): Promise<void> {
      if (!valid.test(id)) return;
      removed.add(id);
      await everywhere((folder) => removeFrom(folder, id).catch(() => undefined));
    },
    /** Of two copies of one design the newer counts. */
    async list(): Promise<readonly AutosaveEntry[]> {
      const newest = new Map<string, AutosaveEntry>();
      for (const entry of (await Promise.all(places().map(copiesInTime))).flat())
        if ((newest.get(entry.id)?.modified ?? -1) < entry.modified) newest.set(entry.id, entry);
      return [...newest.values()].filter(({ id }) => !removed.has(id));
    },
    async setAside(id: string): Promise<string | null> {
      if (!valid.test(id)) return null;
      for (const folder of places()) {
        const target = join(folder, "Unreadable", `${id}-${Date.now()}${ending}`);
        try {
          await mkdir(join(folder, "Unreadable"), { recursive: true });
          await rename(join(folder, id + ending), target);
          await removeFile(join(folder, id + aboutEnding));
          return target;
        } catch {}
      }
      return null;
    },
    /**
     * Brings the copies along after the scratch folder has changed; answers whether some came and none stayed. Fails when
     * the new one takes none.
     */
    async moveFrom(old: string): Promise<boolean> {
      const folder = current();
      await mkdir(folder, { recursive: true });
      await access(folder, constants.W_OK);
      // Its disk may be away just now, and a copy may be on its way there.
      earlier = [...new Set([folder, old, ...earlier])].slice(0, 8);
      await json.write(store, earlier);
      const names = await readdir(old).catch(() => []);
      try {
        for (const name of names) await moveFile(join(old, name), join(folder, name));
        return names.length > 0;
      } catch {
        return false;
      }
    },
  };
}

async function inTime(writing: Promise<void>): Promise<void> {
  const late = new Error("The disk doesn't answer.");
  if ((await within(longestWrite, writing, late)) === late) throw late;
}

/** Milliseconds by which disks round the time of a file, some only when they are put in again */
const rounded = 2000;

/**
 * Clocks differ from one computer to the next, and clouds bring files with the times that they had elsewhere: whether it
 * is the file that the copy was made from says more than which of them is later.
 */
const isNewer = (saved: Stats, { file }: SafetyCopyAbout, copied: number): boolean =>
  file
    ? saved.size !== file.size || Math.abs(saved.mtimeMs - file.modified) > rounded
    : saved.mtimeMs > copied;

function soundAbout(value: unknown): SafetyCopyAbout {
  const { title, filePath, file } = (value ?? {}) as Record<string, unknown>;
  const { size, modified } = (file ?? {}) as Record<string, unknown>;
  return {
    ...(typeof title === "string" && { title }),
    ...(typeof filePath === "string" && { filePath }),
    ...(typeof size === "number" && typeof modified === "number" && { file: { size, modified } }),
  };
}

export type SafetyCopies = ReturnType<typeof safetyCopies>;

async function moveFile(from: string, to: string): Promise<void> {
  try {
    await rename(from, to);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "EXDEV") throw error;
    // Another disk. The copy gets its name only when it is whole.
    await cp(from, `${to}.part`, { recursive: true });
    await rename(`${to}.part`, to);
    await rm(from, { recursive: true });
  }
}
