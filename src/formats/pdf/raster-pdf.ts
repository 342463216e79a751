import { createAllowance } from "../../base/queue.ts";
import type { Artboard, Design, Rect } from "../../design/records/index.ts";
import { partsToDraw, type RenderOptions, renderArtboard } from "../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { createPdfFile, finishPdf, numbers } from "./pdf-file.ts";
import { addPicture, flatePicture, type PdfPicture } from "./pdf-pictures.ts";
import { cropMarks as cropMarkLines, type PdfSheet, pdfSheet, sheetBoxes } from "./pdf-sheet.ts";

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
  const pages: Promise<Page>[] = [];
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
    const sheet = pdfSheet(artboard, cropMarks && !!artboard.print);
    const page = Promise.all(pieces).then((all) => ({ sheet, pieces: all, ...size }));
    page.catch(() => undefined);
    pages.push(page);
  }
  return writePages(await Promise.all(pages), title);
}

/** A picture and which part of the page it is, in its own pixels; a page beyond the size of a canvas has several. */
interface Piece {
  readonly picture: PdfPicture;
  readonly part: Rect;
}

interface Page {
  readonly sheet: PdfSheet;
  readonly pieces: readonly Piece[];
  /** Pixels of all pieces together */
  readonly width: number;
  readonly height: number;
}

function writePages(pages: readonly Page[], title: string): Blob {
  const file = createPdfFile();
  const tree = file.reserve();
  const ids = pages.map(({ sheet, pieces, width, height }) => {
    const across = (sheet.width - 2 * sheet.margin) / width;
    const down = (sheet.height - 2 * sheet.margin) / height;
    const pictures = pieces.map(({ picture }) => addPicture(file, picture));
    const placed = pieces.map(({ part: { x, y, w, h } }, index) => {
      const top = sheet.height - sheet.margin;
      const place = numbers(w * across, 0, 0, h * down, sheet.margin + x * across, top - (y + h) * down);
      return `q ${place} cm /I${index} Do Q\n`;
    });
    const content = file.stream("", new Blob([placed.join("") + (sheet.trim ? cropMarkLines(sheet) : "")]));
    const resources = pictures.map((id, index) => `/I${index} ${id} 0 R`).join(" ");
    return file.add(
      `<< /Type /Page /Parent ${tree} 0 R ${sheetBoxes(sheet)} ` +
        `/Resources << /XObject << ${resources} >> >> /Contents ${content} 0 R >>`,
    );
  });
  return finishPdf(file, { title, pages: ids, tree });
}

async function pdfPicture(canvas: HTMLCanvasElement, artboard: Artboard): Promise<PdfPicture> {
  const { width, height } = canvas;
  if (!artboard.transparent) {
    const data = await encodePicture(canvas, { type: "image/jpeg", quality: 0.94 });
    return { width, height, data, encoding: "jpeg" };
  }
  return flatePicture(canvas);
}
