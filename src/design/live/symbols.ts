import { newID } from "../../base/id.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboardLayers } from "../document.ts";
import { layerRectPx } from "../geometry.ts";
import { replaceLayers } from "../layer-tree.ts";
import { findArtboard, findLayers } from "../operations/find.ts";
import { groupLayers } from "../operations/grouping.ts";
import { cloneLayers, insertLayers, updateLayers } from "../operations/layers.ts";
import type { Design } from "../records/index.ts";
import { copiesOf } from "./sync-live-objects.ts";

/** Makes the layers the first copy of a new symbol. A group that is already live is wrapped, and stays what it is. */
export function createSymbol(
  design: Design,
  boardID: string,
  ids: readonly string[],
  name: string,
): { doc: Design; id: string | null } {
  const [only, ...others] = findLayers(findArtboard(design, boardID)?.layers ?? [], ids);
  const isLive = only && (only.symbolID || only.repeat || only.blendSpec || only.qr);
  const plain = only?.kind === "group" && !others.length && !isLive;
  const grouped = plain ? { doc: design, id: only.id } : groupLayers(design, boardID, ids);
  if (!grouped.id) return { doc: design, id: null };
  const symbolID = newID();
  const doc = updateLayers(grouped.doc, boardID, [grouped.id], { symbolID, name });
  return { doc: { ...doc, symbols: [...(doc.symbols ?? []), { id: symbolID, name }] }, id: grouped.id };
}

/** Pixels that a copy lies beside the middle, or beside the one before it: laid over that, it would not be seen. */
const aside = 30;

/** A new copy in the middle of the artboard, beside those that lie there already */
export function placeSymbol(
  design: Design,
  boardID: string,
  symbolID: string,
): { doc: Design; id: string | null } {
  const target = findArtboard(design, boardID);
  const all = copiesOf(design, symbolID);
  const [copy] = all;
  if (!target || !copy) return { doc: design, id: null };
  const { board, group } = copy;
  const { cx, cy } = layerRectPx(board, group);
  const taken = all
    .filter((other) => other.board.id === boardID)
    .map(({ group: other }) => layerRectPx(target, other));
  const middle = { x: target.x + target.width / 2, y: target.y + target.height / 2 };
  let more = board.id === boardID ? aside : 0;
  while (taken.some((rect) => Math.hypot(rect.cx - middle.x - more, rect.cy - middle.y - more) < aside / 2))
    more += aside;
  const dx = middle.x + more - cx;
  const dy = middle.y + more - cy;
  const copies = cloneLayers(board.layers, [group.id], board, target, dx, dy);
  const top = copies.find(({ parent }) => !parent)!;
  // The copy that it is made from may be hidden, or in a frame: then the new one would not be seen.
  const seen = { hidden: undefined, clip: undefined, maskOnly: undefined, locked: false };
  const placed = copies.map((layer) => (layer === top ? patchRecord(layer, seen) : layer));
  return { doc: insertLayers(design, boardID, placed), id: top.id };
}

export const renameSymbol = (design: Design, symbolID: string, name: string): Design => ({
  ...design,
  symbols: design.symbols?.map((symbol) => (symbol.id === symbolID ? { ...symbol, name } : symbol)),
});

/** The layers follow no symbol any more. */
export function detachSymbolInstances(design: Design, boardID: string, ids: readonly string[]): Design {
  return updateArtboardLayers(design, boardID, (layers) =>
    replaceLayers(layers, new Set(ids), (layer) => patchRecord(layer, { symbolID: undefined })),
  );
}

/** Its copies stay, as ordinary groups. */
export function deleteSymbol(design: Design, symbolID: string): Design {
  let doc: Design = { ...design, symbols: design.symbols?.filter(({ id }) => id !== symbolID) };
  for (const { board, group } of copiesOf(design, symbolID))
    doc = detachSymbolInstances(doc, board.id, [group.id]);
  return doc;
}
