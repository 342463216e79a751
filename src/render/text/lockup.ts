/*
 * Builds a text layout in which each line has its own letter size, chosen so that its words fill
 * the box. Measured paragraphs become groups of words; each group is trimmed, scaled by box width
 * over its own width and measured again at the new size. Heights then add up from line to line, so
 * the lines must be built in order. Text that leaves no words gets one empty line.
 */
import type { Layer } from "../../design/records/index.ts";
import { directionLevels } from "./bidi.ts";
import { textContent } from "./content.ts";
import {
  type MeasuredWord,
  makePiece,
  makeWord,
  measureParagraphs,
  widthOf,
  withoutOuterSpace,
} from "./line-breaks.ts";
import { fontAscentRatio, type Ruler, rulerFor } from "./measure.ts";
import { defaultFontSize, defaultLineHeight, type RunStyle, resolveRunStyle } from "./run-style.ts";
import { placeSegments } from "./segments.ts";
import type { LayoutLine, TextLayout } from "./text-layout.ts";

type Words = readonly MeasuredWord[];

/** Small words that belong to the word after them. */
const joiners = new Set(
  "a an the of in on to my and or for this that with at by is it your our so be as from into we you i me her his their &".split(
    " ",
  ),
);
const mostLines = 5;

/** Every line is stretched to the width of the box; without typed line breaks the words are shared out. */
export function layoutLockup(layer: Layer, text: string, width: number): TextLayout {
  const content = textContent(layer, text, false);
  const pitch = (layer.lineHeight || defaultLineHeight) * 0.88;
  const paragraphs = measureParagraphs(layer, content);
  // Typed breaks win: with several paragraphs each is one line, however many there are. Lines of
  // spaces alone drop out here, so later steps can rely on a first word.
  const filled = paragraphs.flatMap((paragraph) =>
    (paragraphs.length > 1 ? [paragraph.words] : shareOut(paragraph.words))
      .map((words) => ({ words: withoutOuterSpace(words), paragraph }))
      .filter(({ words }) => words.length),
  );
  let top = 0;
  const lines = filled.map(({ words, paragraph }, index): LayoutLine => {
    // Words 80 wide in a box of 400 get factor 5, so size 20 becomes 100. The fallback to 1 avoids
    // dividing by zero.
    const stretched = stretch(layer, words, width / (widthOf(words) || 1));
    const style = stretched
      .flatMap((word) => word.pieces.map((piece) => piece.style))
      .reduce((largest, other) => (other.size > largest.size ? other : largest));
    // The largest style on the line sets its height: size 50 at pitch 1.056 gives 52.8, and the
    // spare 2.8 is split evenly above and below the letters.
    const height = style.size * pitch;
    const direction = directionLevels(content.text.slice(paragraph.start, paragraph.end));
    // Within a paragraph a line ends where the next begins, so spaces trimmed for drawing still
    // belong to a line's range.
    const next = filled[index + 1];
    const line = {
      top,
      height,
      baseline: top + (height - style.size) / 2 + style.size * fontAscentRatio(style),
      x: 0,
      width: widthOf(stretched),
      segments: placeSegments(stretched, 0, 0, paragraph.start, direction),
      start: index ? startOf(words) : 0,
      end: next?.paragraph === paragraph ? startOf(next.words) : paragraph.end,
      style,
      rightToLeft: direction?.base === 1,
      column: { x: 0, width },
    };
    top += height;
    return line;
  });
  if (!lines.length) lines.push(emptyLine(layer, pitch, width, content.text.length));
  return {
    width: Math.max(1, ...lines.map((line) => line.width)),
    height:
      Math.max(1, ...lines.map((line) => line.top + line.height)) +
      0.04 * (layer.fontSize || defaultFontSize),
    lines,
    dropCap: null,
    content,
    scale: 1,
  };
}

/** One line for each word that carries meaning, the shortest neighbours joined until few enough are left. */
function shareOut(words: Words): Words[] {
  const groups: MeasuredWord[][] = [];
  let open = false;
  for (const word of words) {
    // A space stays with the group before it and leaves `open` as it was, so a small word still
    // reaches past the space to the next word. "the art of war" becomes "the art" and "of war".
    const group = groups.at(-1);
    if (group && (open || word.space)) group.push(word);
    else groups.push([word]);
    if (!word.space)
      open = joiners.has(
        textOf(word)
          .toLowerCase()
          .replace(/[^\p{L}&]/gu, ""),
      );
  }
  // Small words at the very end have no word after them: they stay with the one before.
  if (open && groups.length > 1) groups.at(-2)!.push(...groups.pop()!);
  // Only neighbours merge, which keeps the reading order. Lengths 4, 4, 3, 6, 2, 5 have pair sums
  // 8, 7, 9, 8, 7; the first 7 wins, so the second and third groups join.
  while (groups.length > mostLines) {
    const lengths = groups.map(lengthOf);
    let shortest = 0;
    for (let index = 1; index < groups.length - 1; index += 1) {
      if (lengths[index] + lengths[index + 1] < lengths[shortest] + lengths[shortest + 1]) shortest = index;
    }
    groups.splice(shortest, 2, [...groups[shortest], ...groups[shortest + 1]]);
  }
  return groups;
}

const textOf = (word: MeasuredWord): string => word.pieces.map((piece) => piece.text).join("");

const startOf = (words: Words): number => words[0].pieces[0].start;

/**
 * Counts code points plus one for each word, and skips the space entries: "of war" is 3 + 4 = 7.
 */
const lengthOf = (words: Words): number =>
  words.reduce((sum, word) => sum + (word.space ? 0 : [...textOf(word)].length + 1), 0);

/**
 * Measures anew instead of multiplying widths, since small capitals don't grow evenly. Letter
 * spacing grows by the same factor. The map is keyed by style object, so pieces sharing one also
 * share the enlarged style and ruler.
 */
function stretch(layer: Layer, words: Words, factor: number): MeasuredWord[] {
  const styles = new Map<RunStyle, { style: RunStyle; ruler: Ruler }>();
  const stretched = (style: RunStyle) => {
    let known = styles.get(style);
    if (!known) {
      const larger = { ...style, size: style.size * factor, spacing: style.spacing * factor };
      styles.set(style, (known = { style: larger, ruler: rulerFor(layer, larger) }));
    }
    return known;
  };
  return words.map((word) =>
    makeWord(
      word.pieces.map((piece) => {
        const { style, ruler } = stretched(piece.style);
        return makePiece(piece.start, piece.text, style, ruler);
      }),
      word.space,
    ),
  );
}

/** An empty text still has a line for the caret. */
function emptyLine(layer: Layer, pitch: number, width: number, end: number): LayoutLine {
  const style = resolveRunStyle(layer);
  const height = style.size * pitch;
  return {
    top: 0,
    height,
    baseline: (height - style.size) / 2 + style.size * fontAscentRatio(style),
    x: 0,
    width: 0,
    segments: [],
    start: 0,
    end,
    style,
    rightToLeft: false,
    column: { x: 0, width },
  };
}
