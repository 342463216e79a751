import { knownGraphicsCard } from "../../../base/graphics-card.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { encoderFor } from "../../../media/film/encoder-config.ts";
import { answerWrites, type WriteExport, writeExport } from "../../../media/film/export-file.ts";
import type { PcmAudio } from "../../../media/sound/pcm.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { LutStore } from "../luts/lut-store.ts";
import { fileRecords } from "../media/file-records.ts";
import type { SoundStore } from "../media/sound-store.ts";
import type { LutTable } from "../pictures.ts";
import { mixdown } from "../sound/mixdown.ts";
import type { FilmTask } from "./film.worker.ts";
import { answerWithPictures } from "./page-pictures.ts";
import { type ExportProgress, type ExportSettings, evenSize, pictureCount } from "./settings.ts";

export interface ExportedFilm {
  /** Of the file, or of the folder with the pictures */
  readonly path: string;
  /** What the film should have and hasn't, a sentence each */
  readonly lacks: readonly string[];
}

/** What the viewer has of the film already: the file is to look and sound like it. */
export interface FilmStores {
  readonly sounds: SoundStore;
  readonly luts: Pick<LutStore, "get" | "load">;
}

const workers = createWorkerPool<FilmTask, readonly string[]>(
  () => new Worker(new URL("./film.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 2000 },
);

/**
 * Renders a range of the film into a file that the user chooses. Null when that was cancelled, or `signal` was. Fails
 * with a sentence for the user; then nothing is left of the file.
 */
export async function exportProject(
  project: KivoProject,
  wanted: ExportSettings,
  stores: FilmStores,
  onProgress: (progress: ExportProgress) => void,
  signal: AbortSignal,
): Promise<ExportedFilm | null> {
  const host = desktop().kivo;
  if (!host) throw new Error("Export needs the Vemble desktop app.");
  const settings: ExportSettings = {
    ...wanted,
    width: evenSize(wanted.width),
    height: evenSize(wanted.height),
    to: Math.max(wanted.from + 1, wanted.to),
  };
  const { name, codec, width, height, fps, mbps, from, to } = settings;
  const total = pictureCount(settings, project);
  const tell = (phase: ExportProgress["phase"], frame = 0) =>
    onProgress({ phase, frame, total, fps: 0, eta: 0 });
  tell("Preparing");
  const isFilm = codec !== "wav" && codec !== "png";
  if (isFilm) await encoderFor(codec, width, height, fps, mbps);

  const lacks: string[] = [];
  const extension = isFilm ? "mp4" : codec;
  const folder = codec === "png";
  const path = await writeExport(
    host,
    { suggestedName: folder ? name : `${name}.${extension}`, extension, folder },
    async (write, chosen) => {
      await refuseFootage(project, chosen);
      let sound: PcmAudio | null = null;
      if (codec === "wav" || (isFilm && settings.audio)) {
        tell("Mixing sound");
        const heard = listenAlong(stores.sounds);
        const onMixed = (share: number) => tell("Mixing sound", Math.round(share * total));
        sound = await mixdown(project, heard.store, from, to, { signal, onProgress: onMixed });
        lacks.push(
          ...heard.silent().map((file) => `The sound of “${file}” can't be read, so it is missing.`),
        );
      }
      const luts = codec === "wav" ? new Map() : await readLuts(project, stores.luts, lacks);
      const hasCard = knownGraphicsCard();
      lacks.push(...(await makeFilm({ project, settings, sound, luts, hasCard }, write, onProgress, signal)));
      tell("Finishing", total);
    },
    signal,
  );
  if (path === null) return null;
  tell("Done", total);
  return { path, lacks };
}

/** Everything but the sound is made in a worker. */
async function makeFilm(
  task: Omit<FilmTask, "writes" | "reports" | "pictures">,
  write: WriteExport,
  onProgress: (progress: ExportProgress) => void,
  signal: AbortSignal,
): Promise<readonly string[]> {
  const [writes, reports, pictures] = [new MessageChannel(), new MessageChannel(), new MessageChannel()];
  answerWrites(writes.port1, write);
  reports.port1.onmessage = ({ data }: MessageEvent<ExportProgress>) => onProgress(data);
  const stopPictures = answerWithPictures(pictures.port1);
  const ports = { writes: writes.port2, reports: reports.port2, pictures: pictures.port2 };
  const memory = new Set(task.sound?.channels.map(({ buffer }) => buffer as ArrayBuffer));
  try {
    return await workers.run({ ...task, ...ports }, [...Object.values(ports), ...memory], signal);
  } finally {
    writes.port1.close();
    reports.port1.close();
    stopPictures();
  }
}

async function readLuts(
  { clips }: KivoProject,
  luts: FilmStores["luts"],
  lacks: string[],
): Promise<ReadonlyMap<string, LutTable>> {
  const tables = new Map<string, LutTable>();
  const used = clips.flatMap(({ enabled, grade }) => (enabled && !grade?.bypass && grade?.nodes) || []);
  const files = new Map(used.flatMap(({ lut }) => (lut?.path ? [[lut.path, lut.name]] : [])));
  for (const [path, name] of files)
    try {
      // Its file may be gone since it was shown, or have come back since it failed.
      tables.set(path, luts.get(path) ?? (await luts.load(path)));
    } catch {
      lacks.push(`The LUT “${name}” can't be read, so its colours are missing.`);
    }
  return tables;
}

/** The finished file takes the place of what has its name: that must not be something that the film plays. */
async function refuseFootage({ media }: KivoProject, chosen: string): Promise<void> {
  const [there, ...files] = await fileRecords([chosen, ...media.map(({ path }) => path)]);
  if (!there) return;
  // The same file may have several paths, by links or by capital letters.
  const same = files.find((file) => file?.size === there.size && file.modified === there.modified);
  if (same)
    throw new Error(`The film plays “${there.name}”, so it can't be written over it. Choose another name.`);
}

/** The same sounds; `silent` names the files of which nothing could be heard. */
function listenAlong(store: SoundStore): { store: SoundStore; silent: () => readonly string[] } {
  // By their paths: recorders call many files alike.
  const asked = new Map<string, string>();
  const heard = new Set<string>();
  const ensure: SoundStore["ensure"] = async (media, from, to) => {
    const sound = await store.ensure(media, from, to);
    if (media.hasAudio && from < media.duration) asked.set(media.path, media.name);
    if (sound) heard.add(media.path);
    return sound;
  };
  return {
    store: { ...store, ensure },
    silent: () => [...new Set([...asked].flatMap(([path, name]) => (heard.has(path) ? [] : name)))],
  };
}
