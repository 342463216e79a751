import { constants } from "node:fs";
import { access, type FileHandle, mkdir, open, readdir, realpath, rm, stat, statfs } from "node:fs/promises";
import { hostname } from "node:os";
import { basename, dirname, join, resolve } from "node:path";
import { createKeyedQueue } from "../../base/queue.ts";
import type { ChangedFile, FileContent } from "../../bridge/records.ts";
import { diskIsGone, rememberDisk } from "./known-disks.ts";
import { PageBlob } from "./page-blob.ts";
import { plainError } from "./plain-error.ts";
import { takeName } from "./take-name.ts";
import { writePageBlob } from "./write-blob.ts";

const mark = ".vemble-tmp-";
const computer = hostname().replace(/\W/g, "").slice(0, 20);
const run = `${process.pid}-${Date.now().toString(36)}.${computer}`;
const inOrder = createKeyedQueue();
let count = 0;

interface WriteOptions {
  readonly makeFolder?: boolean;
  /** New folders and files are for their owner alone. */
  readonly secret?: boolean;
}

/**
 * Writes a file so that it is whole at any moment, old or new: the data goes to a temporary file beside it, is
 * flushed to the disk and takes the target's name. Links are followed, permissions kept. Writes and removals of
 * one file run one after another. Only folders of the studio's own are made when missing: where a disk was taken
 * out, a new folder of its name would swallow the file.
 */
export function atomicWrite(
  file: string,
  data: FileContent | ChangedFile,
  { makeFolder = false, secret = false }: WriteOptions = {},
): Promise<void> {
  return inOrder(resolve(file), async () => {
    try {
      if (makeFolder) await mkdir(dirname(file), { recursive: true, mode: secret ? 0o700 : 0o777 });
      if (await diskIsGone(file))
        throw new Error(
          `The disk with “${basename(file)}” isn't there. Put it back, or save somewhere else.`,
        );
      await replace(await realpath(file).catch(() => resolve(file)), data, secret ? 0o600 : 0o666);
      await rememberDisk(file);
    } catch (error) {
      throw plainError(error, basename(file));
    }
  });
}

/** A missing file is no error. */
export function removeFile(file: string): Promise<void> {
  return inOrder(resolve(file), () => rm(file, { force: true }));
}

async function replace(target: string, data: FileContent | ChangedFile, newMode: number): Promise<void> {
  const old = await stat(target).catch(() => null);
  if (old) await access(target, constants.W_OK);
  // A name of its own: added to a long one, it would be too long for the disk.
  const temporary = join(dirname(target), `${mark}${run}-${++count}`);
  const held = old && old.size > large ? await holdFile(target) : null;
  try {
    const handle = await open(temporary, "wx", old ? old.mode & 0o777 : newMode);
    try {
      // Shared disks refuse it; what they make has their own permissions anyway.
      if (old) await handle.chmod(old.mode & 0o777).catch(() => undefined);
      if (isChangedFile(data))
        await writePageBlob(handle, data.data as PageBlob, data.kept, data.of ?? target);
      else if (data instanceof PageBlob) await writePageBlob(handle, data, [], target);
      else await handle.writeFile(data instanceof Blob ? new Uint8Array(await data.arrayBuffer()) : data);
      await handle.sync();
    } finally {
      await handle.close();
    }
    await takeName(temporary, target);
  } catch (error) {
    await rm(temporary, { force: true }).catch(() => undefined);
    throw error;
  } finally {
    void held?.close().catch(() => undefined);
  }
  await syncFolder(dirname(target));
}

/** Bytes from which on a disk takes noticeably long to free a file's room */
const large = 2 ** 25;

/** Ext, XFS and Btrfs by the numbers of Linux */
const replacingOpenFiles = new Set([0xef53, 0x58465342, 0x9123683e]);

/**
 * As long as somebody holds the old version, taking its name frees nothing: that happens behind the answer. Other disks
 * may refuse the name of an open file, and Windows shares have lost both versions over it.
 */
async function holdFile(file: string): Promise<FileHandle | null> {
  const disk = await statfs(file).catch(() => null);
  return disk && replacingOpenFiles.has(disk.type) ? open(file, "r").catch(() => null) : null;
}

const isChangedFile = (data: FileContent | ChangedFile): data is ChangedFile =>
  typeof data === "object" && "kept" in data;

/** Makes the new name last through a power cut; Windows and some network drives can't. */
async function syncFolder(folder: string): Promise<void> {
  const handle = await open(folder, "r").catch(() => null);
  await handle?.sync().catch(() => undefined);
  await handle?.close().catch(() => undefined);
}

/** Milliseconds after which no other computer still writes a file on a shared disk */
const longestWrite = 86_400_000;

/** Removes the temporary files that killed runs have left in the folders. */
export async function removeLeftovers(folders: Iterable<string>): Promise<void> {
  for (const folder of new Set(folders)) {
    for (const name of await readdir(folder).catch(() => [])) {
      const writer = new RegExp(`${mark}(\\d+)-([^.]+?)(?:\\.(.*))?-\\d+$`).exec(name);
      if (!writer || name.startsWith(`${mark}${run}-`)) continue;
      const [, pid, , elsewhere = computer] = writer;
      const path = join(folder, name);
      if (elsewhere === computer ? isOthers(Number(pid)) : await isYoung(path)) continue;
      await rm(path, { force: true }).catch(() => undefined);
    }
  }
}

const isOthers = (pid: number): boolean => pid !== process.pid && isAlive(pid);

const isYoung = (file: string): Promise<boolean> =>
  stat(file).then(
    ({ mtimeMs }) => Date.now() - mtimeMs < longestWrite,
    () => true,
  );

function isAlive(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return true;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}
