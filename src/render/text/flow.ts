import { clamp } from "../../base/maths.ts";
import type { Layer } from "../../design/records/index.ts";
import { directionLevels } from "./bidi.ts";
import { textContent } from "./content.ts";
import { placeDropCap } from "./drop-cap.ts";
import {
  breakParagraph,
  type MeasuredParagraph,
  type MeasuredWord,
  measureParagraphs,
  widthOf,
} from "./line-breaks.ts";
import { fontAscentRatio, fontPixels } from "./measure.ts";
import { defaultFontSize, defaultLineHeight, type RunStyle, resolveRunStyle } from "./run-style.ts";
import { placeSegments } from "./segments.ts";
import type { DropCapPlacement, LayoutLine, TextLayout } from "./text-layout.ts";

interface FlowLine {
  readonly words: readonly MeasuredWord[];
  readonly start: number;
  readonly end: number;
  /** Of a paragraph's first line */
  readonly indent: number;
  readonly besideCap: boolean;
  readonly width: number;
  readonly height: number;
  readonly spaceAfter: number;
  /** Below the line's top */
  readonly baseline: number;
  readonly style: RunStyle;
  readonly lastOfParagraph: boolean;
  readonly paragraph: MeasuredParagraph;
}

interface Flow {
  readonly lines: readonly FlowLine[];
  readonly dropCap: DropCapPlacement | null;
  /** What the drop cap keeps free beside it */
  readonly dropCapRoom: number;
  readonly places: readonly { readonly column: number; readonly top: number }[];
  readonly columnWidth: number;
  readonly columnStep: number;
  readonly height: number;
}

/** Text that runs from line to line, and from column to column. `plain` text is in the layer's one style. */
export function layoutFlow(layer: Layer, text: string, width: number, plain = false): TextLayout {
  const content = textContent(layer, text, plain);
  const flow = arrangeFlow(layer, content, width, plain);
  const auto = layer.textSizing === "auto";
  const levels = new Map<MeasuredParagraph, ReturnType<typeof directionLevels>>();
  const directionOf = (paragraph: MeasuredParagraph) => {
    if (!levels.has(paragraph)) {
      levels.set(paragraph, directionLevels(content.text.slice(paragraph.start, paragraph.end)));
    }
    return levels.get(paragraph) ?? null;
  };
  const capAtRight = flow.dropCap !== null && directionOf(flow.lines[0].paragraph)?.base === 1;
  const lines = flow.lines.map((line, index): LayoutLine => {
    const { paragraph } = line;
    const direction = directionOf(paragraph);
    const rightToLeft = direction?.base === 1;
    const { column, top } = flow.places[index];
    const room = line.besideCap ? flow.dropCapRoom : 0;
    const free = (auto ? width : flow.columnWidth) - room - line.indent - line.width;
    const gaps = line.words.filter((word) => word.space).length;
    const justified = !plain && !auto && layer.textAlign === "justify" && !line.lastOfParagraph && gaps > 0;
    // An indent lies where the line begins to be read, the capital where its own paragraph begins.
    const start = column * flow.columnStep + (capAtRight ? 0 : room) + (rightToLeft ? 0 : line.indent);
    const x = justified ? start : start + alignedShift(layer, free, auto, rightToLeft);
    const extraGap = justified ? Math.max(0, free) / gaps : 0;
    const segments = placeSegments(line.words, x, extraGap, paragraph.start, direction);
    return {
      top,
      height: line.height,
      baseline: top + line.baseline,
      x,
      width: justified ? line.width + Math.max(0, free) : line.width,
      segments,
      start: line.start,
      end: line.end,
      style: line.style,
      rightToLeft,
      column: { x: column * flow.columnStep, width: auto ? width : flow.columnWidth },
    };
  });
  const right = auto
    ? Math.max(...flow.lines.map((line) => line.indent + line.width))
    : Math.max(...lines.map((line) => line.x + line.width));
  const dropCap =
    flow.dropCap && capAtRight
      ? { ...flow.dropCap, x: flow.columnWidth - flow.dropCap.width, rightToLeft: true }
      : flow.dropCap;
  return {
    width: Math.max(1, right, capAtRight ? flow.columnWidth : flow.dropCapRoom),
    height: flow.height,
    lines,
    dropCap,
    content,
    scale: 1,
  };
}

/** The height alone, without placing the letters. */
export const flowHeight = (layer: Layer, text: string, width: number): number =>
  arrangeFlow(layer, textContent(layer, text, false), width, false).height;

export function columnsOf(layer: Layer, width: number): { count: number; width: number; gap: number } {
  const count = layer.textSizing === "auto" ? 1 : clamp(Math.round(layer.columns || 1), 1, 6);
  const gap = layer.columnGap ?? Math.round((layer.fontSize || defaultFontSize) * 1.2);
  return { count, gap, width: Math.max(1, (width - gap * (count - 1)) / count) };
}

function arrangeFlow(
  layer: Layer,
  content: ReturnType<typeof textContent>,
  width: number,
  plain: boolean,
): Flow {
  const size = layer.fontSize || defaultFontSize;
  const lineHeight = layer.lineHeight || defaultLineHeight;
  const auto = layer.textSizing === "auto";
  const columns = plain ? { count: 1, width, gap: 0 } : columnsOf(layer, width);
  const paragraphs = measureParagraphs(layer, content);
  const capLines = plain || auto ? 0 : dropCapLines(layer);
  const cap = capLines ? placeDropCap(layer, paragraphs[0], capLines) : null;
  if (cap) paragraphs[0] = cap.paragraph;
  const dropCapRoom = cap?.room ?? 0;
  // Letters are drawn in steps of size: a text that is scaled as a whole breaks where it did.
  const evenly = fontPixels(size) / Math.max(1, size);

  let paragraphTop = 0;
  let besideBottom = 0;
  const lines = paragraphs.flatMap((paragraph, index) => {
    const top = paragraphTop;
    const besideCap = (line: number) => cap !== null && top + line * size * lineHeight < cap.besideTo;
    const indent = (line: number) =>
      line === 0 && !plain && !(index === 0 && capLines) ? (layer.firstIndent ?? 0) : 0;
    const room = (line: number) =>
      auto
        ? Number.POSITIVE_INFINITY
        : evenly * (columns.width - indent(line) - (besideCap(line) ? dropCapRoom : 0));
    const broken = breakParagraph(paragraph.words, room, plain);
    return broken.map((words, line): FlowLine => {
      const lastOfParagraph = line === broken.length - 1;
      const { style, size: largest } = largestStyle(layer, words);
      const height = largest * lineHeight;
      const spaceAfter = lastOfParagraph && !plain ? (layer.paragraphSpacing ?? 0) : 0;
      if (besideCap(line)) besideBottom = paragraphTop + height;
      paragraphTop += height + spaceAfter;
      const next = broken[line + 1]?.[0]?.pieces[0];
      return {
        words,
        start: line ? words[0].pieces[0].start : paragraph.start,
        end: next?.start ?? paragraph.end,
        indent: indent(line),
        besideCap: besideCap(line),
        width: widthOf(words),
        height,
        spaceAfter,
        baseline: (height - largest) / 2 + largest * fontAscentRatio(style),
        style,
        lastOfParagraph,
        paragraph,
      };
    });
  });

  const dropCapBottom = cap ? cap.placement.baseline + 0.25 * cap.placement.size : 0;
  const columnHeight =
    columns.count > 1
      ? balancedHeight(lines, columns.count, Math.max(dropCapBottom, besideBottom), size * lineHeight)
      : null;
  const places = columnPlaces(lines, columnHeight, columns.count);
  const bottom = Math.max(...lines.map((line, index) => places[index].top + line.height));
  return {
    lines,
    dropCap: cap?.placement ?? null,
    dropCapRoom,
    places,
    columnWidth: columns.width,
    columnStep: columns.width + columns.gap,
    height: Math.max(dropCapBottom, bottom, size * lineHeight) + 0.12 * size,
  };
}

function dropCapLines(layer: Layer): number {
  const lines = layer.dropCap?.lines ?? 0;
  return lines > 1 ? Math.min(8, Math.round(lines)) : 0;
}

function largestStyle(layer: Layer, words: readonly MeasuredWord[]): { style: RunStyle; size: number } {
  let style: RunStyle | null = null;
  for (const word of words) {
    for (const piece of word.pieces) if (!style || piece.style.size > style.size) style = piece.style;
  }
  style ??= resolveRunStyle(layer);
  return { style, size: style.size };
}

/** Lines go down a column and on to the next; the last one takes all that is left. */
function columnPlaces(lines: readonly FlowLine[], columnHeight: number | null, columns: number) {
  let column = 0;
  let top = 0;
  return lines.map((line) => {
    const full = columnHeight !== null && top > 0 && top + line.height > columnHeight + 0.5;
    if (full && column < columns - 1) {
      column += 1;
      top = 0;
    }
    const place = { column, top };
    top += line.height + line.spaceAfter;
    return place;
  });
}

/** The lowest height, in quarters of a line, at which the columns hold all lines. */
function balancedHeight(
  lines: readonly FlowLine[],
  columns: number,
  lowest: number,
  linePitch: number,
): number {
  const total = lines.reduce((sum, line) => sum + line.height + line.spaceAfter, 0);
  let height = Math.max(lowest, total / columns);
  for (let round = 0; round < 400; round += 1) {
    const last = columnPlaces(lines, height, Number.POSITIVE_INFINITY).at(-1);
    if (!last || last.column < columns) break;
    height += Math.max(1, linePitch / 4);
  }
  return height;
}

function alignedShift(layer: Layer, free: number, auto: boolean, rightToLeft: boolean): number {
  // A box of automatic width may lag behind its text: the middle or the right edge then stays in place.
  const space = auto ? free : Math.max(0, free);
  if (layer.textAlign === "center") return space / 2;
  if (layer.textAlign === "right" || (layer.textAlign === "justify" && rightToLeft)) return space;
  return 0;
}
