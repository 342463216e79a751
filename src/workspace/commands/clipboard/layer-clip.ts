import { isAlike } from "../../../base/is-alike.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { EditorSession } from "../../../canvas/editor/session.ts";
import { withClipped } from "../../../design/clipping-sets.ts";
import { updateArtboardLayers } from "../../../design/document.ts";
import { artboardRect, rectsOverlap } from "../../../design/geometry.ts";
import { withBroughtSymbolsApart } from "../../../design/live/brought-symbols.ts";
import { type Belongings, belongingsOf, bringBelongings } from "../../../design/operations/belongings.ts";
import { dropLostClips } from "../../../design/operations/clipping.ts";
import { findArtboard, findLayers, withDescendants } from "../../../design/operations/find.ts";
import { copyLayers, insertLayers } from "../../../design/operations/layers.ts";
import { layersBounds } from "../../../design/operations/transform.ts";
import type { Artboard, Layer, Point } from "../../../design/records/index.ts";
import { selectionOf, selectLayers } from "../selection.ts";

/** Copied layers with all below them and what is clipped to them, and what they need of their design */
export interface LayerClip extends Belongings {
  readonly layers: readonly Layer[];
  /** Size of the artboard that they come from; its id and its tab while they are known */
  readonly board: Pick<Artboard, "width" | "height"> & {
    readonly id?: string;
    readonly tab?: WeakRef<EditorSession>;
  };
}

export function clipOfSelection(editor: Editor): LayerClip | null {
  const { doc, board, ids } = selectionOf(editor);
  if (!ids.length) return null;
  const layers = findLayers(board.layers, withDescendants(board.layers, withClipped(board.layers, ids)));
  const { id, width, height } = board;
  const tab = new WeakRef(editor.session);
  return { layers, ...belongingsOf(layers, doc), board: { id, width, height, tab } };
}

/** Pixels right and down, so that a copy doesn't hide what it was copied from */
const offset = 24;

/**
 * Everything keeps its size and its distance from the artboard's corner in pixels, also on a page of another size. What
 * would lie beside a smaller one, where nobody sees it, comes into its middle.
 */
export function pasteLayers(editor: Editor, clip: LayerClip): void {
  const { doc, board } = selectionOf(editor);
  const { layers, contents = [], board: source } = clip;
  const ids = new Set(layers.map(({ id }) => id));
  const tops = layers.filter(({ parent }) => !parent || !ids.has(parent));
  if (!tops.length) return;
  const topIDs = tops.map(({ id }) => id);
  const from = { x: board.x, y: board.y, width: source.width, height: source.height };
  const isHome = source.tab?.deref() === editor.session;
  const away =
    isHome && source.id === board.id
      ? { x: offset, y: offset }
      : ontoPage(board, { ...from, layers }, topIDs);
  const { copies, newIDs } = copyLayers(layers, topIDs, from, board, away.x, away.y);
  // In the design that they come from, the copies go on showing the same artboard. One that was made from the same
  // template or file has an artboard of that id, too, but may show another book on it.
  const foreign = contents.filter(({ id, layers: shown }) => {
    const own = findArtboard(doc, id);
    return !own || !(isHome || isAlike(own.layers, shown));
  });
  const complete = bringBelongings(doc, copies, { ...clip, contents: foreign });
  const inserted = insertLayers(complete.doc, board.id, complete.layers);
  const pasted = updateArtboardLayers(inserted, board.id, (all) => dropLostClips(layers, all, newIDs));
  editor.commit(isHome ? pasted : withBroughtSymbolsApart(doc, pasted));
  const wholes = findLayers(findArtboard(pasted, board.id)!.layers, newIDs.values());
  selectLayers(
    editor,
    board.id,
    wholes.flatMap(({ id, parent, clip }) => (parent || clip ? [] : id)),
  );
}

function ontoPage(
  board: Artboard,
  copied: Parameters<typeof layersBounds>[0],
  ids: readonly string[],
): Point {
  const [page, bounds] = [artboardRect(board), layersBounds(copied, ids)];
  if (!bounds || rectsOverlap(bounds, page)) return { x: 0, y: 0 };
  return {
    x: page.x + page.w / 2 - (bounds.x + bounds.w / 2),
    y: page.y + page.h / 2 - (bounds.y + bounds.h / 2),
  };
}
