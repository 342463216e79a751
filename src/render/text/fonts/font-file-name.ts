import type { FaceLook } from "./nearest-face.ts";

const weights: readonly (readonly [RegExp, number])[] = [
  [/thin|hairline/, 100],
  [/(extra|ultra) ?light/, 200],
  [/light/, 300],
  [/medium/, 500],
  [/(semi|demi) ?bold/, 600],
  [/(extra|ultra) ?bold/, 800],
  [/black|heavy/, 900],
  [/bold/, 700],
];

const styleWords =
  /[-_ ]?(?:thin|hairline|(?:extra|ultra) ?light|light|regular|book|medium|(?:semi|demi|extra|ultra) ?bold|bold|black|heavy|italic|oblique)+$/i;

const weightWords =
  /thin|hairline|(?:extra|ultra) ?light|light|regular|book|medium|(?:semi|demi|extra|ultra) ?bold|bold|black|heavy/g;

/** What the name of a face, or of its file, says of its looks; the family's own name may well begin with Black or Moonlight. */
export function lookOfName(name: string): FaceLook {
  const words = name.toLowerCase();
  const last = words.match(weightWords)?.at(-1) ?? "";
  return {
    weight: weights.find(([pattern]) => pattern.test(last))?.[1] ?? 400,
    italic: /italic|oblique/.test(words),
  };
}

/** Faces of another width stand in the same family, but no style asks for them. */
export const otherWidth =
  /(?:(?:semi|extra|ultra)[- ]?)?(?:condensed|cond(?![a-z])|narrow|compressed|extended|expanded|wide)/i;

/** Beside the usual faces those of another width would take their places: they are a family of their own. */
export function familyOfFace(family: string, face: string): string {
  const width = face.match(otherWidth)?.[0];
  return width && !otherWidth.test(family) ? `${family} ${width}` : family;
}

/** What a font file's name tells of its family and its face. */
export function fontStyleFromFileName(fileName: string): {
  family: string;
  weight: number;
  style: "normal" | "italic";
} {
  const name = fileName.replace(/\.(ttf|otf|woff2?|ttc)$/i, "");
  const { weight, italic } = lookOfName(name);
  const family = name
    .replace(styleWords, "")
    .replace(/[-_]+/g, " ")
    .replace(/(\p{Ll})(\p{Lu})/gu, "$1 $2")
    .trim();
  return {
    family: family || name,
    weight,
    style: italic ? "italic" : "normal",
  };
}
