import { clippingSetOf, withClipped } from "../../design/clipping-sets.ts";
import { intersection, unionBounds } from "../../design/geometry.ts";
import { descendantLayers } from "../../design/layer-tree.ts";
import { findLayers } from "../../design/operations/find.ts";
import { artboardsShownBy } from "../../design/operations/smart-contents.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { withoutRoom } from "../../render/artboard/ink-bounds.ts";
import { layerUnits, unitBounds } from "../../render/artboard/layer-units.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { drawPage } from "../page-drawing/draw-page.ts";
import { writeSvg } from "../svg/write-svg.ts";
import type { WriteOrder, Writing } from "./job.ts";

/** Pixels of what only a picture can show, for one of the artboard's: it may be looked at closely. */
const pictureScale = 2;

/** An artboard as a drawing, or a marked layer alone, cut to its edges. */
export async function writeSvgFile(order: WriteOrder): Promise<Writing> {
  const { design, job, images, onProblem } = order;
  const { name, row, asset, boards } = job;
  const [board] = boards;
  const alone = asset && onlyLayer(design, board, asset.layerID);
  const shown = alone?.artboards[0] ?? board;
  const transparent = row.transparent || !!shown.transparent;
  const { primitives } = await drawPage(alone ?? design, shown, images, {
    scale: pictureScale,
    transparent,
    ...(onProblem && { onProblem }),
  });
  const bounds = alone && paintedBounds(alone, images);
  const blob = await writeSvg({ ...shown, name: asset?.name ?? board.name }, primitives, bounds);
  const { w: width, h: height } = bounds ?? { w: board.width, h: board.height };
  return { file: Promise.resolve({ name, blob, width, height }), pixels: 0 };
}

/** More pixels than a page has */
const apart = 100_000;

/** The design with nothing but this layer, what is in it and what smart objects show there */
function onlyLayer(design: Design, board: Artboard, id: string): Design {
  const [layer] = board.layers.filter((one) => one.id === id);
  const [frame] = layer.clip ? clippingSetOf(board.layers, layer) : [];
  const shown = findLayers(board.layers, withClipped(board.layers, [id]));
  // A photo alone is still cut by its frame, and a frame comes with the photo in it.
  const tops = [...(frame && frame !== layer ? [{ ...frame, maskOnly: true }] : []), ...shown];
  const layers = tops.flatMap((top) => [{ ...top, parent: null }, ...descendantLayers(board.layers, top.id)]);
  const page = { ...board, transparent: true, layers };
  // So far away that nothing of them hangs over
  const contents = artboardsShownBy(page.layers, design.artboards)
    .filter(({ id }) => id !== board.id)
    .map((artboard, place) => ({ ...artboard, x: board.x + apart * (place + 1) }));
  return { ...design, artboards: [page, ...contents], carousel: { ...design.carousel, pageNumbers: false } };
}

function paintedBounds(design: Design, images: ImageCache) {
  const [page] = design.artboards;
  const state = { doc: design, images };
  const painted = layerUnits(page, null, state).map(({ layer, clips, bounds }) => {
    const inside = layer.maskOnly && unionBounds(clips.map((clip) => unitBounds(clip, page, state)));
    return withoutRoom(inside ? intersection(bounds, inside) : bounds);
  });
  return unionBounds(painted) ?? undefined;
}
