import { newID } from "../../base/id.ts";
import { placeArtboardBeside } from "../artboard-layout.ts";
import { layerRectPx } from "../geometry.ts";
import { quadIn, quadSize } from "../homography.ts";
import type { Artboard, Design, Layer, LayerPatch } from "../records/index.ts";
import { fittedBoxPatch } from "../refit-path.ts";
import { slotFit, smartPart } from "../smart-part.ts";
import { findArtboard } from "./find.ts";
import { cloneLayers, updateLayers } from "./layers.ts";

/** The artboards that smart objects among the layers show, at any depth */
export function artboardsShownBy(layers: readonly Layer[], artboards: readonly Artboard[]): Artboard[] {
  const found = new Set<Artboard>();
  const visit = (members: readonly Layer[]) => {
    for (const { smart } of members) {
      const shown = smart && artboards.find(({ id }) => id === smart.boardID);
      if (!shown || found.has(shown)) continue;
      found.add(shown);
      visit(shown.layers);
    }
  };
  visit(layers);
  return [...found];
}

/** Copies of these artboards beside the design's own, and the layers from elsewhere that now show the copies. */
export function bringContents(
  design: Design,
  layers: readonly Layer[],
  contents: readonly Artboard[],
): { doc: Design; layers: readonly Layer[] } {
  if (!contents.length) return { doc: design, layers };
  const newIDs = new Map(contents.map(({ id }) => [id, newID()]));
  const linked = (layer: Layer): Layer => {
    const boardID = newIDs.get(layer.smart?.boardID ?? "");
    return boardID ? { ...layer, smart: { ...layer.smart, boardID } } : layer;
  };
  let { artboards } = design;
  for (const board of contents) {
    const { x, y } = placeArtboardBeside({ artboards }, artboards.at(-1)!, board.width, board.height);
    const everything = board.layers.map(({ id }) => id);
    const copy: Artboard = {
      ...board,
      id: newIDs.get(board.id)!,
      x: Math.round(x),
      y: Math.round(y),
      layers: cloneLayers(board.layers, everything, board, board).map(linked),
    };
    artboards = [...artboards, copy];
  }
  return { doc: { ...design, artboards }, layers: layers.map(linked) };
}

/**
 * After an artboard got another size: what smart objects show of it stays as large as it was and is not stretched.
 * `before`: the artboard as it was; `scale`: how many times as large its art is now
 */
export function withFittedObjects(design: Design, before: Artboard, scale = 1): Design {
  const now = findArtboard(design, before.id);
  if (!now || (now.width === before.width && now.height === before.height)) return design;
  return design.artboards.reduce((doc, { id, layers }) => {
    const objects = layers.filter(({ smart }) => smart?.boardID === now.id).map((layer) => layer.id);
    if (!objects.length) return doc;
    return updateLayers(doc, id, objects, (layer, page) => objectPatch(page, layer, before, now, scale));
  }, design);
}

function objectPatch(
  page: Artboard,
  layer: Layer,
  before: Artboard,
  now: Artboard,
  scale: number,
): LayerPatch {
  const { smart, fit, quad } = layer;
  if (quad) {
    const { w, h } = layerRectPx(page, layer);
    const slot = quadSize(quadIn(quad, w, h));
    const fitOf = (board: Artboard) => slotFit(slot, smartPart(board, smart?.part));
    return smart?.part !== "spine" && fit === fitOf(before) ? { fit: fitOf(now) } : {};
  }
  if (fit !== "fill" || smart?.part) return {};
  const [across, down] = [100 / before.width / scale, 100 / before.height / scale];
  return fittedBoxPatch(page, layer, {
    x: (now.x - before.x) * across,
    y: (now.y - before.y) * down,
    w: now.width * across,
    h: now.height * down,
  });
}
