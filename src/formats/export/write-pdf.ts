import { designPdf } from "../pdf/design-pdf.ts";
import type { WriteOrder, Writing } from "./job.ts";

/** A page for each artboard */
export async function writePdf(order: WriteOrder): Promise<Writing> {
  const { design, job, options, images } = order;
  const { name, boards, width, height } = job;
  const title = options.prefix || name;
  const blob = await designPdf(design, boards, images, {
    ...order,
    title,
    cropMarks: options.pdf.cropMarks,
  });
  return { file: Promise.resolve({ name, blob, width, height }), pixels: 0 };
}
