export interface TypedChange {
  /** The replaced stretch of the old text */
  readonly start: number;
  readonly end: number;
  readonly text: string;
}

/** What became of a text in a field: typed and pasted text ends at the caret, and takes the place of selected words. */
export function typedChange(
  before: string,
  after: string,
  caret: number,
  selected: readonly [start: number, end: number] = [0, 0],
): TypedChange {
  const [first, last] = selected;
  const typed = after.length - before.length + last - first;
  // What is typed may begin or end like what it replaces.
  const replaced = first < last && typed >= 0 && after.startsWith(before.slice(0, first));
  if (replaced && after.endsWith(before.slice(last)))
    return { start: first, end: last, text: after.slice(first, first + typed) };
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

/** The line as it was typed, its break left out. */
export function paragraphAt(text: string, offset: number): Stretch {
  const end = text.indexOf("\n", offset);
  return { start: text.lastIndexOf("\n", offset - 1) + 1, end: end < 0 ? text.length : end };
}
