import type { Mark } from "../pens/marks.ts";
import { paintFlat } from "../pens/paper.ts";
import { eachPixel, pooled, tooth, unsteady } from "../pens/sheet.ts";

/** Wax crayon: the tooth of the paper shows through. */
export const crayon = (marks: readonly Mark[], scale: number): OffscreenCanvas =>
  eachPixel(unsteady(paintFlat(marks, scale), scale, 2.4), scale, (data, place, x, y) => {
    const worn = tooth(x * 0.8, y * 0.8) - 0.56 - (pooled(x * 3, y * 3) - 0.5) * 0.3;
    data[place + 3]! *= worn > 0.04 ? 0.12 : worn > 0 ? 0.6 : 1;
  });

/** A broad brush that runs dry: streaks open where the paint is thin. */
export const dryBrush = (marks: readonly Mark[], scale: number): OffscreenCanvas =>
  eachPixel(unsteady(paintFlat(marks, scale), scale, 2), scale, (data, place, x, y) => {
    const streak = tooth(x * 0.09, y * 0.9) - 0.5 + (pooled(x * 1.4, y * 1.4) - 0.52) * 1.1;
    data[place + 3]! *= streak > 0.12 ? 0.08 : streak > 0.07 ? 0.55 : 1;
  });

/** Brush and ink, full to the rim */
export const brushAndInk = (marks: readonly Mark[], scale: number): OffscreenCanvas =>
  unsteady(paintFlat(marks, scale), scale, 2);
