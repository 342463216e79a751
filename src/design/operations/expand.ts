import { updateArtboardLayers } from "../document.ts";
import { fitGroupsToChildren } from "../layer-tree.ts";
import { outlineAppearance, outlineStrokeLayers } from "../outline-stroke.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { findArtboard, findLayers } from "./find.ts";
import { convertShapeToPath } from "./shapes.ts";

/**
 * Strokes become paths of their own; with `appearance` also every extra fill and stroke, and effects are taken off.
 * Layers that are no paths stay. Gives the ids that stand where the layers stood.
 */
export function expandLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  appearance: boolean,
): { doc: Design; ids: string[] } {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return { doc: design, ids: [] };
  let doc = design;
  const results: string[] = [];
  for (const layer of findLayers(artboard.layers, ids)) {
    const parts =
      layer.kind === "shape" || layer.kind === "vector" ? expand(artboard, layer, appearance) : [];
    results.push(...(parts.length ? parts.map(({ id }) => id) : [layer.id]));
    if (parts.length) {
      doc = updateArtboardLayers(doc, boardID, (layers) =>
        fitGroupsToChildren(layers.flatMap((other) => (other.id === layer.id ? parts : other))),
      );
    }
    // A shape becomes a path even when it has no stroke.
    doc = convertShapeToPath(doc, boardID, layer.id);
  }
  return { doc, ids: results };
}

/** How far apart in height the parts of one layer lie */
const step = 0.01;

function expand(artboard: Artboard, layer: Layer, appearance: boolean): Layer[] {
  const base = appearance ? { ...layer, appearance: undefined, effects: undefined } : layer;
  const entries = appearance ? (layer.appearance ?? []).filter((item) => item.on !== false) : [];
  const extras = entries.flatMap((item, place) => {
    const part = outlineAppearance(artboard, layer, item);
    const order = (place + 1) / (entries.length + 1);
    return part ? { ...part, z: layer.z + step * (item.position === "below" ? order - 1 : order) } : [];
  });
  const { stroke, fill } = outlineStrokeLayers(artboard, base);
  if (stroke) {
    const own = [fill, stroke].flatMap((part) => part ?? []);
    return [...own.map((part, place) => ({ ...part, z: layer.z + (place * step) / 10 })), ...extras];
  }
  if (!appearance || (!extras.length && !layer.effects)) return [];
  const { appearance: _entries, effects: _effects, ...bare } = layer;
  return [bare, ...extras];
}
