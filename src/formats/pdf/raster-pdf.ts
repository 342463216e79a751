import { createAllowance } from "../../base/queue.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Artboard, Design, Rect } from "../../design/records/index.ts";
import { printTrimBox } from "../../design/sizes/print-geometry.ts";
import { partsToDraw, type RenderOptions, renderArtboard } from "../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import type { FlatePicture } from "./flate-picture.worker.ts";
import { numbers, type PdfBox, type PdfPage, type PdfPicture, writePdf } from "./pdf-file.ts";

export interface RasterPdfOptions {
  readonly title: string;
  readonly cropMarks: boolean;
  /** For artboards without a print set-up; the others have a resolution of their own */
  scaleOf(artboard: Artboard): number;
  readonly onProblem?: RenderOptions["onProblem"];
}

/** Pixels that may wait to be compressed while the next part is drawn; each takes some twelve bytes on its way. */
const waitingPixels = 64_000_000;

/** One page for each artboard, drawn as a picture at its printed size. */
export async function rasterPdf(
  design: Design,
  artboards: readonly Artboard[],
  images: ImageCache,
  { title, cropMarks, scaleOf, onProblem }: RasterPdfOptions,
): Promise<Blob> {
  const pages: Promise<PdfPage>[] = [];
  const allowance = createAllowance(waitingPixels);
  for (const artboard of artboards) {
    const scale = artboard.print ? 1 : scaleOf(artboard);
    const pieces: Promise<Piece>[] = [];
    const size = { width: Math.ceil(artboard.width * scale), height: Math.ceil(artboard.height * scale) };
    for (const part of partsToDraw(size).flat()) {
      await allowance.room(part.w * part.h);
      const canvas = await renderArtboard(design, artboard, images, { scale, part, onProblem });
      const encoding = allowance.hold(part.w * part.h, pdfPicture(canvas, artboard));
      const piece = encoding.then((picture) => ({ picture, part }));
      piece.catch(() => undefined);
      pieces.push(piece);
    }
    // While this page is compressed the next one is drawn.
    const page = Promise.all(pieces).then((all) => pageOf(artboard, all, scale, cropMarks));
    page.catch(() => undefined);
    pages.push(page);
  }
  return writePdf(await Promise.all(pages), title);
}

/** Points between the picture and the edge of the sheet, where crop marks stand */
const markMargin = 18;
const mark = { from: 3, to: 15, line: 0.4 };

const pointsPerPixel = ({ print }: Artboard): number => 72 / (print?.dpi || 96);

export function pdfPageSize(artboard: Artboard, cropMarks: boolean) {
  const margin = cropMarks && artboard.print ? markMargin : 0;
  const factor = pointsPerPixel(artboard);
  return {
    margin,
    width: artboard.width * factor + 2 * margin,
    height: artboard.height * factor + 2 * margin,
  };
}

/** A picture and which part of the page it is, in its own pixels; a page beyond the size of a canvas has several. */
interface Piece {
  readonly picture: PdfPicture;
  readonly part: Rect;
}

function pageOf(artboard: Artboard, pieces: readonly Piece[], scale: number, cropMarks: boolean): PdfPage {
  const { width, height, margin } = pdfPageSize(artboard, cropMarks);
  const printed = printTrimBox(artboard);
  const factor = pointsPerPixel(artboard);
  const trim = printed && {
    x: margin + printed.trim.x * factor,
    y: height - margin - (printed.trim.y + printed.trim.h) * factor,
    w: printed.trim.w * factor,
    h: printed.trim.h * factor,
  };
  const folds = (printed?.folds ?? []).map((x) => margin + x * factor);
  const across = (width - 2 * margin) / Math.ceil(artboard.width * scale);
  const down = (height - 2 * margin) / Math.ceil(artboard.height * scale);
  return {
    width,
    height,
    ...(trim && { trim }),
    pictures: pieces.map(({ picture, part }) => ({
      picture,
      x: margin + part.x * across,
      y: height - margin - (part.y + part.h) * down,
      w: part.w * across,
      h: part.h * down,
    })),
    drawing: trim && margin ? cropMarkLines({ width, height, trim, folds }) : "",
  };
}

interface MarkedSheet {
  readonly width: number;
  readonly height: number;
  readonly trim: PdfBox;
  readonly folds: readonly number[];
}

/** Short lines in the margin at each cut, dashed ones at each fold. */
function cropMarkLines({ width, height, trim, folds }: MarkedSheet): string {
  const ends = (side: number) => [
    [mark.from, mark.to],
    [side - mark.to, side - mark.from],
  ];
  const upright = (x: number) => ends(height).map(([a, b]) => `${numbers(x, a)} m ${numbers(x, b)} l S\n`);
  const level = (y: number) => ends(width).map(([a, b]) => `${numbers(a, y)} m ${numbers(b, y)} l S\n`);
  const cuts = [...[trim.x, trim.x + trim.w].flatMap(upright), ...[trim.y, trim.y + trim.h].flatMap(level)];
  const dashed = folds.length ? `[2 2] 0 d\n${folds.flatMap(upright).join("")}` : "";
  return `q 0 G ${mark.line} w\n${cuts.join("")}${dashed}Q\n`;
}

const compressors = createWorkerPool<ImageBitmap, FlatePicture>(
  () => new Worker(new URL("./flate-picture.worker.ts", import.meta.url), { type: "module" }),
  { size: 2, restAfter: 15_000 },
);

async function pdfPicture(canvas: HTMLCanvasElement, artboard: Artboard): Promise<PdfPicture> {
  const { width, height } = canvas;
  if (!artboard.transparent) {
    const data = await encodePicture(canvas, { type: "image/jpeg", quality: 0.94 });
    return { width, height, data, encoding: "jpeg" };
  }
  const bitmap = await createImageBitmap(canvas);
  const { rgb, alpha } = await compressors.run(bitmap, [bitmap]);
  return { width, height, data: rgb, encoding: "flate", alpha };
}
