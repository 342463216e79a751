/** Signs that hold their neighbours together although they are white space */
const holding = "\\u00a0\\u202f\\u2007\\ufeff";
/** These scripts write without spaces: a line may break before each letter. */
const ideograph = "[\\p{sc=Han}\\p{sc=Hiragana}\\p{sc=Katakana}]";
/** Marks that begin no line there, and such as end none */
const closing =
  "[\\p{Pe}\\p{Pf}、。，．！？：；・…!?,.:;々ゝゞヽヾーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ]*";
const opening = "[\\p{Ps}\\p{Pi}]{0,3}";
/** Unseen, it tells where a word ends that no space follows. */
const seam = "\\u200b";

const cut = (before: string, within = "") =>
  new RegExp(`([^\\S${holding}]+)|${before}(?:${within}[^\\s${seam}]|[${holding}])+${seam}*|${seam}+`, "gu");
const pieces = cut("");
const piecesOfIdeographs = cut(`${opening}${ideograph}${closing}|`, `(?!${opening}${ideograph})`);
const ideographs = new RegExp(ideograph, "u");

/** These write without spaces as well, but only whole words may stand on a line of their own. */
const unspaced = /[\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}]/u;
/** A word of theirs; signs that repeat or shorten the one before stay with it. */
const unspacedWord = /^(?![ฯๆຯໆៗ])[\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}]/u;

export interface Word {
  readonly start: number;
  readonly end: number;
  readonly space: boolean;
}

/** Cuts a paragraph into white space and the pieces between which lines may break. */
export function wordsOf(paragraph: string): Word[] {
  const found = paragraph.matchAll(ideographs.test(paragraph) ? piecesOfIdeographs : pieces);
  const words = Array.from(found, ({ 0: text, 1: space, index }) => ({
    start: index,
    end: index + text.length,
    space: space !== undefined,
  }));
  return unspaced.test(paragraph) ? words.flatMap((word) => unspacedWords(paragraph, word)) : words;
}

const letters = new Intl.Segmenter(undefined, { granularity: "grapheme" });

/** Where what readers take for one letter begins and ends: accents and joined emoji stay whole. */
export const letterEnds = (text: string): number[] =>
  Array.from(letters.segment(text), ({ index, segment }) => index + segment.length);

export const lettersOf = (text: string): string[] =>
  Array.from(letters.segment(text), ({ segment }) => segment);

const wholeWords = new Intl.Segmenter(undefined, { granularity: "word" });

function unspacedWords(paragraph: string, whole: Word): Word[] {
  const segments = [...wholeWords.segment(paragraph.slice(whole.start, whole.end))];
  const starts = segments.flatMap(({ index, segment }, place) =>
    !place || (segments[place - 1]!.isWordLike && unspacedWord.test(segment)) ? whole.start + index : [],
  );
  return starts.map((start, place) => ({ ...whole, start, end: starts[place + 1] ?? whole.end }));
}

/** What a double click selects: the word at the offset, or the one that ends there. */
export function wordAt(text: string, offset: number): { start: number; end: number } {
  const segments = wholeWords.segment(text);
  const [after, before] = [segments.containing(offset), segments.containing(offset - 1)];
  const found = after?.isWordLike || !before?.isWordLike ? (after ?? before) : before;
  return found
    ? { start: found.index, end: found.index + found.segment.length }
    : { start: offset, end: offset };
}
