import { readdir, readFile, stat } from "node:fs/promises";
import { basename, extname, isAbsolute, join } from "node:path";
import { mediaEndings, mediaKindOf } from "../../bridge/media-files.ts";
import type { MediaRecord, SaveResult } from "../../bridge/records.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { atomicWrite, removeFile } from "../files/atomic-write.ts";
import type { ChosenFiles } from "../files/chosen-files.ts";
import type { HomeFolder } from "../files/folders.ts";
import { plainError } from "../files/plain-error.ts";
import { numberedName, safeName } from "../files/safe-name.ts";
import { truePath } from "../files/true-path.ts";
import { recordOf, recordsOf } from "./media-files.ts";

interface Surroundings {
  readonly userData: string;
  readonly dialogs: Dialogs;
  readonly chosen: ChosenFiles;
  homeFolder(name: HomeFolder): string;
  addToRecentDocuments(path: string): void;
  /** Resolves when the page's lists, such as its recent projects, are on the disk. */
  textsWritten?(): Promise<void>;
}

const project = { name: "Vemble's Kivo project", endings: ["vemblekivo"] };
const lut = { name: "3D LUT", endings: ["cube"] };
const [videos, sounds, pictures] = (["video", "audio", "image"] as const).map(mediaEndings);
const mediaFilters = [
  { name: "Video, audio and pictures", endings: [...videos, ...sounds, ...pictures] },
  { name: "Video", endings: videos },
  { name: "Audio", endings: sounds },
  { name: "Pictures", endings: pictures },
];

const mostAsked = 2000;
const longestText = 2 ** 26;

/** Media and projects of the video editor. Exports are in `exports.ts`. */
export function kivoHandlers({
  userData,
  dialogs,
  chosen,
  homeFolder,
  addToRecentDocuments,
  textsWritten,
}: Surroundings) {
  const autosave = join(userData, "Kivo", "Autosave.vemblekivo");
  const generated = join(userData, "Kivo", "Generated");
  /** Names given out in this run, whose files may still have to be written */
  const given = new Set<string>();

  async function readText(path: string): Promise<string> {
    try {
      if ((await stat(path)).size > longestText) throw new Error("That file is too large.");
      return await readFile(path, "utf8");
    } catch (error) {
      throw plainError(error, basename(path), true);
    }
  }

  return {
    async openMedia(options: { title?: string; single?: boolean; kind?: "lut" } = {}) {
      const paths = await dialogs.open({
        title: options.title ?? "Import media",
        multiple: !options.single,
        folder: homeFolder(options.kind === "lut" ? "Documents" : "Videos"),
        filters: options.kind === "lut" ? [lut] : mediaFilters,
      });
      for (const path of paths) chosen.add(path);
      const records = await recordsOf(paths);
      return records.filter((record): record is MediaRecord => record !== null);
    },

    async stat(paths: readonly string[]): Promise<readonly (MediaRecord | null)[]> {
      const asked = paths.slice(0, mostAsked);
      const isMedia = (path: unknown) => typeof path === "string" && mediaKindOf(path) !== null;
      const found = await recordsOf(asked.filter(isMedia));
      const byPath = new Map(found.map((record) => [record?.path, record]));
      return asked.map((path) => byPath.get(path) ?? null);
    },

    async readText(path: string): Promise<string> {
      if (!/\.(cube|vemblekivo)$/i.test(path) || !isAbsolute(path))
        throw new Error("Kivo only reads .cube and .vemblekivo files here.");
      return readText(path);
    },

    async openProject(): Promise<{ path: string; text: string } | null> {
      const [picked] = await dialogs.open({
        title: "Open a Kivo project",
        multiple: false,
        folder: homeFolder("Documents"),
        filters: [project],
      });
      if (!picked) return null;
      const path = await truePath(picked);
      chosen.add(path);
      return { path, text: await readText(path) };
    },

    async saveProject(options: {
      filePath?: string;
      suggestedName?: string;
      text: string;
    }): Promise<SaveResult | null> {
      const { filePath, suggestedName = "Untitled.vemblekivo", text } = options;
      let path: string | null = filePath && /\.vemblekivo$/i.test(filePath) ? filePath : null;
      if (path && !chosen.has(path)) throw new Error(`Choose where to save “${basename(path)}” first.`);
      if (!path) {
        const named = await dialogs.save({
          title: "Save Kivo project",
          folder: homeFolder("Documents"),
          name: safeName(suggestedName),
          filters: [project],
        });
        if (!named) return null;
        path = await truePath(named);
        await chosen.addFirst(path);
      }
      await atomicWrite(path, text);
      addToRecentDocuments(path);
      return { path, name: basename(path) };
    },

    async autosave(text?: string | Blob | null): Promise<void> {
      if (typeof text === "string" || text instanceof Blob)
        return atomicWrite(autosave, text, { makeFolder: true, secret: true });
      // After a power cut in between, the start page would show neither the copy nor the saved project.
      await textsWritten?.();
      await removeFile(autosave);
    },

    async autosaveRead(): Promise<{ text: string; modified: number } | null> {
      const found = await stat(autosave).catch(() => null);
      return found && { text: await readText(autosave), modified: found.mtimeMs };
    },

    /** Old clips keep the sound that they were made with, so no name is used twice. */
    async writeGenerated(name: string, bytes: Uint8Array): Promise<MediaRecord | null> {
      const ending = extname(name);
      if (!mediaKindOf(name)) throw new Error("Unsupported file type.");
      const clean = name.slice(0, -ending.length).replace(/[^\p{L}\p{N} ._-]+/gu, "-");
      const there = await readdir(generated).catch(() => []);
      const taken = new Set([...there.map((each) => each.toLowerCase()), ...given]);
      const free = numberedName(safeName(clean.slice(0, 120 - ending.length) + ending), taken);
      given.add(free.toLowerCase());
      const path = join(generated, free);
      await atomicWrite(path, bytes, { makeFolder: true });
      return recordOf(path);
    },
  };
}
