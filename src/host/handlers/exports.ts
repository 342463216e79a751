import { type FileHandle, mkdir, open, rm } from "node:fs/promises";
import { basename, join, resolve } from "node:path";
import { exportFilter } from "../../bridge/file-endings.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { atomicWrite } from "../files/atomic-write.ts";
import type { ChosenFiles } from "../files/chosen-files.ts";
import type { HomeFolder } from "../files/folders.ts";
import type { JsonStore } from "../files/json-store.ts";
import { makeNewFolder } from "../files/new-folder.ts";
import { plainError } from "../files/plain-error.ts";
import { safeName } from "../files/safe-name.ts";
import { takeName } from "../files/take-name.ts";

interface Surroundings {
  readonly dialogs: Dialogs;
  readonly chosen: ChosenFiles;
  readonly json: JsonStore;
  homeFolder(name: HomeFolder): string;
  /** Exports go straight in here, without dialogs, when set */
  readonly downloadFolder: string | undefined;
}

interface FileJob {
  readonly file: FileHandle;
  readonly part: string;
  readonly target: string;
  /** Where the next bytes without a place of their own go */
  position: number;
  /** All writes asked for so far; fails with the first of them */
  writes: Promise<unknown>;
}

type Job = FileJob | { readonly folder: string };

/** Part files that are being written: what a killed run left is removed by the next one. */
const store = "exports.json";
const partEnding = ".kivo-part";

/** Films and pictures that are written while they are made. A file gets its name when it is whole. */
export function exportHandlers({ dialogs, chosen, json, homeFolder, downloadFolder }: Surroundings) {
  const jobs = new Map<string, Job>();
  /** Part files that are there, or may be in a moment: one that nobody has noted would outlast a power cut. */
  const parts = new Set<string>();
  const leftovers = json.read<readonly unknown[]>(store, []).filter((path) => typeof path === "string");

  const remember = () => json.write(store, [...leftovers, ...parts]).catch(() => undefined);
  const forget = (part: string) => {
    parts.delete(part);
    return remember();
  };

  function addJob(job: Job, path: string): { id: string; path: string } {
    const random = Math.random().toString(36).slice(2, 8).padEnd(6, "0");
    const id = `x${Date.now().toString(36)}${random}`;
    jobs.set(id, job);
    return { id, path };
  }

  async function chooseFile(extension: string, name: string): Promise<string | null> {
    if (downloadFolder) {
      await mkdir(downloadFolder, { recursive: true });
      return join(downloadFolder, name);
    }
    const filters = [exportFilter(extension)];
    return dialogs.save({ title: "Export", folder: homeFolder("Videos"), name, filters });
  }

  async function chooseFolder(name: string): Promise<string | null> {
    const title = "Choose a folder for the frames";
    if (downloadFolder) await mkdir(downloadFolder, { recursive: true });
    const base = downloadFolder ?? (await dialogs.folder({ title, folder: homeFolder("Videos") }));
    return base ? makeNewFolder(base, name) : null;
  }

  async function beginFile(target: string) {
    const part = resolve(target + partEnding);
    if (parts.has(part))
      throw new Error(`“${basename(target)}” is being written already. Choose another name.`);
    parts.add(part);
    await remember();
    try {
      const job = { file: await open(part, "w"), part, target, position: 0, writes: Promise.resolve() };
      chosen.add(target);
      return addJob(job, target);
    } catch (error) {
      await forget(part);
      throw plainError(error, basename(target));
    }
  }

  /** Closes a file job and removes what it wrote. */
  async function drop(job: FileJob): Promise<void> {
    await job.writes.catch(() => undefined);
    await job.file.close().catch(() => undefined);
    await rm(job.part, { force: true }).catch(() => undefined);
    await forget(job.part);
  }

  async function exportAbort(id: string): Promise<void> {
    const job = jobs.get(id);
    jobs.delete(id);
    if (job && "part" in job) await drop(job);
  }

  return {
    handlers: {
      async exportBegin(options: { suggestedName?: string; extension?: string; folder?: boolean } = {}) {
        const { suggestedName, folder = false } = options;
        const extension = (options.extension ?? "mp4").toLowerCase();
        if (folder) {
          const made = await chooseFolder(safeName(suggestedName || "Frames"));
          if (!made) return null;
          await chosen.addFirst(join(made, "frames"));
          return addJob({ folder: made }, made);
        }
        const target = await chooseFile(extension, safeName(suggestedName || `kivo.${extension}`));
        return target ? beginFile(target) : null;
      },

      async exportWrite(id: string, bytes: Uint8Array, position?: number | string): Promise<void> {
        const job = jobs.get(id);
        if (!job) throw new Error("That export was closed.");
        if ("folder" in job) {
          await atomicWrite(join(job.folder, safeName(String(position))), bytes);
          return;
        }
        const place = typeof position === "number" ? position : job.position;
        if (typeof position !== "number") job.position += bytes.length;
        const write = writeAll(job.file, bytes, place);
        // The file isn't whole after a failure, whoever hears of it.
        job.writes = Promise.all([job.writes, write]);
        job.writes.catch(() => undefined);
        await write.catch((error) => {
          throw plainError(error, basename(job.target));
        });
      },

      async exportEnd(id: string): Promise<string | null> {
        const job = jobs.get(id);
        if (!job) return null;
        jobs.delete(id);
        if ("folder" in job) return job.folder;
        try {
          await job.writes;
          await job.file.sync();
          await job.file.close();
          await takeName(job.part, job.target);
        } catch (error) {
          await drop(job);
          throw plainError(error, basename(job.target));
        }
        await forget(job.part);
        return job.target;
      },

      exportAbort,
    },

    /** A page that is loaded anew, or gone, can't end what it began. */
    async abortAll(): Promise<void> {
      await Promise.all([...jobs.keys()].map(exportAbort));
    },

    async removeLeftovers(): Promise<void> {
      if (!leftovers.length) return;
      for (const path of leftovers.splice(0))
        if (path.endsWith(partEnding) && !parts.has(path))
          await rm(path, { force: true }).catch(() => undefined);
      await remember();
    },
  };
}

/** A disk that is nearly full takes a part and says nothing; the next try then tells why. */
async function writeAll(file: FileHandle, bytes: Uint8Array, position: number): Promise<void> {
  for (let done = 0; done < bytes.length; ) {
    const { bytesWritten } = await file.write(bytes, done, bytes.length - done, position + done);
    done += bytesWritten;
  }
}
