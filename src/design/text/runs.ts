import type { Layer, TextRun, TextRunStyle } from "../records/index.ts";

/** Every key of a run's style; merging, copying and comparing go over exactly these. */
export const runStyleKeys = [
  "fontFamily",
  "fontWeight",
  "fontStyle",
  "fontSize",
  "color",
  "underline",
  "strike",
  "letterSpacing",
  "shift",
  "highlight",
  "caps",
] as const satisfies readonly (keyof TextRunStyle)[];

/** A key that is present without a value removes that key. */
export type RunStylePatch = { readonly [Key in keyof TextRunStyle]?: TextRunStyle[Key] | undefined };

/** Runs count only while they spell the text; otherwise the text is one run without a style of its own. */
export function layerRuns(
  layer: Pick<Layer, "runs" | "text">,
  text: string = layer.text ?? "",
): readonly TextRun[] {
  if (layer.runs?.length && textOfRuns(layer.runs) === text) return layer.runs;
  return text ? [{ text }] : [];
}

/** The form in which an edit is written back to a layer. */
export function packRuns(runs: readonly TextRun[]): { text: string; runs?: readonly TextRun[] } {
  const merged = mergeRuns(runs);
  const text = textOfRuns(merged);
  return hasStyledRuns(merged) ? { text, runs: merged } : { text };
}

/** Drops empty runs and joins neighbours of one style. */
export function mergeRuns(runs: readonly TextRun[]): readonly TextRun[] {
  const merged: TextRun[] = [];
  for (const run of runs) {
    if (!run.text) continue;
    const last = merged.at(-1);
    if (last && sameRunStyle(last, run)) merged[merged.length - 1] = { ...last, text: last.text + run.text };
    else merged.push({ ...runStyleOf(run), text: run.text });
  }
  return merged;
}

export function restyleRunRange(
  runs: readonly TextRun[],
  start: number,
  end: number,
  patch: RunStylePatch,
): readonly TextRun[] {
  if (end <= start) return runs;
  const { before, within, after } = cutRuns(runs, start, end);
  const restyled = within.map((run) => ({ ...runStyleOf({ ...run, ...patch }), text: run.text }));
  return mergeRuns([...before, ...restyled, ...after]);
}

/** New text takes the style of the first character it replaces, or of the one before the caret. */
export function replaceRunRange(
  runs: readonly TextRun[],
  start: number,
  end: number,
  text: string,
): readonly TextRun[] {
  const style = runStyleAt(runs, start, end > start ? start + 1 : start);
  const { before, after } = cutRuns(runs, start, Math.max(start, end));
  return mergeRuns([...before, { ...style, text }, ...after]);
}

/** Words with styles of their own in place of the range */
export function insertRuns(
  runs: readonly TextRun[],
  start: number,
  end: number,
  words: readonly TextRun[],
): readonly TextRun[] {
  const { before, after } = cutRuns(runs, start, end);
  return mergeRuns([...before, ...words, ...after]);
}

/** The runs of a range alone */
export const runsWithin = (runs: readonly TextRun[], start: number, end: number): readonly TextRun[] =>
  cutRuns(runs, start, end).within;

/** What all characters of the range share; a caret reads the character before it. */
export function runStyleAt(runs: readonly TextRun[], start: number, end: number): TextRunStyle {
  const from = end > start ? start : Math.max(0, start - 1);
  const to = end > start ? end : from + 1;
  const styles = cutRuns(runs, from, to).within.map(runStyleOf);
  const [first, ...others] = styles;
  if (!first) return runs[0] ? runStyleOf(runs[0]) : {};
  const agreed = runStyleKeys.filter((key) => others.every((other) => other[key] === first[key]));
  return pickStyle(first, agreed);
}

export const runStyleOf = (run: RunStylePatch): TextRunStyle => pickStyle(run, runStyleKeys);

export const sameRunStyle = (a: RunStylePatch, b: RunStylePatch): boolean =>
  runStyleKeys.every((key) => (a[key] ?? null) === (b[key] ?? null));

export const hasStyledRuns = (runs: readonly TextRun[]): boolean =>
  runs.some((run) => runStyleKeys.some((key) => run[key] != null));

export const textOfRuns = (runs: readonly TextRun[]): string => runs.map((run) => run.text).join("");

const pickStyle = (style: RunStylePatch, keys: readonly (keyof TextRunStyle)[]): TextRunStyle =>
  Object.fromEntries(keys.filter((key) => style[key] != null).map((key) => [key, style[key]]));

/** The runs in three parts, those across a border cut in two. */
function cutRuns(runs: readonly TextRun[], start: number, end: number) {
  const before: TextRun[] = [];
  const within: TextRun[] = [];
  const after: TextRun[] = [];
  let offset = 0;
  for (const run of runs) {
    const piece = (list: TextRun[], from: number, to: number) => {
      const text = run.text.slice(Math.max(0, from - offset), Math.max(0, to - offset));
      if (text) list.push({ ...run, text });
    };
    piece(before, 0, start);
    piece(within, start, end);
    piece(after, end, Number.POSITIVE_INFINITY);
    offset += run.text.length;
  }
  return { before, within, after };
}
