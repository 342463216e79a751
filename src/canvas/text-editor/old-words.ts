import type { Artboard, Design } from "../../design/records/index.ts";

/**
 * What to say when a text has changed whose copies in other sizes haven't: those are artboards of their own. Slides of
 * one size that share a line are meant to differ.
 */
export function oldWordsElsewhere(design: Design, { width, height }: Artboard, old: string): string | null {
  const { length } = design.artboards.filter(
    (other) =>
      (other.width !== width || other.height !== height) &&
      other.layers.some(
        ({ kind, text, bind, licenceLocked }) => kind === "text" && text === old && !bind && !licenceLocked,
      ),
  );
  if (!length) return null;
  const who = length === 1 ? "Another size still has" : `${length} other sizes still have`;
  return `${who} the old words. Find and replace changes them.`;
}
