import { rasterPdf } from "../pdf/raster-pdf.ts";
import type { WriteOrder, Writing } from "./job.ts";

/** A page for each artboard, as a picture at its printed size */
export async function writePdf(order: WriteOrder): Promise<Writing> {
  const { design, job, options, images, scaleOf, onProblem } = order;
  const { name, boards, width, height } = job;
  const blob = await rasterPdf(design, boards, images, {
    title: options.prefix || name,
    cropMarks: options.pdf.cropMarks,
    scaleOf,
    onProblem,
  });
  return { file: Promise.resolve({ name, blob, width, height }), pixels: 0 };
}
