/** White space that lines may break at; a no-break space holds its neighbours together. */
const spaces = "[^\\S\\u00a0\\u202f\\u2007\\ufeff]+";
/** These scripts write without spaces: a line may break before each letter, but not before a closing mark. */
const ideographs = "[\\p{sc=Han}\\p{sc=Hiragana}\\p{sc=Katakana}]";
const closing = "[\\p{Pe}\\p{Pf}、。，．！？：；ーぁぃぅぇぉっゃゅょァィゥェォッャュョ]*";

const pieces = new RegExp(
  `(${spaces})|${ideographs}${closing}|(?:(?!${ideographs})[\\S\\u00a0\\u202f\\u2007\\ufeff])+`,
  "gu",
);

export interface Word {
  readonly start: number;
  readonly end: number;
  readonly space: boolean;
}

/** Cuts a paragraph into alternating words and white space. */
export const wordsOf = (paragraph: string): Word[] =>
  Array.from(paragraph.matchAll(pieces), ({ 0: text, 1: space, index }) => ({
    start: index,
    end: index + text.length,
    space: space !== undefined,
  }));

const letters = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/** Where what readers take for one letter begins and ends: accents and joined emoji stay whole. */
export const letterEnds = (text: string): number[] =>
  Array.from(letters.segment(text), ({ index, segment }) => index + segment.length);

export const lettersOf = (text: string): string[] =>
  Array.from(letters.segment(text), ({ segment }) => segment);

const wholeWords = new Intl.Segmenter(undefined, { granularity: "word" });

/** What a double click selects: the word at the offset, or the one that ends there. */
export function wordAt(text: string, offset: number): { start: number; end: number } {
  const segments = wholeWords.segment(text);
  const [after, before] = [segments.containing(offset), segments.containing(offset - 1)];
  const found = after?.isWordLike || !before?.isWordLike ? (after ?? before) : before;
  return found
    ? { start: found.index, end: found.index + found.segment.length }
    : { start: offset, end: offset };
}
