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

/** What a font file's name tells of its family and its face. */
export function fontStyleFromFileName(fileName: string): {
  family: string;
  weight: number;
  style: "normal" | "italic";
} {
  const name = fileName.replace(/\.(ttf|otf|woff2?|ttc)$/i, "");
  const words = name.toLowerCase();
  const family = name
    .replace(styleWords, "")
    .replace(/[-_]+/g, " ")
    .replace(/(\p{Ll})(\p{Lu})/gu, "$1 $2")
    .trim();
  return {
    family: family || name,
    weight: weights.find(([pattern]) => pattern.test(words))?.[1] ?? 400,
    style: /italic|oblique/.test(words) ? "italic" : "normal",
  };
}
