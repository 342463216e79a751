import { errorText } from "../../base/error-text.ts";
import { fileExtension, slugifyName, titleFromFileName } from "../../base/file-names.ts";
import { createAllowance } from "../../base/queue.ts";
import { pictureTypesByExtension } from "../../design/picture-intake.ts";
import type { Design } from "../../design/records/index.ts";
import { importAnyFile } from "../../formats/design-files.ts";
import { uniqueName } from "../../formats/export/plan.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { picturesIn } from "../../store/picture-references.ts";
import { pictures } from "../../store/pictures.ts";
import { photoDesign } from "../edits/photo-design.ts";
import { runActionSteps } from "./run-steps.ts";
import type { ActionOutput } from "./save-outputs.ts";
import { type Action, newActionStep } from "./steps.ts";

export interface BatchItem {
  /** The file's name */
  readonly name: string;
  load(): Promise<BatchDesign>;
}

export interface BatchDesign {
  readonly doc: Design;
  /** What the user should know of the file, though it could be read */
  readonly warnings?: readonly string[];
}

export interface BatchOrder {
  readonly items: readonly BatchItem[];
  readonly action: Pick<Action, "steps">;
  /** Gets each file as soon as it is there. A failure ends the batch: the next file would meet the same. */
  save(file: ActionOutput): Promise<void>;
  onProgress?(done: number, total: number, label: string): void;
  readonly signal?: AbortSignal;
}

/** Pixels that a photo of a batch keeps on its long side */
const longestSide = 8000;
/** Pixels that may wait to be encoded while the next photo is drawn */
const waitingPixels = 64_000_000;

/**
 * Runs an action over many files, and tells which of them failed and why. The next file is read and drawn while the
 * last one is encoded.
 */
export async function runActionBatch({
  items,
  action,
  save,
  onProgress,
  signal,
}: BatchOrder): Promise<{ readonly failed: readonly string[]; readonly warnings: readonly string[] }> {
  const steps = action.steps.some(({ type }) => type === "export")
    ? action.steps
    : [...action.steps, newActionStep("export")];
  const failed: string[] = [];
  const warnings: string[] = [];
  const used = new Set<string>();
  const allowance = createAllowance(waitingPixels);
  const endings: Promise<unknown>[] = [];
  const spare: HTMLCanvasElement[] = [];
  const refusal = new AbortController();
  const ended = AbortSignal.any([refusal.signal, ...(signal ? [signal] : [])]);
  const fail = (name: string, error: unknown): void => {
    if (ended.aborted) return;
    const reason = errorText(error, `${name} couldn't be processed.`);
    failed.push(reason.includes(name) ? reason : `${name} — ${reason}`);
  };

  let done = 0;
  const told = (label: string) => onProgress?.(done, items.length, label);

  async function draw({ name, load }: BatchItem) {
    told(name);
    const { doc: loaded, warnings: own = [] } = await load();
    const images = new ImageCache(pictures, { standIns: false });
    let taken = picturesIn(loaded);
    const release = () => {
      for (const reference of taken) images.forget(reference);
      pictures.giveBack(taken);
    };
    try {
      const { doc, outputs } = await runActionSteps(loaded, { steps }, images, {
        signal: ended,
        spare,
        onStep: (step) => told(`${name} — ${step}`),
      });
      taken = [...new Set([...taken, ...picturesIn(doc)])];
      return { outputs, own, release };
    } catch (error) {
      release();
      throw error;
    }
  }

  let next = items.length ? draw(items[0]) : null;
  for (const [index, { name }] of items.entries()) {
    const drawing = next!;
    // Two at a time: while one waits for workers, the page gets on with the other.
    next = index + 1 < items.length && !ended.aborted ? draw(items[index + 1]) : null;
    next?.catch(() => undefined);
    try {
      const { outputs, own, release } = await drawing;
      const base = slugifyName(titleFromFileName(name), "photo");
      const files = outputs.map(({ suffix, ext, blob }) => ({
        name: uniqueName(`${base}${suffix}.${ext}`, used),
        blob,
      }));
      const pixels = outputs.reduce((sum, { width, height }) => sum + width * height, 0);
      const writing = saveAll(files).then(
        () => warnings.push(...own),
        (error) => fail(name, error),
      );
      endings.push(allowance.hold(pixels, writing.finally(release)));
      await allowance.room(pixels);
    } catch (error) {
      fail(name, error);
    }
    done = index + 1;
    if (!next) break;
  }
  await Promise.all(endings);
  ended.throwIfAborted();
  onProgress?.(items.length, items.length, "");
  return { failed, warnings };

  async function saveAll(files: readonly { name: string; blob: Promise<Blob> }[]): Promise<void> {
    for (const { name, blob } of files) {
      const file = { name, blob: await blob };
      if (ended.aborted) return;
      await save(file).catch((error) => refusal.abort(error));
    }
  }
}

/** A photo at a size that a batch can go through quickly, or any other file that the studio opens */
export async function loadBatchFile(file: File): Promise<BatchDesign> {
  if (!Object.hasOwn(pictureTypesByExtension, fileExtension(file.name)))
    return importAnyFile(file.name, file);
  const picture = await takeInPicture(file.name, file, longestSide);
  const damaged = picture.warnings.filter((warning) => warning.startsWith(file.name));
  return { doc: photoDesign(file.name, picture), warnings: damaged };
}
