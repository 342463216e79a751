import { type ClippingSet, clippingSets } from "../clipping-sets.ts";
import { artboardRect, commonBounds, rectsOverlap } from "../geometry.ts";
import { joinedPages, pagesOver } from "../joined-pages.ts";
import { createLayer } from "../layer-factory.ts";
import { childLayers, reorderChildren } from "../layer-tree.ts";
import type { Artboard, Layer, Rect } from "../records/index.ts";
import { cloneLayers } from "./layers.ts";
import { layersBounds } from "./transform.ts";

/** Each piece of art of the page, with what it covers on the board; an adjustment works on its own page alone. */
const piecesOf = (board: Artboard): { set: ClippingSet; bounds: Rect }[] =>
  clippingSets(childLayers(board.layers, null)).flatMap((set) => {
    const bounds = set[0].kind === "adjust" ? null : layersBounds(board, [set[0].id]);
    return bounds ? [{ set, bounds }] : [];
  });

interface Laying {
  /** Below the page's own art */
  readonly under: boolean;
  /** Nothing reaches beyond the page's edges, where it would lie on others. */
  readonly cut?: boolean;
}

/** The page with copies of another one's art, in the same place of the board */
function withArt(
  page: Artboard,
  board: Artboard,
  sets: readonly ClippingSet[],
  { under, cut }: Laying,
): Artboard {
  if (!sets.length) return page;
  const ids = sets.flat().map(({ id }) => id);
  const cloned = cloneLayers(board.layers, ids, board, page);
  const copies = cut ? cutToPage(cloned, board.name) : cloned;
  const lists: (readonly Layer[])[] = under ? [copies, page.layers] : [page.layers, copies];
  const order = lists.flatMap((layers) => childLayers(layers, null)).map(({ id }) => id);
  return { ...page, layers: reorderChildren(lists.flat(), null, order) };
}

function cutToPage(layers: readonly Layer[], name: string): Layer[] {
  const whole = { x: 0, y: 0, w: 100, h: 100 };
  const frame = createLayer("shape", { ...whole, name: "Page", shape: "rect", maskOnly: true, z: 0 });
  const art = createLayer("group", { ...whole, name: `From ${name}`, clip: true, z: 1 });
  return [frame, art, ...layers.map((layer) => (layer.parent ? layer : { ...layer, parent: art.id }))];
}

/** The page with copies of the art that runs across it: alone it looks as it does in its carousel. */
export function withSharedArt(page: Artboard, artboards: readonly Artboard[], cut = false): Artboard {
  const over = pagesOver(page, artboards);
  const place = artboards.indexOf(page);
  const rect = artboardRect(page);
  const add = (next: Artboard, board: Artboard) => {
    const shared = piecesOf(board).filter(({ set, bounds }) => !set[0].hidden && rectsOverlap(bounds, rect));
    const sets = shared.map(({ set }) => set);
    return withArt(next, board, sets, { under: artboards.indexOf(board) < place, cut });
  };
  // Art of earlier pages lies under that of later ones.
  const earlier = over.filter((board) => artboards.indexOf(board) < place);
  const later = over.filter((board) => !earlier.includes(board));
  return [...earlier.toReversed(), ...later].reduce(add, page);
}

/** Before a slide goes: art of it that lies mostly on others stays, with the first of them. */
export function withArtHandedOn(artboards: readonly Artboard[], gone: Artboard): readonly Artboard[] {
  const joined = joinedPages(artboards);
  const others = artboards.filter((board) => board !== gone && joined.get(board.id) === joined.get(gone.id));
  const shareOn = (page: Artboard, bounds: Rect): number => {
    const part = commonBounds(bounds, artboardRect(page));
    return part ? part.w * part.h : 0;
  };
  const heirs = new Map<Artboard, ClippingSet[]>();
  for (const { set, bounds } of others.length ? piecesOf(gone) : []) {
    const elsewhere = others.reduce((sum, page) => sum + shareOn(page, bounds), 0);
    const heir = others.find((page) => shareOn(page, bounds) > 0);
    if (heir && elsewhere > shareOn(gone, bounds)) heirs.set(heir, [...(heirs.get(heir) ?? []), set]);
  }
  const place = artboards.indexOf(gone);
  return artboards.map((board, index) =>
    withArt(board, gone, heirs.get(board) ?? [], { under: place < index }),
  );
}
