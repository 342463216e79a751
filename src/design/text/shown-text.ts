/** Text as it is shown, with the way back to the text that was typed. */
export interface ShownText {
  readonly text: string;
  /** For each unit of `text` and for its end the offset in the typed text; null: the same offsets. */
  readonly offsets: readonly number[] | null;
}

export const asTyped = (text: string): ShownText => ({ text, offsets: null });

export const typedOffset = ({ offsets }: Pick<ShownText, "offsets">, shown: number): number =>
  offsets ? (offsets[Math.min(shown, offsets.length - 1)] ?? 0) : shown;

/** The shown offset of a typed one; inside what became one letter it is the offset after that letter. */
export function shownOffset({ offsets }: Pick<ShownText, "offsets">, typed: number): number {
  if (!offsets) return typed;
  const index = offsets.findIndex((offset) => offset >= typed);
  return index < 0 ? offsets.length - 1 : index;
}

/** Replaces every match and keeps the offsets true. The pattern must be global. */
export function replaceShown(
  shown: ShownText,
  pattern: RegExp,
  replacement: (match: string, index: number) => string,
): ShownText {
  let text = "";
  let offsets: number[] | null = null;
  let done = 0;
  const keepUntil = (end: number) => {
    if (offsets) for (let index = done; index < end; index += 1) offsets.push(typedOffset(shown, index));
    text += shown.text.slice(done, end);
    done = end;
  };
  for (const { 0: match, index } of shown.text.matchAll(pattern)) {
    const next = replacement(match, index);
    if (next === match) continue;
    if (!offsets && next.length !== match.length) {
      offsets = Array.from({ length: text.length }, (_, at) => typedOffset(shown, at));
    }
    keepUntil(index);
    const length = match.length;
    if (offsets) {
      for (let at = 0; at < next.length; at += 1) {
        offsets.push(typedOffset(shown, index + Math.min(at, length - 1)));
      }
    }
    text += next;
    done = index + length;
  }
  if (!done) return shown;
  keepUntil(shown.text.length);
  if (offsets) offsets.push(typedOffset(shown, shown.text.length));
  return { text, offsets: offsets ?? shown.offsets };
}
