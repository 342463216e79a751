import type { Artboard, Design } from "../../design/records/index.ts";
import type { RenderOptions } from "../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { drawPage } from "../page-drawing/draw-page.ts";
import { ownScale, pdfSheet } from "./pdf-sheet.ts";
import { createVectorPdf } from "./write-vector-pdf.ts";

export interface DesignPdfOptions extends Pick<RenderOptions, "onProblem"> {
  readonly title: string;
  /** Around artboards with a print set-up */
  readonly cropMarks?: boolean;
  /** Pixels of pictures that have to be drawn, for one of the artboard's; print pages have their own resolution. */
  scaleOf(artboard: Artboard): number;
  onProgress?(share: number): void;
  readonly signal?: AbortSignal | undefined;
}

/** A page for each artboard at its printed size: letters and shapes stay sharp at any zoom. */
export async function designPdf(
  design: Design,
  artboards: readonly Artboard[],
  images: ImageCache,
  { title, cropMarks, scaleOf, onProblem, onProgress, signal }: DesignPdfOptions,
): Promise<Blob> {
  const pdf = createVectorPdf();
  for (const [index, artboard] of artboards.entries()) {
    signal?.throwIfAborted();
    const { primitives } = await drawPage(design, artboard, images, {
      scale: artboard.print ? ownScale(artboard) : scaleOf(artboard),
      solidPaints: true,
      transparent: !!artboard.transparent,
      ...(onProblem && { onProblem }),
    });
    await pdf.addPage(artboard, pdfSheet(artboard, !!cropMarks && !!artboard.print), primitives);
    onProgress?.((index + 1) / artboards.length);
  }
  return pdf.finish(title);
}
