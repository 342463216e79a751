import { carriedBox, unionBounds } from "../../../design/geometry.ts";
import { withDescendants } from "../../../design/operations/find.ts";
import type { Artboard, Design, Rect } from "../../../design/records/index.ts";
import { withoutRoom } from "../../../render/artboard/ink-bounds.ts";
import { layerUnits } from "../../../render/artboard/layer-units.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import type { ImageCache } from "../../../render/image-cache.ts";

export interface RenderedLayers {
  readonly canvas: HTMLCanvasElement;
  /** Where it lies, in artboard pixels from the artboard's corner */
  readonly box: Rect;
}

/** Twice the artboard's pixels where they are few, and never more than this */
const mostPixels = 36_000_000;
const mostScale = 2;

/**
 * The layers with all below them, alone on nothing: the whole page and what hangs over its edge, or only what they cover.
 * `within`: only so much of it as that rectangle of the artboard needs
 */
export async function renderLayers(
  design: Design,
  board: Artboard,
  ids: Iterable<string>,
  images: ImageCache,
  extent: "page" | "layers" = "page",
  finest = mostScale,
  within?: Rect,
): Promise<RenderedLayers> {
  const only = withDescendants(board.layers, ids);
  const painted = layerUnits(board, null, { doc: design, images, only }).map(({ bounds }) =>
    withoutRoom(bounds),
  );
  const page = { x: 0, y: 0, w: board.width, h: board.height };
  const box = wholePixels(unionBounds(extent === "page" || !painted.length ? [page, ...painted] : painted)!);
  const scale = Math.min(finest, Math.sqrt(mostPixels / (box.w * box.h)));
  const part = within && partOf(within, box, scale);
  const asked = { scale, only, transparent: true, ...(part && { part }) };
  const canvas = await renderArtboard(design, enlarged(board, box), images, asked);
  if (!part) return { canvas, box };
  const [x, y, w, h] = [part.x, part.y, part.w, part.h].map((length) => length / scale);
  return { canvas, box: { x: box.x + x, y: box.y + y, w, h } };
}

/** In whole pixels of the picture that shows the box at that scale, with those beside it for who draws between them */
function partOf(area: Rect, box: Rect, scale: number): Rect {
  const [left, top] = [(area.x - box.x) * scale, (area.y - box.y) * scale];
  const x = Math.max(0, Math.floor(left) - 1);
  const y = Math.max(0, Math.floor(top) - 1);
  return {
    ...{ x, y },
    w: Math.min(Math.ceil(box.w * scale), Math.ceil(left + area.w * scale) + 1) - x,
    h: Math.min(Math.ceil(box.h * scale), Math.ceil(top + area.h * scale) + 1) - y,
  };
}

function wholePixels({ x, y, w, h }: Rect): Rect {
  const [left, top] = [Math.floor(x), Math.floor(y)];
  return { x: left, y: top, w: Math.ceil(x + w) - left, h: Math.ceil(y + h) - top };
}

/** The same layers in the same places on a page that holds all of the box. */
function enlarged(board: Artboard, box: Rect): Artboard {
  if (!box.x && !box.y && box.w === board.width && box.h === board.height) return board;
  const page = { x: board.x + box.x, y: board.y + box.y, width: box.w, height: box.h };
  return {
    ...board,
    ...page,
    layers: board.layers.map((layer) => ({ ...layer, ...carriedBox(layer, board, page) })),
  };
}
