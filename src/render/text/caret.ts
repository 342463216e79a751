import type { Layer, Rect } from "../../design/records/index.ts";
import { shownOffset, typedOffset } from "../../design/text/shown-text.ts";
import { letterEnds } from "../../design/text/words.ts";
import { joiner, joinsOn } from "./joining.ts";
import { fontAscentRatio, rulerFor } from "./measure.ts";
import type { RunStyle } from "./run-style.ts";
import type { LayoutLine, TextLayout } from "./text-layout.ts";

/**
 * The caret and the selection in a laid out text, for typing in place. All offsets are those of the typed text,
 * all lengths pixels of the layer's box.
 */
export interface TextCaret {
  readonly x: number;
  readonly top: number;
  readonly height: number;
  /** Index of the line that the caret is on */
  readonly line: number;
}

/** A place between two letters where the caret can stand; `offset` counts shown text. */
interface CaretStop {
  readonly offset: number;
  readonly x: number;
  /** Where the letter before it begins: elsewhere than the last stop where the direction changes */
  readonly from: number;
  /** Of the letter before, which typed letters continue */
  readonly style: RunStyle;
}

const stopsOfLayouts = new WeakMap<TextLayout, CaretStop[][]>();

/** Where lines break without a space, one place ends a line and begins the next: `onLine` tells which is meant. */
export function caretAt(layer: Layer, layout: TextLayout, typed: number, onLine?: number): TextCaret {
  const offset = shownOffset(layout.content, typed);
  const line = lineOf(layout, offset, onLine);
  const { dropCap } = layout;
  if (dropCap && line === 0 && offset < dropCap.start + dropCap.text.length) {
    const before = rulerFor(layer, { ...dropCap.style, size: dropCap.size }).advance(
      dropCap.text.slice(0, Math.max(0, offset - dropCap.start)),
    );
    const x = dropCap.rightToLeft ? dropCap.x + dropCap.width - before : dropCap.x + before;
    return { x, line, ...letterSpan(dropCap.style, dropCap.size, dropCap.baseline) };
  }
  const stops = stopsOf(layer, layout, line);
  const stop = stops.find((place) => place.offset >= offset) ?? stops.at(-1)!;
  return { x: stop.x, line, ...letterSpan(stop.style, stop.style.size, layout.lines[line].baseline) };
}

/** The place nearest to a point of the box, and the line that it is meant on. */
export function placeAtPoint(
  layer: Layer,
  layout: TextLayout,
  x: number,
  y: number,
): { offset: number; line: number } {
  const { dropCap, lines } = layout;
  const onCap = dropCap && x < dropCap.x + dropCap.width && (!dropCap.rightToLeft || x > dropCap.x);
  if (onCap && y < dropCap.baseline) {
    const behind = x > dropCap.x + dropCap.width / 2 !== dropCap.rightToLeft;
    return {
      offset: typedOffset(layout.content, dropCap.start + (behind ? dropCap.text.length : 0)),
      line: 0,
    };
  }
  const beside = (line: LayoutLine) =>
    Math.max(line.column.x - x, x - (line.column.x + line.column.width), 0);
  const above = (line: LayoutLine) => Math.max(line.top - y, y - (line.top + line.height), 0);
  let nearest = 0;
  for (const [index, line] of lines.entries()) {
    const better = beside(line) - beside(lines[nearest]) || above(line) - above(lines[nearest]);
    if (better < 0) nearest = index;
  }
  return { offset: offsetOnLine(layer, layout, nearest, x), line: nearest };
}

/** The place on a line that is nearest to `x`, as the keys for up and down want it. */
export function offsetOnLine(layer: Layer, layout: TextLayout, line: number, x: number): number {
  const { start, end } = layout.lines[line];
  // Where a line breaks at a space, the caret stays before that.
  const atSpace = layout.lines[line + 1]?.start === end && !layout.content.text[end - 1]?.trim();
  const stops = stopsOf(layer, layout, line).filter(
    ({ offset }) => !atSpace || offset < end || offset === start,
  );
  const nearest = stops.reduce((best, stop) => (Math.abs(stop.x - x) < Math.abs(best.x - x) ? stop : best));
  return typedOffset(layout.content, nearest.offset);
}

/** The first and the last place on the line that holds the offset. */
export function lineEndsAt(
  layout: TextLayout,
  typed: number,
  onLine?: number,
): { start: number; end: number } {
  const index = lineOf(layout, shownOffset(layout.content, typed), onLine);
  const line = layout.lines[index];
  const soft = layout.lines[index + 1]?.start === line.end;
  const text = layout.content.text.slice(line.start, line.end);
  const end = soft ? line.start + text.trimEnd().length : line.end;
  return { start: typedOffset(layout.content, line.start), end: typedOffset(layout.content, end) };
}

/** What lies behind the selected words: a bar for each stretch, as high as its line. */
export function selectionBars(layer: Layer, layout: TextLayout, start: number, end: number): Rect[] {
  const from = shownOffset(layout.content, start);
  const to = shownOffset(layout.content, end);
  const bars: Rect[] = [];
  if (to <= from) return bars;
  const { dropCap } = layout;
  if (dropCap && from < dropCap.start + dropCap.text.length && to > dropCap.start) {
    const { top, height } = letterSpan(dropCap.style, dropCap.size, dropCap.baseline);
    bars.push({ x: dropCap.x, y: top, w: dropCap.width, h: height });
  }
  for (const [index, line] of layout.lines.entries()) {
    if (line.start > to || line.end < from) continue;
    const stops = stopsOf(layer, layout, index);
    const inside = stops.slice(1).flatMap((stop, at) => {
      const before = stops[at];
      const covered = before.offset >= from && stop.offset <= to && stop.offset > before.offset;
      return covered ? [{ x: Math.min(stop.from, stop.x), w: Math.abs(stop.from - stop.x) }] : [];
    });
    bars.push(...joinTouching(inside).map(({ x, w }) => ({ x, y: line.top, w, h: line.height })));
    // A selected line break shows as a narrow bar at the line's end.
    const broken = layout.content.text[line.end] === "\n" && from <= line.end && to > line.end;
    if (broken) {
      bars.push({ x: stops.at(-1)!.x, y: line.top, w: 0.25 * line.style.size, h: line.height });
    }
  }
  return bars;
}

function joinTouching(stretches: readonly { x: number; w: number }[]): { x: number; w: number }[] {
  const joined: { x: number; w: number }[] = [];
  for (const { x, w } of [...stretches].sort((a, b) => a.x - b.x)) {
    const last = joined.at(-1);
    if (last && x - (last.x + last.w) < 0.01) last.w = Math.max(last.w, x + w - last.x);
    else joined.push({ x, w });
  }
  return joined;
}

/** A soft break belongs to the line below it, unless the one above is meant. */
const lineOf = ({ lines }: TextLayout, offset: number, onLine = -1): number =>
  lines[onLine]?.end === offset
    ? onLine
    : Math.max(
        0,
        lines.findLastIndex((line) => line.start <= offset),
      );

function letterSpan(style: RunStyle, size: number, baseline: number): { top: number; height: number } {
  return { top: baseline - size * fontAscentRatio(style), height: size };
}

function stopsOf(layer: Layer, layout: TextLayout, index: number): CaretStop[] {
  let all = stopsOfLayouts.get(layout);
  if (!all) stopsOfLayouts.set(layout, (all = []));
  return (all[index] ??= findStops(layer, layout, layout.lines[index]));
}

/** In reading order. */
function findStops(layer: Layer, layout: TextLayout, line: LayoutLine): CaretStop[] {
  const stops: CaretStop[] = [];
  const inOrder = [...line.segments].sort((a, b) => a.start - b.start);
  for (const segment of inOrder) {
    const { style, start, text, width, rightToLeft } = segment;
    const ruler = rulerFor(layer, style);
    const place = (along: number) => (rightToLeft ? segment.x + width - along : segment.x + along);
    let from = place(0);
    if (stops.at(-1)?.offset !== start) stops.push({ offset: start, x: from, from, style });
    let begin = 0;
    for (const end of letterEnds(text)) {
      const leadsOn = joinsOn(text.slice(begin, end), text[end]);
      begin = end;
      const x = place(
        end === text.length ? width : ruler.advance(text.slice(0, end) + (leadsOn ? joiner : "")),
      );
      stops.push({ offset: start + end, x, from, style });
      from = x;
    }
  }
  const last = stops.at(-1) ?? { offset: line.start, x: line.x, from: line.x, style: line.style };
  if (!stops.length) stops.push(last);
  // Spaces at the line's end are not drawn, yet the caret moves over them while they are typed.
  const hidden = layout.content.text.slice(last.offset, line.end);
  const ruler = rulerFor(layer, last.style);
  const [edge, sign] = line.rightToLeft ? [line.x, -1] : [line.x + line.width, 1];
  let from = edge;
  for (let end = 1; end <= hidden.length; end += 1) {
    const x = edge + sign * ruler.advance(hidden.slice(0, end));
    stops.push({ offset: last.offset + end, x, from, style: last.style });
    from = x;
  }
  return stops;
}
