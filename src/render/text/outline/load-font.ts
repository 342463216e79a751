import { emojiFamily, filesOfFamily, fontSubstitutes } from "../fonts/catalogue.ts";
import { computerFontBytes } from "../fonts/computer-font-files.ts";
import { type FontFile, fontFilesOf, isInSubset, subsetsOf } from "../fonts/files.ts";
import { nearestFace } from "../fonts/nearest-face.ts";
import { lendingPart } from "./lending-fonts.ts";
import { createOutlineFont, type FontPart, type OutlineFont } from "./outline-font.ts";
import { parseFont } from "./parse-font.ts";

const parts = new Map<string, Promise<FontPart>>();

export interface StyleFont {
  readonly font: OutlineFont;
  /** The family that had to lend its letters */
  readonly standIn: string | null;
}

/** The letters of a style as shapes; without a text all letters of the style are loaded. */
export async function fontForStyle(
  family: string,
  weight = 400,
  italic = false,
  text?: string,
): Promise<OutlineFont> {
  return (await loadStyle(family, weight, italic, text)).font;
}

export async function loadStyle(
  family: string,
  weight: number,
  italic: boolean,
  text?: string,
): Promise<StyleFont> {
  const own = await computerFontForStyle(family, weight, italic);
  const standIn = own || filesOfFamily(family) ? null : (fontSubstitutes[family] ?? null);
  const font = own ?? (await loadFont(standIn ?? family, weight, italic, text));
  const lacking = font.missing(text ?? "");
  if (!lacking.length) return { font, standIn };
  // A letter that only lacks its accent would take all others like it along.
  const lender = lacking.every((letter) => Array.from(letter).length === 1)
    ? ((await emojiPart(lacking, weight)) ?? (await lendingPart(lacking, family, weight, italic)))
    : null;
  const lent = lender && font.lentBy(lender);
  if (!lent || lent.missing(text ?? "").length) {
    throw new Error(`Vemble has no outlines for “${lacking.join(" ")}”.`);
  }
  return { font: lent, standIn };
}

/** What another font has to draw, emoji aside; nothing is known of a family that can't be had. */
export async function lettersLackingIn(
  family: string,
  weight: number,
  italic: boolean,
  text: string,
): Promise<string[]> {
  const face = filesOfFamily(family) ? family : (fontSubstitutes[family] ?? family);
  const font =
    (await computerFontForStyle(family, weight, italic)) ??
    (await loadFont(face, weight, italic, text).catch(() => null));
  const lacking = font?.missing(text) ?? [];
  return lacking.filter((letter) => !/\p{Extended_Pictographic}|\u20e3/u.test(letter));
}

/** Emoji have shapes here alone: those of systems are pictures. */
async function emojiPart(letters: readonly string[], weight: number): Promise<FontPart | null> {
  if (!letters.every((letter) => isInSubset(letter.codePointAt(0)!, "emoji"))) return null;
  const [file] = nearestFace(await fontFilesOf(emojiFamily), weight, false);
  return file ? loadPart(file) : null;
}

/** A font of this computer, or null when it has none of that name. */
export async function computerFontForStyle(
  family: string,
  weight: number,
  italic: boolean,
): Promise<OutlineFont | null> {
  if (filesOfFamily(family)) return null;
  const file = await computerFontBytes(family, weight, italic);
  if (!file) return null;
  try {
    const parsed = await parseFont(file.bytes);
    const font = file.varies ? parsed.getVariation({ wght: file.weight }) : parsed;
    const madeUp = { bold: weight >= 600 && file.weight < 600, italic: italic && !file.italic };
    return createOutlineFont([{ font, covers: () => true }], madeUp);
  } catch {
    return null;
  }
}

/** A family whose files come with the studio. */
export async function loadFont(
  family: string,
  weight = 400,
  italic = false,
  text?: string,
): Promise<OutlineFont> {
  const face = nearestFace(await fontFilesOf(family), weight, italic);
  const subsets =
    text === undefined
      ? []
      : subsetsOf(
          text,
          face.map((file) => file.subset),
        );
  const wanted = face.filter((file) => !subsets.length || subsets.includes(file.subset));
  try {
    const [first] = wanted;
    if (!first) throw new Error("The family has no files.");
    const madeUp = { bold: weight >= 600 && first.weight < 600, italic: italic && !first.italic };
    return createOutlineFont(await Promise.all(wanted.map(loadPart)), madeUp);
  } catch {
    throw new Error(`Vemble couldn't fetch the outlines for ${family}.`);
  }
}

/** Kept while the page runs; a file that could not be had is asked for anew. */
function loadPart({ url, subset }: FontFile): Promise<FontPart> {
  let part = parts.get(url);
  if (!part) {
    part = fetchFont(url).then((font) => ({ font, covers: (point) => isInSubset(point, subset) }));
    parts.set(url, part);
    part.catch(() => parts.delete(url));
  }
  return part;
}

async function fetchFont(url: string): Promise<FontPart["font"]> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`${response.status}`);
  return parseFont(new Uint8Array(await response.arrayBuffer()));
}
