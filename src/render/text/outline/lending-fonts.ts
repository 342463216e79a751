import type { Layer } from "../../../design/records/index.ts";
import { systemFaces } from "../fonts/computer-fonts.ts";
import { rulerFor } from "../measure.ts";
import { resolveRunStyle } from "../run-style.ts";
import type { FontPart } from "./outline-font.ts";
import { parseFont } from "./parse-font.ts";

/** Families that systems keep for signs which others lack; they are asked first. */
const wellStocked = /symbol|dejavu|segoe ui|noto sans|unicode|arial|apple/i;

/**
 * What a family lacks, stars for example, the page draws in some font of the system without telling which: it is
 * the one whose letters run as wide. Null when no font of this computer has them all.
 */
export async function lendingPart(
  letters: readonly string[],
  family: string,
  weight: number,
  italic: boolean,
): Promise<FontPart | null> {
  const points = letters.map((letter) => letter.codePointAt(0)!);
  const layer = {
    fontFamily: family,
    fontWeight: weight,
    fontStyle: italic ? "italic" : "normal",
    fontSize: 100,
  } as Layer;
  const drawn = rulerFor(layer, resolveRunStyle(layer)).advance(letters[0]);
  const faces = (await systemFaces().catch(() => [])).sort(
    (a, b) => Number(wellStocked.test(b.family)) - Number(wellStocked.test(a.family)),
  );
  let lender: FontPart | null = null;
  for (const face of faces) {
    try {
      const font = await parseFont(new Uint8Array(await (await face.blob()).arrayBuffer()));
      // Pictures of letters have no outlines.
      const shapes = points.every((point) => font.glyphForCodePoint(point).path.commands.length);
      if (!shapes || !points.every((point) => font.hasGlyphForCodePoint(point))) continue;
      const part: FontPart = { font, covers: (point) => points.includes(point) };
      const width = (font.glyphForCodePoint(points[0]).advanceWidth / font.unitsPerEm) * 100;
      if (Math.abs(width - drawn) < 0.1) return part;
      lender ??= part;
    } catch {
      // A font that can't be read lends nothing.
    }
  }
  return lender;
}
