import { newID } from "../../base/id.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { clippingSetOf, withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { carriedBox } from "../geometry.ts";
import {
  childLayers,
  fitGroupsToChildren,
  layerTreeIndex,
  nextZ,
  reorderChildren,
  replaceLayers,
} from "../layer-tree.ts";
import type { Artboard, Design, Layer, LayerPatch, Point } from "../records/index.ts";
import { dropLostClips } from "./clipping.ts";
import { findArtboard, withDescendants, withoutNested } from "./find.ts";
import { reflowUnderMask, textLayoutKeys } from "./text-reflow.ts";

type Layers = readonly Layer[];
type Patch = LayerPatch | ((layer: Layer, artboard: Artboard) => LayerPatch);

/** Lays the patch over each of the layers; text whose layout it touches is measured again. */
export function updateLayers(design: Design, boardID: string, ids: readonly string[], patch: Patch): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  return updateArtboardLayers(design, boardID, (layers) => {
    const patched = replaceLayers(layers, new Set(ids), (layer) => {
      const fields = typeof patch === "function" ? patch(layer, artboard) : patch;
      const next = patchRecord(layer, fields);
      const laidOut = layer.kind === "text" && textLayoutKeys.some((key) => key in fields);
      return laidOut ? reflowUnderMask(next, artboard, design) : next;
    });
    return fitGroupsToChildren(patched);
  });
}

/** Puts complete layers above all children of the parent; those that hang under another of them stay there. */
export function insertLayers(
  design: Design,
  boardID: string,
  added: Layers,
  parent: string | null = null,
): Design {
  return updateArtboardLayers(design, boardID, (layers) => {
    const lowest = nextZ(layers, parent);
    const ids = new Set(added.map((layer) => layer.id));
    const tops = added.filter((layer) => !layer.parent || !ids.has(layer.parent));
    const heights = new Map(
      tops.sort((a, b) => a.z - b.z).map((layer, place) => [layer, lowest + place * 10]),
    );
    const placed = added.map((layer) => {
      const z = heights.get(layer);
      return z === undefined ? layer : { ...layer, parent, z };
    });
    return added.length ? fitGroupsToChildren([...layers, ...placed]) : layers;
  });
}

/**
 * Puts a complete layer, with all below it, above another one: above all that is clipped to that one, unless it is to
 * be clipped there itself, or to take its place.
 */
export function insertAbove(
  design: Design,
  boardID: string,
  [top, ...inside]: readonly [Layer, ...Layer[]],
  neighbour: Layer,
  inItsPlace = false,
): Design {
  const { parent = null } = neighbour;
  const before = findArtboard(design, boardID)?.layers ?? [];
  const stands = layerTreeIndex(before).byID.get(neighbour.id);
  const directly = inItsPlace || top.clip || !stands;
  const below = directly ? neighbour.id : clippingSetOf(before, stands).at(-1)!.id;
  const inserted = insertLayers(design, boardID, [top, ...inside], parent);
  return updateArtboardLayers(inserted, boardID, (layers) => {
    const siblings = childLayers(layers, parent).filter(({ id }) => id !== top.id);
    const place = siblings.findIndex(({ id }) => id === below);
    if (place < 0) return layers;
    const z = siblings[place].z + 0.01;
    const next = siblings[place + 1];
    if (!next || z < next.z) return replaceLayers(layers, new Set([top.id]), (layer) => ({ ...layer, z }));
    // No room is left between the two.
    const order = siblings.map(({ id }) => id);
    return reorderChildren(layers, parent, order.toSpliced(place + 1, 0, top.id));
  });
}

/**
 * Removes the layers with all below them, and their export marks. What was clipped to one of them is clipped no more,
 * unless another layer has taken that place.
 */
export function removeLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  placeIsTaken = false,
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const removed = withDescendants(artboard.layers, ids);
  const next = updateArtboardLayers(design, boardID, (layers) => {
    const kept = layers.filter((layer) => !removed.has(layer.id));
    if (kept.length === layers.length) return layers;
    const orphans = placeIsTaken ? [] : withClipped(layers, [...removed]).filter((id) => !removed.has(id));
    return fitGroupsToChildren(
      replaceLayers(kept, new Set(orphans), (layer) => patchRecord(layer, { clip: false })),
    );
  });
  return withoutExportMarks(next, (mark) => removed.has(mark.layerID));
}

export function withoutExportMarks(
  design: Design,
  drops: (mark: NonNullable<Design["exportAssets"]>[number]) => boolean,
): Design {
  if (!design.exportAssets?.some(drops)) return design;
  return { ...design, exportAssets: design.exportAssets.filter((mark) => !drops(mark)) };
}

/** What was marked for export still is when another layer takes its place. */
export function withMarkOn(design: Design, id: string, next: string): Design {
  if (!design.exportAssets?.some(({ layerID }) => layerID === id)) return design;
  const moved = design.exportAssets.map((mark) => (mark.layerID === id ? { ...mark, layerID: next } : mark));
  return { ...design, exportAssets: moved };
}

type Frame = Pick<Artboard, "x" | "y" | "width" | "height">;

/** New layers with all below them that keep their place on the board, moved by (dx, dy) pixels; not yet inserted. */
export function cloneLayers(
  layers: Layers,
  ids: Iterable<string>,
  source: Frame,
  target: Frame,
  dx = 0,
  dy = 0,
): Layer[] {
  return copyLayers(layers, ids, source, target, dx, dy).copies;
}

/** The copies and the new id of each original. */
export function copyLayers(
  layers: Layers,
  ids: Iterable<string>,
  source: Frame,
  target: Frame,
  dx = 0,
  dy = 0,
): { copies: Layer[]; newIDs: ReadonlyMap<string, string> } {
  const members = withDescendants(layers, ids);
  const originals = layers.filter((layer) => members.has(layer.id));
  const newIDs = new Map(originals.map((layer) => [layer.id, newID()]));
  const copies = originals.map((layer) => ({
    ...linkedAmong(layer, newIDs),
    ...carriedBox(layer, source, target, dx, dy),
    id: newIDs.get(layer.id)!,
    parent: newIDs.get(layer.parent ?? "") ?? null,
  }));
  return { copies, newIDs };
}

/** Shadings, repeats and blends name other layers: copied together they keep to their own copies. */
function linkedAmong(layer: Layer, newIDs: ReadonlyMap<string, string>): Layer {
  const renamed = (id: string): string => newIDs.get(id) ?? id;
  if (!layer.shadeOf && !layer.repeat && !layer.blendSpec) return layer;
  return {
    ...layer,
    ...(layer.shadeOf && { shadeOf: renamed(layer.shadeOf) }),
    ...(layer.repeat && { repeat: { ...layer.repeat, source: renamed(layer.repeat.source) } }),
    ...(layer.blendSpec && {
      blendSpec: { ...layer.blendSpec, a: renamed(layer.blendSpec.a), b: renamed(layer.blendSpec.b) },
    }),
  };
}

/** Copies the layers with what is clipped to them above all their siblings, that many pixels right and down. */
export function duplicateLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  offset = 24,
): { doc: Design; ids: string[] } {
  const artboard = findArtboard(design, boardID);
  const originals = artboard ? withoutNested(artboard.layers, withClipped(artboard.layers, ids)) : [];
  if (!artboard || !originals.length) return { doc: design, ids: [] };
  const { layers } = artboard;
  const parent = layerTreeIndex(layers).byID.get(originals[0])?.parent;
  const { copies, newIDs } = copyLayers(layers, originals, artboard, artboard, offset, offset);
  const tops = copies.filter((copy) => !copy.parent);
  const first = layerTreeIndex(layers).byID.get(originals.at(-1)!)!;
  // A copy of a clipped layer stays in the frame of the original.
  if (tops.every(({ clip }) => clip)) {
    let doc = design;
    let below = first;
    for (const top of tops) {
      const inside = copies.filter((copy) => copy !== top && withDescendants(copies, [top.id]).has(copy.id));
      doc = insertAbove(doc, boardID, [top, ...inside], below);
      below = { ...top, parent: first.parent };
    }
    return { doc, ids: tops.map(({ id }) => id) };
  }
  const inserted = insertLayers(design, boardID, copies, parent ?? null);
  return {
    doc: updateArtboardLayers(inserted, boardID, (all) => dropLostClips(layers, all, newIDs)),
    ids: withoutNested(layers, ids).map((id) => newIDs.get(id)!),
  };
}

/**
 * Moves the layers with all below them and what is clipped to them: a photo goes where its frame goes. A drag passes the
 * layers of its start as the base to measure from.
 */
export function moveLayersBy(
  design: Design,
  boardID: string,
  ids: readonly string[],
  dx: number,
  dy: number,
  base?: Layers,
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const offset = { x: dx, y: dy };
  const moving = withDescendants(artboard.layers, withClipped(base ?? artboard.layers, ids));
  return moveEachLayer(design, boardID, new Map([...moving].map((id) => [id, offset])), base);
}

/** Moves every layer by its own offset in pixels; those below a group need their own. */
export function moveEachLayer(
  design: Design,
  boardID: string,
  offsets: ReadonlyMap<string, Point>,
  base?: Layers,
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const start = base && layerTreeIndex(base).byID;
  return updateArtboardLayers(design, boardID, (layers) => {
    const moved = replaceLayers(layers, offsets, (layer) => {
      const offset = offsets.get(layer.id)!;
      const from = start?.get(layer.id) ?? layer;
      const x = from.x + (offset.x / artboard.width) * 100;
      const y = from.y + (offset.y / artboard.height) * 100;
      return layer.x === x && layer.y === y ? layer : { ...layer, x, y };
    });
    return fitGroupsToChildren(moved);
  });
}
