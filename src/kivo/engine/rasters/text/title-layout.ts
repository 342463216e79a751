import { foreignText } from "../../../../design/text/foreign-text.ts";
import { letterEnds, wordsOf } from "../../../../design/text/words.ts";
import { directionLevels, visualOrder } from "../../../../render/text/bidi.ts";
import { cssFont } from "../../../../render/text/fonts/css-font.ts";
import { fontGeneration } from "../../../../render/text/fonts/font-changes.ts";
import { joinedEnd } from "../../../../render/text/measure.ts";
import type { TextContent } from "../../../model/records/contents.ts";

type TextStyle = Pick<TextContent, "font" | "weight" | "italic" | "size">;

/** What moves as one: a letter as readers see it, or a whole word where letters join */
export interface TitleLetter {
  readonly text: string;
  /** From the left end of its line, in project pixels as all lengths here */
  readonly x: number;
  readonly width: number;
  readonly rightToLeft: boolean;
  /** Counted in its line, which is how words arrive */
  readonly word: number;
  readonly wordMiddle: number;
  readonly wordWidth: number;
  /** Its place in the line from left to right */
  readonly place: number;
}

export interface TitleLine {
  /** In reading order */
  readonly letters: readonly TitleLetter[];
  readonly width: number;
  readonly y: number;
}

export interface TitleLayout {
  readonly lines: readonly TitleLine[];
  readonly width: number;
  readonly height: number;
  /** Letters of all lines, spaces included */
  readonly count: number;
}

const mostLayouts = 300;
/** Letters that are measured together */
const mostMeasured = 60;
const layouts = new Map<string, TitleLayout>();
let generation = -1;

let measuring: OffscreenCanvasRenderingContext2D | null = null;

export function setTitleFont(context: OffscreenCanvasRenderingContext2D, style: TextStyle): void {
  const { font, weight, italic, size } = style;
  const slant = italic ? "italic" : "normal";
  context.font = cssFont({ fontFamily: font, fontWeight: weight, fontStyle: slant }, size);
  // Letters stand where the layout has them at every size, also between two pixels.
  context.textRendering = "geometricPrecision";
  // They are drawn one by one, where a ligature would only take room from them: any spacing switches those off.
  context.letterSpacing = "0.001px";
  context.textBaseline = "alphabetic";
}

/** Pasted from slides, a text has line ends of another kind. */
export const shownWords = ({ text, upper }: Pick<TextContent, "text" | "upper">): string =>
  foreignText(upper ? text.toUpperCase() : text);

export function layoutTitle(content: TextContent): TitleLayout {
  const { text, font, weight, size, italic, upper, tracking, lineHeight, boxWidth, strokeWidth } = content;
  if (generation !== fontGeneration() || layouts.size > mostLayouts) layouts.clear();
  generation = fontGeneration();
  const looks = [font, weight, size, italic, upper, tracking, lineHeight, boxWidth, strokeWidth];
  const key = `${looks.join("|")}|${text}`;
  let layout = layouts.get(key);
  if (!layout) layouts.set(key, (layout = layOut(content)));
  return layout;
}

function layOut(content: TextContent): TitleLayout {
  measuring ??= new OffscreenCanvas(4, 4).getContext("2d")!;
  const context = measuring;
  setTitleFont(context, content);
  // Outlines grow into the space between words, which gets it back.
  const outlined = 1.5 * content.strokeWidth;
  const measure = (text: string) => context.measureText(text).width + outlined * (text.split(" ").length - 1);
  const gap = (content.tracking * content.size) / 1000;
  const advance = content.size * content.lineHeight;
  const lines = shownWords(content)
    .split("\n")
    .flatMap((paragraph) => linesOf(paragraph, content.boxWidth, gap, measure))
    .map((line, index): TitleLine => ({ ...setLine(line, gap, measure), y: index * advance }));
  return {
    lines,
    width: Math.max(1, ...lines.map((line) => line.width)),
    height: lines.length * advance,
    count: lines.reduce((count, line) => count + line.letters.length, 0),
  };
}

interface Unit {
  readonly text: string;
  readonly level: number;
}

/** Breaks a paragraph where the next word would stand out of the box; a word wider than the box stays whole. */
function linesOf(
  paragraph: string,
  boxWidth: number,
  gap: number,
  measure: (text: string) => number,
): Unit[][] {
  const direction = directionLevels(paragraph);
  const unitsOf = (start: number, end: number) =>
    joinedUnits(paragraph.slice(start, end), (at) => direction?.levels[start + at] ?? 0);
  if (!boxWidth) return [unitsOf(0, paragraph.length)];
  const lines: Unit[][] = [];
  let start = 0;
  let inked = 0;
  for (const word of wordsOf(paragraph)) {
    if (word.space) continue;
    const line = paragraph.slice(start, word.end);
    if (inked > start && measure(line) + gap * (letterEnds(line).length - 1) > boxWidth) {
      lines.push(unitsOf(start, inked));
      start = word.start;
    }
    inked = word.end;
  }
  lines.push(unitsOf(start, paragraph.length));
  return lines;
}

/** Cuts a line into what moves as one. */
function joinedUnits(line: string, levelAt: (offset: number) => number): Unit[] {
  const units: Unit[] = [];
  let start = 0;
  for (const end of letterEnds(line)) {
    const text = line.slice(start, end);
    const last = units.at(-1);
    if (last && joinedEnd.test(last.text) && joinedEnd.test(text))
      units[units.length - 1] = { ...last, text: last.text + text };
    else units.push({ text, level: levelAt(start) });
    start = end;
  }
  return units;
}

function setLine(
  units: readonly Unit[],
  gap: number,
  measure: (text: string) => number,
): Omit<TitleLine, "y"> {
  let word = 0;
  const words = units.map(({ text }, index) => {
    if (index && !text.trim() && units[index - 1].text.trim()) word += 1;
    return word;
  });
  const runs: { readonly level: number; readonly from: number; to: number }[] = [];
  for (const [index, { level }] of units.entries()) {
    const run = runs.at(-1);
    if (run?.level === level) run.to = index + 1;
    else runs.push({ level, from: index, to: index + 1 });
  }
  const letters: Omit<TitleLetter, "wordMiddle" | "wordWidth">[] = [];
  let left = 0;
  let place = 0;
  for (const { level, from, to } of visualOrder(runs)) {
    const rightToLeft = level % 2 === 1;
    const length = to - from;
    const ends = endsOf(units.slice(from, to), measure);
    const width = ends[length - 1] + gap * (length - 1);
    for (let k = 0; k < length; k += 1) {
      const { text } = units[from + k];
      const end = ends[k] + gap * k;
      // Counted back from its end: a pair that stands closer moves the second letter, not the third.
      const wide = measure(text);
      letters[from + k] = {
        text,
        x: left + (rightToLeft ? width - end : end - wide),
        width: wide,
        rightToLeft,
        word: words[from + k],
        place: place + (rightToLeft ? length - 1 - k : k),
      };
    }
    left += width + gap;
    place += length;
  }
  return { letters: withWords(letters), width: Math.max(0, left - gap) };
}

/** Where letters end that follow each other. With all before them measured, pairs stand as close as they should. */
function endsOf(units: readonly Unit[], measure: (text: string) => number): number[] {
  const ends: number[] = [];
  let [word, start] = ["", 0];
  for (const { text } of units) {
    word += text;
    const end = start + measure(word);
    ends.push(end);
    // Measured anew from each space: a pasted chapter would take minutes.
    if (!text.trim() || word.length > mostMeasured) [word, start] = ["", end];
  }
  return ends;
}

/** Tells each letter where its word stands. */
function withWords(letters: readonly Omit<TitleLetter, "wordMiddle" | "wordWidth">[]): TitleLetter[] {
  const ends: [left: number, right: number][] = [];
  for (const { text, word, x, width } of letters) {
    const [left, right] = ends[word] ?? [x, x + width];
    if (text.trim()) ends[word] = [Math.min(left, x), Math.max(right, x + width)];
  }
  return letters.map((letter) => {
    const [left, right] = ends[letter.word] ?? [letter.x, letter.x + letter.width];
    return { ...letter, wordMiddle: (left + right) / 2, wordWidth: right - left };
  });
}
