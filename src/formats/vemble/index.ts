import { titleFromFileName } from "../../base/file-names.ts";
import { recordRecentError } from "../../base/recent-errors.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { desktop } from "../../bridge/desktop.ts";
import { worthSumming } from "../../bridge/records.ts";
import { markEngine3 } from "../../design/document.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { Design } from "../../design/records/index.ts";
import { fontFamilyNames } from "../../render/text/fonts/catalogue.ts";
import { loadStoredFontFiles } from "../../render/text/fonts/computer-font-files.ts";
import { isFontInstalled } from "../../render/text/fonts/computer-fonts.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { MissingPicture, pictures } from "../../store/pictures.ts";
import type { ImportResult } from "../import-result.ts";
import type { DecodedProject } from "./decode.ts";
import type { EncodedProject, ProjectInput } from "./encode.ts";
import { missingFontWarnings } from "./font-warnings.ts";
import { rememberOnDisk, rememberWritten } from "./on-disk.ts";
import { isZipFile, type PackageEntries, readStoredZip } from "./package.ts";
import { visitTexts } from "./plain-data.ts";
import { UnreadablePicture, VembleProjectFileError } from "./project-error.ts";
import { defaultPreset, defaultTemplate } from "./project-file.ts";
import { type ProjectTask, runProjectTask } from "./project-tasks.ts";

export { VembleProjectFileError } from "./project-error.ts";

export interface ProjectMeta {
  readonly templateID?: string;
  readonly preset?: string;
}

/**
 * The design as a .vemble file. The pictures of the design are in it, but the page never holds a copy of them.
 * `partly`: goes on without those that can't be read just now, for which it otherwise fails.
 */
export async function writeVembleProject(
  design: Design,
  title: string,
  meta: ProjectMeta = {},
  partly = false,
): Promise<Blob> {
  const kept = withUsedAssets(design);
  const input: ProjectInput = {
    title,
    templateID: meta.templateID ?? defaultTemplate,
    preset: meta.preset ?? defaultPreset,
    document: markEngine3(kept),
  };
  const found = new Map<string, Blob>();
  await Promise.all(
    picturesIn(kept).map(async (reference) => {
      const picture = await pictures.blob(reference).catch((error) => {
        if (partly || error instanceof MissingPicture) return null;
        recordRecentError("error", error);
        throw new UnreadablePicture();
      });
      if (picture) found.set(reference, picture);
    }),
  );
  const { file, places } = (await run({ kind: "encode", input, pictures: found })) as EncodedProject;
  rememberWritten(file, places);
  return file;
}

/** Pictures of deleted layers stay with the open design, for undo, but not in its file. */
function withUsedAssets(design: Design): Design {
  const { assets, ...rest } = design;
  const named = new Set<string>();
  visitTexts(rest, (text) => named.add(text));
  return { ...design, assets: Object.fromEntries(Object.entries(assets).filter(([id]) => named.has(id))) };
}

/** Where the host finds the same bytes on the disk */
export interface FilePlace {
  readonly path: string | null;
  /** Absent when only the browser knows it */
  readonly modified?: number | undefined;
}

/** Fails with a sentence for the user when the content is no readable project. */
export async function readVembleProject(
  name: string,
  content: string | Uint8Array<ArrayBuffer> | Blob,
  place?: FilePlace,
): Promise<ImportResult> {
  const file = content instanceof Blob ? content : new Blob([content]);
  const read = async (from: Blob) =>
    (await run({
      kind: "decode",
      file: from,
      entries: await summedEntries(from, place),
    })) as DecodedProject;
  const copy =
    file instanceof File && place?.path && place.modified
      ? copyOf(place.path, place.modified, file.size)
      : null;
  // At once, so that it is whole even if somebody replaces the file in the same second
  copy?.().catch(() => undefined);
  // A file that is written just now can't be read from the disk, or breaks off.
  const project = await read(file).catch(async (error) => {
    if (!copy) throw error;
    return read(await copy());
  });
  const kept = takePictures(project, copy);
  // Whoever opened the file hears of it a moment later.
  kept.catch(() => undefined);
  if (place?.path) rememberOnDisk(place.path, project.places);
  // Those that the user has added count as well.
  await loadStoredFontFiles();
  return {
    doc: normalizeDesign(project.document as object),
    title: project.title || titleFromFileName(name),
    warnings: [...missingFontWarnings(project.document, hasFont), ...project.warnings],
    fromVemble: true,
    templateID: project.templateID,
    preset: project.preset,
    kept,
  };
}

/** The file's bytes in the browser's keeping, whatever becomes of it; each call goes on with the first one's. */
function copyOf(path: string, modified: number, size: number): () => Promise<Blob> {
  let copying: Promise<Blob> | null = null;
  const copy = async () => {
    const file = await desktop().readFile(path, size);
    // Asked for once all is read: somebody may have written into it meanwhile. One that has only gone was read whole.
    const now = await desktop()
      .readFile(path, 0)
      .catch(() => file);
    if ([file, now].every((each) => each.modified === modified && each.size === size)) return file.data;
    throw new Error(`${file.name} was changed while it was being opened. Open it again.`);
  };
  return () => {
    copying ??= copy().catch((error) => {
      copying = null;
      throw error;
    });
    return copying;
  };
}

/** Settles when all pictures are in the store's own keeping. */
function takePictures(
  { pictures: found, places, lent }: DecodedProject,
  copy: (() => Promise<Blob>) | null,
): Promise<unknown> {
  for (const [reference, picture] of found) {
    const place = lent.has(reference) && places.get(reference);
    if (!place || !copy) pictures.adopt(reference, picture);
    else
      pictures.lend(reference, picture, async () =>
        (await copy()).slice(place.start, place.end, picture.type),
      );
  }
  return Promise.all([...lent].map((reference) => pictures.blob(reference)));
}

/** The entries of a large package with the sums that the host worked out, so that nobody reads them here; else null. */
async function summedEntries(file: Blob, place?: FilePlace): Promise<PackageEntries | null> {
  const { fileSums } = desktop();
  if (!fileSums || !place?.path || !place.modified || file.size < worthSumming || !(await isZipFile(file)))
    return null;
  const entries = await readStoredZip(file);
  const large = [...entries.values()].filter(({ data }) => data.size >= worthSumming);
  const parts = large.map(({ start, data }) => ({ start, end: start + data.size }));
  const sums = await fileSums(place.path, place.modified, parts).catch(() => null);
  if (!sums) return entries;
  for (const [index, entry] of large.entries()) entries.set(entry.name, { ...entry, sums: sums[index]! });
  return entries;
}

const hasFont = (family: string): boolean => fontFamilyNames.includes(family) || isFontInstalled(family);

const pool = createWorkerPool<ProjectTask, unknown>(
  () => new Worker(new URL("./project.worker.ts", import.meta.url), { type: "module" }),
  {
    size: 2,
    restoreError: (name, message) =>
      name === "VembleProjectFileError" ? new VembleProjectFileError(message) : new Error(message),
  },
);

function run(task: ProjectTask): Promise<unknown> {
  if (typeof Worker === "undefined") return runProjectTask(task);
  return pool.run(task);
}
