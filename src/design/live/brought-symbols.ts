import { newID } from "../../base/id.ts";
import { updateArtboardLayers } from "../document.ts";
import { replaceLayers } from "../layer-tree.ts";
import type { Design } from "../records/index.ts";
import { artworkOf } from "./artwork.ts";
import { placingBetween } from "./placing.ts";
import { copiesOf } from "./sync-live-objects.ts";

/**
 * After layers came in from another design: what was made from the same template or file may know their symbol with
 * another look. Then theirs is a symbol of its own, or they would take on the look of those that are here.
 */
export function withBroughtSymbolsApart(before: Design, after: Design): Design {
  const here = new Set(before.artboards.flatMap(({ layers }) => layers.map(({ id }) => id)));
  let doc = after;
  for (const { id: symbolID } of before.symbols ?? []) {
    const copies = copiesOf(after, symbolID);
    const own = copies.find(({ group }) => here.has(group.id));
    const brought = copies.filter(({ group }) => !here.has(group.id));
    if (!own) continue;
    const look = artworkOf(own.board, own.group);
    if (brought.every(({ board, group }) => placingBetween(look, artworkOf(board, group)))) continue;
    const apart = newID();
    for (const { board, group } of brought)
      doc = updateArtboardLayers(doc, board.id, (layers) =>
        replaceLayers(layers, new Set([group.id]), (layer) => ({ ...layer, symbolID: apart })),
      );
  }
  return doc;
}
