import {
  artboardAt,
  artboardRect,
  layerRectPx,
  pointInRect,
  rectsOverlap,
  rotatedBounds,
} from "./geometry.ts";
import type { Artboard, Layer, Rect } from "./records/index.ts";

type Page = Pick<Artboard, "id" | "x" | "y" | "width" | "height">;

/** Pixels between pages that still count as joined: places may have been rounded. */
const slit = 1;

let last: { readonly layout: string; readonly groups: ReadonlyMap<string, number> } | null = null;

/**
 * Pages that lie edge to edge, directly or by others between, have the same number: one picture may run across them.
 * All others are works of their own, whatever hangs over their edges.
 */
export function joinedPages(pages: readonly Page[]): ReadonlyMap<string, number> {
  const layout = pages.map(({ id, x, y, width, height }) => `${id} ${x} ${y} ${width} ${height}`).join();
  if (last?.layout === layout) return last.groups;
  const groups = new Map<string, number>();
  for (const [number, page] of pages.entries()) {
    if (groups.has(page.id)) continue;
    const waiting = [page];
    for (const one of waiting) {
      groups.set(one.id, number);
      for (const other of pages)
        if (!groups.has(other.id) && !waiting.includes(other) && touch(one, other)) waiting.push(other);
    }
  }
  last = { layout, groups };
  return groups;
}

const hangsOver = (page: Page, board: Artboard) => (layer: Layer) =>
  layer.kind !== "group" &&
  layer.kind !== "adjust" &&
  rectsOverlap(rotatedBounds(layerRectPx(board, layer)), artboardRect(page));

const over = new WeakMap<readonly Artboard[], Map<string, readonly Artboard[]>>();

/** The pages that this one is joined to and whose art runs across it */
export function pagesOver(page: Page, artboards: readonly Artboard[]): readonly Artboard[] {
  const known = over.get(artboards) ?? new Map<string, readonly Artboard[]>();
  over.set(artboards, known);
  const before = known.get(page.id);
  if (before) return before;
  const joined = joinedPages(artboards);
  const found = artboards.filter(
    (board) =>
      board.id !== page.id &&
      joined.get(board.id) === joined.get(page.id) &&
      board.layers.some(hangsOver(page, board)),
  );
  known.set(page.id, found);
  return found;
}

/**
 * The page that layers belong to once they were dragged to that place: the one under their middle. A picture that runs
 * across joined pages stays with its own while it reaches there: on another one it would cover all that lies on it.
 */
export function pageDroppedOn(artboards: readonly Artboard[], from: Artboard, bounds: Rect): Artboard {
  const middle = { x: bounds.x + bounds.w / 2, y: bounds.y + bounds.h / 2 };
  const own = artboardRect(from);
  const to = pointInRect(own, middle) ? from : (artboardAt(artboards, middle) ?? from);
  const joined = joinedPages(artboards);
  const runsAcross =
    joined.get(to.id) === joined.get(from.id) &&
    (bounds.w > own.w || bounds.h > own.h) &&
    rectsOverlap(bounds, own);
  return runsAcross ? from : to;
}

/** The layers of an artboard, and those of others that run across it */
export const layersOnPage = (page: Artboard, artboards: readonly Artboard[]): readonly Layer[] => [
  ...page.layers,
  ...pagesOver(page, artboards).flatMap((board) => board.layers.filter(hangsOver(page, board))),
];

/** Sharing a corner joins nothing. */
function touch(a: Page, b: Page): boolean {
  const across = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const down = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return across >= -slit && down >= -slit && Math.max(across, down) > slit;
}
