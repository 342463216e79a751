import { errorText } from "../../base/error-text.ts";
import { refitToBox } from "../box-refit.ts";
import { clippingSetOf, withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import { layerRectPx, rectToPercent, turnedRect } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { layerOutlinePath, layerRings } from "../layer-outline.ts";
import { childLayers, fitGroupsToChildren, layersInPaintOrder, reorderChildren } from "../layer-tree.ts";
import { refitMask } from "../mask-refit.ts";
import { polygonBooleanOps, type ShapeOperation } from "../polygon-booleans.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Design, Layer, LayerPatch, PolygonSet } from "../records/index.ts";
import { plainFill, plainStroke, vectorPaint } from "../vector-paint.ts";
import { findArtboard } from "./find.ts";
import { removeLayers, updateLayers } from "./layers.ts";

/** Turns a preset shape into a path that can be edited node by node. */
export function convertShapeToPath(design: Design, boardID: string, id: string): Design {
  return updateLayers(design, boardID, [id], (layer, artboard) => {
    const rect = layerRectPx(artboard, layer);
    const path = layer.kind === "shape" && layerOutlinePath(layer, rect.w, rect.h);
    if (!path) return {};
    // A path without a fill shows no gradient either; a shape does.
    const bare = layer.fillGradient?.stops[0]?.color ?? "none";
    return {
      kind: "vector",
      path,
      fill: layer.background === "transparent" ? bare : layer.background || plainFill,
      stroke: layer.borderWidth ? layer.borderColor || plainStroke : "none",
      strokeWidth: layer.borderWidth || 0,
      strokeAlign: layer.borderWidth ? "inside" : undefined,
      shape: undefined,
      radius: undefined,
      background: undefined,
      borderWidth: undefined,
      borderColor: undefined,
    };
  });
}

const resultNames: Readonly<Record<ShapeOperation, string>> = {
  unite: "United shape",
  subtract: "Cut-out shape",
  intersect: "Overlap",
  exclude: "Excluded shape",
};

const operations: Readonly<Record<ShapeOperation, (...areas: [PolygonSet, ...PolygonSet[]]) => PolygonSet>> =
  {
    unite: polygonBooleanOps.union,
    subtract: polygonBooleanOps.difference,
    intersect: polygonBooleanOps.intersection,
    exclude: polygonBooleanOps.xor,
  };

export interface CombineResult {
  readonly doc: Design;
  readonly id: string | null;
  /** For the user */
  readonly error?: string;
}

/**
 * Makes one path of the areas of several layers, in the style of the lowest. Layers without an area stay, and so do
 * pictures: a path would not show them.
 */
export function combineShapes(
  design: Design,
  boardID: string,
  ids: readonly string[],
  operation: ShapeOperation,
): CombineResult {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return { doc: design, id: null };
  const given = new Set(ids);
  const parts = layersInPaintOrder(artboard.layers)
    .filter((layer) => given.has(layer.id) && layer.kind !== "image")
    .map((layer) => ({ layer, area: layerRings(artboard, layer) }))
    .filter((part) => part.area.length > 0);
  if (parts.length < 2) {
    return { doc: design, id: null, error: "Pick two or more shapes or closed paths." };
  }
  const [lowest, ...further] = parts.map((part) => part.area);
  let area: PolygonSet;
  try {
    area = operations[operation](lowest, ...further);
  } catch (error) {
    return { doc: design, id: null, error: errorText(error, "These outlines can't be combined.") };
  }
  const result = polygonsToPath(area);
  const [{ layer }, ...others] = parts;
  const gone = others.map((part) => part.layer.id);
  const inside = result && operation !== "subtract" ? heldInside(artboard.layers, layer, gone) : [];
  const alone = removeLayers(design, boardID, gone, inside.length > 0);
  // What was clipped to the lowest is clipped to the result.
  const remaining = removeLayers(alone, boardID, [layer.id], result !== null);
  if (!result) return { doc: remaining, id: null, error: "Nothing was left after that." };

  const [before, after] = [layerRectPx(artboard, layer), turnedRect(result.box)];
  const shape = createLayer("vector", {
    name: resultNames[operation],
    ...rectToPercent(artboard, result.box),
    path: result.path,
    ...paintOf(layer),
    opacity: layer.opacity,
    fillOpacity: layer.fillOpacity,
    blendMode: layer.blendMode,
    blendIf: layer.blendIf,
    effects: layer.effects,
    appearance: layer.appearance,
    parent: layer.parent,
    clip: layer.clip,
    maskOnly: layer.maskOnly,
    z: layer.z,
    ...refitToBox(layer, before, after),
    ...refitMask(layer, before, after),
  });
  const doc = updateArtboardLayers(remaining, boardID, (layers) => {
    const all = fitGroupsToChildren([...layers, shape]);
    if (!inside.length) return all;
    const below = clippingSetOf(all, shape).map(({ id }) => id);
    const siblings = childLayers(all, shape.parent).map(({ id }) => id);
    const order = siblings.filter((id) => !inside.includes(id) || below.includes(id));
    const place = order.indexOf(below.at(-1)!) + 1;
    const led = inside.filter((id) => !below.includes(id));
    return reorderChildren(all, shape.parent, order.toSpliced(place, 0, ...led));
  });
  return { doc, id: shape.id };
}

/** What is clipped to the upper shapes, where it can be clipped to the one that takes the place of the lowest */
function heldInside(layers: readonly Layer[], lowest: Layer, gone: readonly string[]): string[] {
  const led = withClipped(layers, gone).filter((id) => !gone.includes(id) && id !== lowest.id);
  const siblings = childLayers(layers, lowest.parent).map(({ id }) => id);
  return !lowest.clip && led.every((id) => siblings.includes(id)) ? led : [];
}

/** A result without a fill of its own would not be seen. */
function paintOf(layer: Layer): LayerPatch {
  const filled = layer.kind === "vector" || (layer.background && layer.background !== "transparent");
  return filled ? vectorPaint(layer) : { ...vectorPaint(layer), fill: plainFill };
}
