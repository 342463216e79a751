import { type directionLevels, visualOrder } from "./bidi.ts";
import { inWord } from "./joining.ts";
import type { MeasuredWord, Piece } from "./line-breaks.ts";
import { runDrawSize, sameStyle } from "./run-style.ts";
import type { LayoutSegment } from "./text-layout.ts";

/** Joins a line's words to segments and sets them from left to right; every gap is widened by `extraGap`. */
export function placeSegments(
  words: readonly MeasuredWord[],
  left: number,
  extraGap: number,
  paragraphStart: number,
  direction: ReturnType<typeof directionLevels>,
): LayoutSegment[] {
  const joined: (Piece & { readonly level: number; readonly gap: boolean })[] = [];
  for (const word of words) {
    for (const piece of word.pieces.flatMap((whole) => splitByLevel(whole, paragraphStart, direction))) {
      const last = joined.at(-1);
      if (last && !extraGap && last.level === piece.level && sameStyle(last.style, piece.style)) {
        joined[joined.length - 1] = { ...last, text: last.text + piece.text };
      } else {
        joined.push({ ...piece, gap: word.space });
      }
    }
  }
  const shaped = joined.map((piece, place) => ({
    ...piece,
    drawn: direction ? inWord(piece.text, joined[place - 1]?.text, joined[place + 1]?.text) : piece.text,
  }));
  const ordered = direction ? visualOrder(shaped) : shaped;
  let x = left;
  return ordered.map(({ text, drawn, style, ruler, start, level, gap }, index): LayoutSegment => {
    const advance = ruler.advance(drawn) + (gap ? extraGap : 0);
    const segment = {
      text,
      drawn,
      style,
      x,
      width: index === ordered.length - 1 ? advance - ruler.trailing(text) : advance,
      drawSize: runDrawSize(style),
      dy: style.shift === "super" ? -0.36 * style.size : style.shift === "sub" ? 0.14 * style.size : 0,
      start,
      rightToLeft: level % 2 === 1,
    };
    x += advance;
    return segment;
  });
}

function splitByLevel(
  piece: Piece,
  paragraphStart: number,
  direction: ReturnType<typeof directionLevels>,
): (Piece & { readonly level: number })[] {
  if (!direction) return [{ ...piece, level: 0 }];
  const first = piece.start - paragraphStart;
  const parts: (Piece & { level: number })[] = [];
  for (let from = 0; from < piece.text.length; ) {
    const level = direction.levels[first + from];
    let to = from + 1;
    while (to < piece.text.length && direction.levels[first + to] === level) to += 1;
    parts.push({ ...piece, start: piece.start + from, text: piece.text.slice(from, to), level });
    from = to;
  }
  return parts;
}
