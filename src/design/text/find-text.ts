import { ancestorGroups } from "../layer-tree.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Design, Layer } from "../records/index.ts";
import { layerRuns, packRuns, replaceRunRange } from "./runs.ts";

export interface TextMatch {
  readonly boardID: string;
  readonly boardName: string;
  readonly layer: Layer;
  /** Of the layer's plain text; the end is the first place after the match */
  readonly start: number;
  readonly end: number;
}

export interface TextSearch {
  readonly text: string;
  readonly matchCase: boolean;
  readonly wholeWords: boolean;
}

/**
 * Every place of the words in texts that may be changed: not in those of a book's data or of a licence, nor in the copies
 * of a repeat, which follow what is repeated.
 */
export function findTextMatches(design: Pick<Design, "artboards">, search: TextSearch): TextMatch[] {
  if (!search.text) return [];
  const pattern = patternOf(search);
  return design.artboards.flatMap(({ id: boardID, name: boardName, layers }) =>
    layers.flatMap((layer) => {
      if (layer.kind !== "text" || !layer.text || layer.bind || layer.licenceLocked) return [];
      if ([layer, ...ancestorGroups(layers, layer)].some(({ repeatCopy }) => repeatCopy)) return [];
      return Array.from(layer.text.matchAll(pattern), ({ 0: found, index: start }) => {
        return { boardID, boardName, layer, start, end: start + found.length };
      });
    }),
  );
}

/** Index of the first match behind a place in a layer's text; the first of all when none follows. */
export function matchBehind(
  { artboards }: Pick<Design, "artboards">,
  matches: readonly TextMatch[],
  layerID: string,
  offset: number,
): number {
  const order = new Map(artboards.flatMap(({ layers }) => layers).map(({ id }, place) => [id, place]));
  const reached = order.get(layerID) ?? -1;
  const next = matches.findIndex(({ layer: { id }, start }) =>
    id === layerID ? start >= offset : order.get(id)! > reached,
  );
  return Math.max(0, next);
}

/** Written with one, seen as the other: words are searched by what they look like unless asked otherwise. */
const alike = ["'‘’", '"“”„', " \u00a0\u202f"];

function patternOf({ text, matchCase, wholeWords }: TextSearch): RegExp {
  const escaped = text.replace(/[\\^$.*+?()[\]{}|/]/g, "\\$&");
  const literal = matchCase
    ? escaped
    : alike.reduce((pattern, signs) => pattern.replace(new RegExp(`[${signs}]`, "g"), `[${signs}]`), escaped);
  const edged = wholeWords ? `(?<![\\p{L}\\p{M}\\p{N}])${literal}(?![\\p{L}\\p{M}\\p{N}])` : literal;
  return new RegExp(edged, matchCase ? "gu" : "giu");
}

/** The replacement takes the style of the first character that it replaces; all other runs keep theirs. */
export function replaceTextMatches(
  design: Design,
  matches: readonly TextMatch[],
  replacement: string,
): Design {
  let next = design;
  for (const id of new Set(matches.map(({ layer }) => layer.id))) {
    const group = matches.filter(({ layer }) => layer.id === id);
    next = updateLayers(next, group[0].boardID, [id], (layer) => {
      // From the last to the first, so that the places of the others stay true
      const runs = group
        .toSorted((a, b) => b.start - a.start)
        .reduce((old, { start, end }) => replaceRunRange(old, start, end, replacement), layerRuns(layer));
      return { runs: undefined, ...packRuns(runs) };
    });
  }
  return next;
}
