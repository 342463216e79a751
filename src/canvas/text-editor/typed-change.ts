export interface TypedChange {
  /** The replaced stretch of the old text */
  readonly start: number;
  readonly end: number;
  readonly text: string;
}

/** What became of a text in a field: typed and pasted text ends at the caret. */
export function typedChange(before: string, after: string, caret: number): TypedChange {
  let kept = before.endsWith(after.slice(caret)) ? after.length - caret : 0;
  const most = Math.min(before.length, after.length) - kept;
  let start = 0;
  while (start < most && before[start] === after[start]) start += 1;
  // A word may be corrected behind the caret.
  while (kept < Math.min(before.length, after.length) - start && before.at(-1 - kept) === after.at(-1 - kept))
    kept += 1;
  return { start, end: before.length - kept, text: after.slice(start, after.length - kept) };
}

export interface Stretch {
  readonly start: number;
  readonly end: number;
}

/** What a double click takes: the word, or the white space or mark, at the offset. */
export function wordAt(text: string, offset: number): Stretch {
  const segmenter = new Intl.Segmenter(undefined, { granularity: "word" });
  const word = segmenter.segment(text).containing(Math.min(offset, text.length - 1));
  return word ? { start: word.index, end: word.index + word.segment.length } : { start: 0, end: 0 };
}

/** The line as it was typed, its break left out. */
export function paragraphAt(text: string, offset: number): Stretch {
  const end = text.indexOf("\n", offset);
  return { start: text.lastIndexOf("\n", offset - 1) + 1, end: end < 0 ? text.length : end };
}
