import { createAllowance } from "../../base/queue.ts";
import { designCredits } from "../../design/design-summary.ts";
import type { Artboard, Design, ExportMark, Rect } from "../../design/records/index.ts";
import { renderSelectionTrimmed } from "../../render/artboard/ready-renders.ts";
import {
  onPaper,
  partsToDraw,
  type RenderOptions,
  renderArtboard,
} from "../../render/artboard/render-artboard.ts";
import { createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { DrawProblem } from "../../render/state.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import {
  encodeLargePicture,
  type LargePicture,
  type LargePictureEvents,
} from "../large-picture/large-picture.ts";
import { rasterPdf } from "../pdf/raster-pdf.ts";
import { type ExportJob, type ExportOptions, exportJobs, exportScale, uniqueName } from "./plan.ts";
import { type ExportRow, exportFormat } from "./rows.ts";

export interface ExportFile {
  readonly name: string;
  readonly blob: Blob;
  /** Pixels */
  readonly width?: number;
  readonly height?: number;
}

export interface ExportEvents {
  /** After each file, and with parts of one for those of a large picture */
  onProgress?(done: number, total: number, label: string): void;
  /** A layer that could not be drawn as it should; its file is made all the same. */
  onProblem?(problem: DrawProblem): void;
  /** Stops between two files */
  readonly signal?: AbortSignal;
}

/** Pixels that may wait to be encoded while the next page is drawn; each takes some twelve bytes on its way. */
const waitingPixels = 64_000_000;

/** All files of an export, named as planned. Fails as a whole, with a sentence for the user. */
export async function exportArtboards(
  design: Design,
  options: ExportOptions,
  images: ImageCache,
  events: ExportEvents = {},
): Promise<ExportFile[]> {
  const jobs = exportJobs(design, options);
  jobs.forEach(refuseTooLarge);
  const files: Promise<ExportFile>[] = [];
  const allowance = createAllowance(waitingPixels);
  let done = 0;
  for (const job of jobs) {
    await allowance.room(job.width * job.height);
    events.signal?.throwIfAborted();
    const encoding = await drawJob(design, job, options, images, {
      ...events,
      onProgress: (share) => {
        const label = `${job.label} ${Math.floor(100 * share)} %`;
        if (share < 1) events.onProgress?.(done + share, jobs.length, label);
      },
    });
    const file = allowance.hold(encoding.pixels, encoding.file).then((made) => {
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
function refuseTooLarge({ name, width, height, row }: ExportJob): void {
  const { label, longestSide = Number.POSITIVE_INFINITY } = exportFormat(row.format);
  if (Math.max(width, height) <= longestSide) return;
  const [wide, high, most] = [width, height, longestSide].map((side) => side.toLocaleString("en-US"));
  throw new Error(
    `${name} would be ${wide} × ${high} pixels, but a ${label} holds at most ${most} on a side. Choose PNG or a smaller size.`,
  );
}

/** Wrapped, so that waiting for the drawing doesn't wait for the encoding too. */
interface Encoding {
  readonly file: Promise<ExportFile>;
  /** In memory until the file is there */
  readonly pixels: number;
}

type DrawEvents = LargePictureEvents & Pick<ExportEvents, "onProblem">;

async function drawJob(
  design: Design,
  job: ExportJob,
  options: ExportOptions,
  images: ImageCache,
  { onProblem, ...events }: DrawEvents,
): Promise<Encoding> {
  const { row, name, boards, asset } = job;
  const size = { width: job.width, height: job.height };
  if (row.format === "pdf") {
    const blob = await rasterPdf(design, boards, images, {
      title: options.prefix || name,
      cropMarks: options.pdf.cropMarks,
      scaleOf: (artboard) => exportScale(row, artboard),
      onProblem,
    });
    return { file: Promise.resolve({ name, blob, ...size }), pixels: 0 };
  }
  const { mime: type } = exportFormat(row.format);
  const quality = row.quality / 100;
  const asksFor: RenderOptions = {
    size,
    transparent: row.transparent && row.format !== "jpg",
    ...(row.format === "jpg" && onPaper(boards[0])),
    onProblem,
  };
  const bands = asset ? [] : partsToDraw(size);
  if (bands.flat().length > 1) {
    const transparent = row.format === "png" && (row.transparent || !!boards[0].transparent);
    const picture = { ...size, type: type as LargePicture["type"], quality, transparent };
    const draw = (part: Rect) => renderArtboard(design, boards[0], images, { ...asksFor, part });
    const blob = await encodeLargePicture(picture, bands, draw, events);
    return { file: Promise.resolve({ name, blob, ...size }), pixels: 0 };
  }
  const canvas = asset
    ? await drawAsset(design, boards[0], asset, row, images)
    : await renderArtboard(design, boards[0], images, asksFor);
  const { width, height } = canvas;
  const encoded = encodePicture(canvas, { type, quality });
  return {
    file: encoded.then((blob) => ({ name, blob, width, height })),
    pixels: width * height,
  };
}

/** A marked layer or group alone, cut to its own edges. */
async function drawAsset(
  design: Design,
  artboard: Artboard,
  { layerID }: ExportMark,
  row: ExportRow,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const draw = (scale: number) => renderSelectionTrimmed(design, artboard, [layerID], images, scale);
  let piece = await draw(row.width ? 1 : row.scale);
  // Drawn anew at its final size: blown up it would be soft.
  if (row.width) piece = await draw(row.width / piece.width);
  const width = row.width ?? piece.width;
  if (width === piece.width && row.format !== "jpg") return piece;
  const canvas = createCanvas(width, Math.max(1, Math.round((piece.height * width) / piece.width)));
  const context = canvas.getContext("2d")!;
  if (row.format === "jpg") {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  context.imageSmoothingQuality = "high";
  context.drawImage(piece, 0, 0, canvas.width, canvas.height);
  return canvas;
}

function creditsFile(design: Design, options: ExportOptions, used: Set<string>): ExportFile | null {
  const credits = designCredits(design, options.boards);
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
