import type { Layer } from "../../design/records/index.ts";
import { letterEnds, wordsOf } from "../../design/text/words.ts";
import type { TextContent } from "./content.ts";
import { type Ruler, rulerFor } from "./measure.ts";
import type { RunStyle } from "./run-style.ts";

/** Letters of one style within a word or a gap. */
export interface Piece {
  readonly start: number;
  readonly text: string;
  readonly style: RunStyle;
  readonly ruler: Ruler;
  readonly advance: number;
}

export interface MeasuredWord {
  readonly pieces: readonly Piece[];
  readonly space: boolean;
  readonly advance: number;
}

export interface MeasuredParagraph {
  readonly start: number;
  readonly end: number;
  readonly words: readonly MeasuredWord[];
}

/** Boxes measured from their own text must hold it again after rounding. */
const tolerance = 0.01;

export function measureParagraphs(layer: Layer, { text, spans }: TextContent): MeasuredParagraph[] {
  const rulers = spans.map((span) => rulerFor(layer, span.style));
  const paragraphs: MeasuredParagraph[] = [];
  let start = 0;
  let span = 0;
  for (const paragraph of text.split("\n")) {
    const words = wordsOf(paragraph).map((word): MeasuredWord => {
      const pieces: Piece[] = [];
      const end = start + word.end;
      for (let at = start + word.start; at < end; ) {
        while (spans[span].end <= at) span += 1;
        const { style, end: spanEnd } = spans[span];
        const letters = text.slice(at, Math.min(end, spanEnd));
        pieces.push(makePiece(at, letters, style, rulers[span]));
        at += letters.length;
      }
      return makeWord(pieces, word.space);
    });
    paragraphs.push({ start, end: start + paragraph.length, words });
    start += paragraph.length + 1;
  }
  return paragraphs;
}

export const makePiece = (start: number, text: string, style: RunStyle, ruler: Ruler): Piece => ({
  start,
  text,
  style,
  ruler,
  advance: ruler.advance(text),
});

export const makeWord = (pieces: readonly Piece[], space: boolean): MeasuredWord => ({
  pieces,
  space,
  advance: pieces.reduce((sum, piece) => sum + piece.advance, 0),
});

/** The gap after the last letter does not count. */
export function widthOf(words: readonly MeasuredWord[]): number {
  const last = words.at(-1)?.pieces.at(-1);
  const advance = words.reduce((sum, word) => sum + word.advance, 0);
  return last ? advance - last.ruler.trailing(last.text) : 0;
}

/**
 * Breaks a paragraph at white space; a word that is longer than a whole line is cut. Plain text keeps the
 * paragraph's first word whole and the spaces before it.
 */
export function breakParagraph(
  words: readonly MeasuredWord[],
  room: (line: number) => number,
  plain: boolean,
): MeasuredWord[][] {
  const lines: MeasuredWord[][] = [];
  let line: MeasuredWord[] = [];
  let advance = 0;
  let holdsWord = false;
  const add = (word: MeasuredWord) => {
    line.push(word);
    advance += word.advance;
    holdsWord ||= !word.space;
  };
  const endLine = () => {
    lines.push(withoutEndSpace(line));
    line = [];
    advance = 0;
    holdsWord = false;
  };
  const tooWide = (word: MeasuredWord) => advance + widthOf([word]) > room(lines.length) + tolerance;

  for (const word of words) {
    if (word.space) {
      if (holdsWord || (plain && !lines.length)) add(word);
      continue;
    }
    if (holdsWord && tooWide(word)) endLine();
    let rest = word;
    while (tooWide(rest) && !(plain && !lines.length)) {
      const cut = cutWord(rest, room(lines.length) - advance);
      if (!cut) break;
      add(cut.head);
      endLine();
      rest = cut.rest;
    }
    add(rest);
  }
  endLine();
  return lines;
}

const withoutEndSpace = (words: readonly MeasuredWord[]): MeasuredWord[] =>
  words.slice(0, words.findLastIndex((word) => !word.space) + 1);

export const withoutOuterSpace = (words: readonly MeasuredWord[]): MeasuredWord[] =>
  withoutEndSpace(words).slice(
    Math.max(
      0,
      words.findIndex((word) => !word.space),
    ),
  );

/** The longest head that fits, but at least one letter; null when there is only one. */
function cutWord(word: MeasuredWord, width: number): { head: MeasuredWord; rest: MeasuredWord } | null {
  const ends = letterEnds(word.pieces.map((piece) => piece.text).join(""));
  if (ends.length < 2) return null;
  let fits = 1;
  let tooMany = ends.length;
  while (tooMany - fits > 1) {
    const middle = (fits + tooMany) >> 1;
    if (widthOf([sliceWord(word, 0, ends[middle - 1])]) > width + tolerance) tooMany = middle;
    else fits = middle;
  }
  const end = ends[fits - 1];
  return { head: sliceWord(word, 0, end), rest: sliceWord(word, end) };
}

export function sliceWord(word: MeasuredWord, from: number, to = Number.POSITIVE_INFINITY): MeasuredWord {
  const pieces: Piece[] = [];
  let at = 0;
  for (const piece of word.pieces) {
    const start = Math.max(0, from - at);
    const text = piece.text.slice(start, Math.max(0, to - at));
    if (text) pieces.push(makePiece(piece.start + start, text, piece.style, piece.ruler));
    at += piece.text.length;
  }
  return makeWord(pieces, word.space);
}
