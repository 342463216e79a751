import { newID } from "../../../base/id.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { withClipped } from "../../../design/clipping-sets.ts";
import { updateArtboardLayers } from "../../../design/document.ts";
import { dropLostClips } from "../../../design/operations/clipping.ts";
import { findArtboard, findLayers, withDescendants } from "../../../design/operations/find.ts";
import { copyLayers, insertLayers } from "../../../design/operations/layers.ts";
import { artboardsShownBy, bringContents } from "../../../design/operations/smart-contents.ts";
import type { Artboard, Design, Layer } from "../../../design/records/index.ts";
import { selectionOf, selectLayers } from "../selection.ts";

/** Copied layers with all below them and what is clipped to them, and the pictures that they show. */
export interface LayerClip {
  readonly layers: readonly Layer[];
  readonly assets: Design["assets"];
  /** Those that bound texts and covers tell of */
  readonly books?: Design["books"];
  /** What smart objects among the layers show; only while it is known */
  readonly contents?: readonly Artboard[];
  /** Size of the artboard that they come from, and its id while it is known */
  readonly board: Pick<Artboard, "width" | "height"> & { readonly id?: string };
}

export function clipOfSelection(editor: Editor): LayerClip | null {
  const { doc, board, ids } = selectionOf(editor);
  if (!ids.length) return null;
  const layers = findLayers(board.layers, withDescendants(board.layers, withClipped(board.layers, ids)));
  const contents = artboardsShownBy(layers, doc.artboards);
  const shown = [...layers, ...contents.flatMap((artboard) => artboard.layers)];
  const used = shown.flatMap(({ assetID }) => assetID ?? []);
  const assets = Object.fromEntries(used.flatMap((id) => (doc.assets[id] ? [[id, doc.assets[id]]] : [])));
  const told = new Set(shown.map(({ bind }) => bind?.bookID));
  const books = Object.fromEntries(Object.entries(doc.books ?? {}).filter(([id]) => told.has(id)));
  return {
    layers,
    assets,
    books,
    contents,
    board: { id: board.id, width: board.width, height: board.height },
  };
}

/** Pictures whose ids stand for others in that design get new ones, or pasting would change what it shows. */
function withOwnPictures(clip: LayerClip, { assets }: Design): LayerClip {
  const taken = Object.entries(clip.assets).filter(([id, { src }]) => assets[id] && assets[id].src !== src);
  if (!taken.length) return clip;
  const ids = new Map(taken.map(([id]) => [id, `${id}:${newID()}`]));
  const own = <Id extends string | undefined>(id: Id) => (id && ids.get(id)) ?? id;
  const renamed = (list: readonly Layer[]) =>
    list.map((layer) => (ids.has(layer.assetID ?? "") ? { ...layer, assetID: own(layer.assetID) } : layer));
  return {
    ...clip,
    layers: renamed(clip.layers),
    ...(clip.contents && {
      contents: clip.contents.map((artboard) => ({ ...artboard, layers: renamed(artboard.layers) })),
    }),
    assets: Object.fromEntries(
      Object.entries(clip.assets).map(([id, asset]) => [own(id), { ...asset, id: own(asset.id) }]),
    ),
  };
}

/** Pixels right and down, so that a copy doesn't hide what it was copied from */
const offset = 24;

/** Everything keeps its size and its distance from the artboard's corner in pixels, also on a page of another size. */
export function pasteLayers(editor: Editor, clip: LayerClip): void {
  const { doc, board } = selectionOf(editor);
  const { layers, assets, books, contents = [], board: source } = withOwnPictures(clip, doc);
  const ids = new Set(layers.map(({ id }) => id));
  const tops = layers.filter(({ parent }) => !parent || !ids.has(parent));
  if (!tops.length) return;
  const away = source.id === board.id ? offset : 0;
  const from = { x: board.x, y: board.y, width: source.width, height: source.height };
  const { copies, newIDs } = copyLayers(
    layers,
    tops.map(({ id }) => id),
    from,
    board,
    away,
    away,
  );
  const next = {
    ...doc,
    assets: { ...doc.assets, ...assets },
    // What the design tells of a book itself stays.
    ...(books && Object.keys(books).length && { books: { ...books, ...doc.books } }),
  };
  // In the design that they come from, the copies go on showing the same artboard.
  const foreign = contents.filter(({ id }) => !doc.artboards.some((own) => own.id === id));
  const complete = bringContents(next, copies, foreign);
  const inserted = insertLayers(complete.doc, board.id, complete.layers);
  const pasted = updateArtboardLayers(inserted, board.id, (all) => dropLostClips(layers, all, newIDs));
  editor.commit(pasted);
  const wholes = findLayers(findArtboard(pasted, board.id)!.layers, newIDs.values());
  selectLayers(
    editor,
    board.id,
    wholes.flatMap(({ id, parent, clip }) => (parent || clip ? [] : id)),
  );
}
