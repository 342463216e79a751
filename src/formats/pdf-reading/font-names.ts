/*
 * Splits a PDF's font name into family, weight and italic, with the reader's flags as a second
 * source.
 */
import { fontWeightOf } from "../shared/svg-values.ts";
import type { ReaderFont } from "./graphics-state.ts";
import type { FontName } from "./parts.ts";

const styleWords = /(?:Bold|Italic|Light|Medium|Black|Thin|Regular|Semi[Bb]old|Oblique)+$/;

/** "ABCDEF+SourceSerifPro-SemiboldItalic" is Source Serif, weight 600, italic. */
export function readFontName({ name = "", bold, black, italic }: Omit<ReaderFont, "loadedName">): FontName {
  const [first = "", ...rest] = name
    .replace(/^[A-Z]{6}\+/, "")
    .replace(/^\/+/, "")
    .split(/[-,]/);
  // Without a hyphen or comma the style may sit at the end of the family, as in "ArialBold".
  const style = rest.join(" ") || (styleWords.test(first) ? first : "");
  const family = first
    .replace(/(?:MT|PS|Std|Pro|LT)+$/, "")
    .replace(styleWords, "")
    .replace(/([a-z])([A-Z])/g, "$1 $2")
    .replace(/([A-Z])([A-Z][a-z])/g, "$1 $2")
    .trim();
  // The flags count just where the name yields 400: black then gives 900, bold 700.
  const weight = fontWeightOf(style);
  return {
    family: family || "Inter",
    weight: weight === 400 && (bold || black) ? (black ? 900 : 700) : weight,
    italic: !!italic || /italic|oblique/i.test(style),
  };
}
