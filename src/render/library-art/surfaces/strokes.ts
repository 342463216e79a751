import type { Mark } from "../pens/marks.ts";
import { paintFlat } from "../pens/paper.ts";
import { eachPixel, pooled, tooth, unsteady } from "../pens/sheet.ts";

/** Wax crayon: the tooth of the paper shows through. */
export const crayon = (marks: readonly Mark[], scale: number): OffscreenCanvas =>
  eachPixel(unsteady(paintFlat(marks, scale), scale, 2.4), scale, (data, place, x, y) => {
    const worn = tooth(x * 0.8, y * 0.8) - 0.56 - (pooled(x * 3, y * 3) - 0.5) * 0.3;
    data[place + 3]! *= worn > 0.04 ? 0.12 : worn > 0 ? 0.6 : 1;
  });

/** Brush and ink, full to the rim */
export const brushAndInk = (marks: readonly Mark[], scale: number): OffscreenCanvas =>
  unsteady(paintFlat(marks, scale), scale, 2);
