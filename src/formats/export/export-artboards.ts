import { createAllowance } from "../../base/queue.ts";
import { withClipped } from "../../design/clipping-sets.ts";
import { type CreditLine, designCredits } from "../../design/design-summary.ts";
import type { Design } from "../../design/records/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { DrawProblem } from "../../render/state.ts";
import type { ExportFile, ExportJob, ExportOptions } from "./job.ts";
import { makingFiles } from "./making-files.ts";
import { exportJobs, exportScale, uniqueName } from "./plan.ts";
import { exportFormat } from "./rows.ts";

export interface ExportEvents {
  /** After each file, and with parts of one for those of a large picture */
  onProgress?(done: number, total: number, label: string): void;
  /** A layer that could not be drawn as it should; its file is made all the same. */
  onProblem?(problem: DrawProblem): void;
  /** Ends the export at once; what is being drawn comes to nothing. */
  readonly signal?: AbortSignal;
}

/** Pixels that may wait to be encoded while the next page is drawn; each takes some twelve bytes on its way. */
const waitingPixels = 64_000_000;

/** All files of an export, named as planned. Fails as a whole, with a sentence for the user. */
export function exportArtboards(
  design: Design,
  options: ExportOptions,
  images: ImageCache,
  events: ExportEvents = {},
): Promise<ExportFile[]> {
  const files = writeAll(design, options, images, events);
  return makingFiles(design, Promise.race([files, stopped(events.signal)]));
}

const stopped = (signal?: AbortSignal): Promise<never> =>
  new Promise((_, reject) => {
    signal?.addEventListener("abort", () => reject(signal.reason), { once: true });
  });

async function writeAll(
  design: Design,
  options: ExportOptions,
  images: ImageCache,
  events: ExportEvents,
): Promise<ExportFile[]> {
  const jobs = exportJobs(design, options);
  jobs.forEach(refuseTooLarge);
  const files: Promise<ExportFile>[] = [];
  const allowance = createAllowance(waitingPixels);
  let done = 0;
  for (const job of jobs) {
    await allowance.room(job.width * job.height);
    events.signal?.throwIfAborted();
    const writing = await exportFormat(job.row.format).write({
      ...events,
      design,
      job,
      options,
      images,
      scaleOf: (artboard) => exportScale(job.row, artboard),
      onProgress: (share) => {
        const label = `${job.label} ${Math.floor(100 * share)} %`;
        if (share < 1) events.onProgress?.(done + share, jobs.length, label);
      },
    });
    const file = allowance.hold(writing.pixels, writing.file).then((made) => {
      done += 1;
      events.onProgress?.(done, jobs.length, job.label);
      return made;
    });
    file.catch(() => undefined);
    files.push(file);
  }
  const made = await Promise.all(files);
  const credits = options.credits
    ? creditsFile(design, options, new Set(made.map(({ name }) => name)))
    : null;
  return credits ? [...made, credits] : made;
}

/** Told before anything is drawn, not after the last of many pages */
export function refuseTooLarge({ name, width, height, row }: ExportJob): void {
  const { label, longestSide = Number.POSITIVE_INFINITY } = exportFormat(row.format);
  if (Math.max(width, height) <= longestSide) return;
  const [wide, high, most] = [width, height, longestSide].map((side) => side.toLocaleString("en-US"));
  throw new Error(
    `${name} would be ${wide} × ${high} pixels, but a ${label} holds at most ${most} on a side. Choose PNG or a smaller size.`,
  );
}

/** Who must be named beside what is exported */
export const exportCredits = (
  design: Design,
  { boards, assets }: Pick<ExportOptions, "boards" | "assets">,
): CreditLine[] =>
  designCredits(
    design,
    boards,
    design.artboards.flatMap(({ id, layers }) =>
      withClipped(
        layers,
        assets.flatMap(({ boardID, layerID }) => (boardID === id ? layerID : [])),
      ),
    ),
  );

function creditsFile(design: Design, options: ExportOptions, used: Set<string>): ExportFile | null {
  const credits = exportCredits(design, options);
  if (!credits.length) return null;
  const lines = credits.map(({ text, url }) => `• ${text}${url ? ` — ${url}` : ""}`);
  const text = [
    `Credits for ${options.prefix || "this design"}`,
    "",
    ...lines,
    "",
    "Made in Vemble on Plimsa.",
    "",
  ].join("\n");
  return { name: uniqueName("credits.txt", used), blob: new Blob([text], { type: "text/plain" }) };
}
