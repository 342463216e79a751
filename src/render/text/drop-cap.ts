import type { Layer } from "../../design/records/index.ts";
import { type MeasuredParagraph, makeWord, sliceWord } from "./line-breaks.ts";
import { capHeightRatio, fontAscentRatio, rulerFor } from "./measure.ts";
import { defaultFontSize, defaultLineHeight, type RunStyle } from "./run-style.ts";
import type { DropCapPlacement } from "./text-layout.ts";

/** Opening marks go with the letter or digit that they stand before: those of German, Spanish and Danish, too. */
const capital = /^[\p{Ps}\p{Pi}"'»›¿¡]*(?:\p{L}\p{M}*|\d)/u;

interface DropCapInFlow {
  /** At the left; whoever knows the paragraph's direction moves it */
  readonly placement: DropCapPlacement;
  readonly room: number;
  /** A line that begins above this has the capital beside its letters. */
  readonly besideTo: number;
  readonly paragraph: MeasuredParagraph;
}

/**
 * Takes the capital out of the paragraph and sizes it from the top of the first line's capitals down to the
 * baseline of the last line beside it. Null when the paragraph does not begin with a letter.
 */
export function placeDropCap(
  layer: Layer,
  paragraph: MeasuredParagraph,
  lines: number,
): DropCapInFlow | null {
  const index = paragraph.words.findIndex((word) => !word.space);
  const piece = paragraph.words[index]?.pieces[0];
  const text = piece?.text.match(capital)?.[0];
  if (!piece || !text) return null;
  const { dropCap } = layer;
  const style: RunStyle = {
    ...piece.style,
    family: dropCap?.fontFamily || piece.style.family,
    weight: dropCap?.fontWeight || piece.style.weight,
    color: dropCap?.color || piece.style.color,
    underline: false,
    strike: false,
    shift: undefined,
    highlight: undefined,
    spacing: 0,
  };
  const size = layer.fontSize || defaultFontSize;
  const pitch = size * (layer.lineHeight || defaultLineHeight);
  const firstBaseline = (pitch - size) / 2 + size * fontAscentRatio(piece.style);
  const top = firstBaseline - size * capHeightRatio(piece.style);
  const baseline = firstBaseline + (lines - 1) * pitch;
  const capSize = Math.max(size, (baseline - top) / capHeightRatio(style));
  const width = rulerFor(layer, { ...style, size: capSize }).advance(text);
  const words = [...paragraph.words];
  const rest = sliceWord(words[index], text.length);
  words.splice(index, 1, ...(rest.pieces.length ? [makeWord(rest.pieces, false)] : []));
  return {
    placement: { text, style, x: 0, baseline, size: capSize, width, start: piece.start, rightToLeft: false },
    room: width + (dropCap?.gap ?? 0.25 * size),
    // A tenth of a letter may overlap, so that tightly set lines count as well.
    besideTo: baseline - top - 0.1 * size,
    paragraph: { ...paragraph, words },
  };
}
