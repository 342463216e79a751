import { layersInPaintOrder } from "../layer-tree.ts";
import { withDescendants } from "../operations/find.ts";
import type { Artboard, Layer } from "../records/index.ts";

/** What one copy of a symbol holds, and where */
export interface Artwork {
  readonly board: Artboard;
  readonly group: Layer;
  /** Lowest first; without what repeats and blends make by themselves */
  readonly layers: readonly Layer[];
}

export function artworkOf(board: Artboard, group: Layer, withGenerated = false): Artwork {
  const inside = withDescendants(board.layers, [group.id]);
  const made = withGenerated
    ? []
    : board.layers.filter((layer) => inside.has(layer.id) && (layer.repeatCopy || layer.blendStep));
  const generated = made.length
    ? withDescendants(
        board.layers,
        made.map(({ id }) => id),
      )
    : null;
  const layers = layersInPaintOrder(board.layers).filter(
    ({ id }) => id !== group.id && inside.has(id) && !generated?.has(id),
  );
  return { board, group, layers };
}
