/*
 * Adds a brush stroke to a design as a filled vector layer, or melts it into the blobs it touches.
 * The stroke's outline is united with one candidate after the other, and the grown outline goes
 * into the next union. The result becomes a new layer or replaces the path of the topmost merged
 * blob, and the id of that layer is returned.
 */
import { layerRectPx, rectsOverlap, rotatedBounds } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import { isEffectivelyHidden, isEffectivelyLocked } from "../layer-tree.ts";
import { insertLayers, removeLayers, updateLayers } from "../operations/layers.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { polygonSetBounds, vectorLayerFromPath } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Design, Layer, Rect } from "../records/index.ts";
import { uprightPathPatch } from "../refit-path.ts";
import { type StrokePoint, strokeOutline, strokeTolerance } from "./stroke-outline.ts";

/** Draws a filled shape; the blobs of the same colour that it touches become one with it, in the place of the top one. */
export function blobBrush(
  design: Design,
  artboard: Artboard,
  points: readonly StrokePoint[],
  radius: number,
  fill: string,
  parent: string | null = null,
): { doc: Design; id: string | null } {
  const stroke = strokeOutline(points, radius);
  let shape = stroke;
  const merged: Layer[] = [];
  for (const blob of blobsNear(artboard, fill, parent, polygonSetBounds(stroke))) {
    const area = layerRings(artboard, blob);
    const united = polygonBooleanOps.union(shape, area);
    // Boxes may overlap while the shapes lie apart: one polygon and one other then stay 2, and the
    // blob is left alone; a union of 1 means that they met.
    if (united.length >= shape.length + area.length) continue;
    shape = united;
    merged.push(blob);
  }
  const path = polygonsToPath(shape, strokeTolerance(radius));
  if (!path) return { doc: design, id: null };
  if (merged.length === 0) {
    const layer = vectorLayerFromPath(artboard, path, { name: "Blob", fill, blob: true });
    return { doc: insertLayers(design, artboard.id, [layer], parent), id: layer.id };
  }
  // The top blob lives on with its id; of two with the same z the earlier in the list wins.
  const top = merged.reduce((highest, blob) => (blob.z > highest.z ? blob : highest));
  const others = merged.filter((blob) => blob !== top).map((blob) => blob.id);
  const doc = removeLayers(design, artboard.id, others);
  // Works on the design from which the others are already gone; starting from the given one would
  // bring them back.
  return { doc: updateLayers(doc, artboard.id, [top.id], uprightPathPatch(artboard, top, path)), id: top.id };
}

function blobsNear(artboard: Artboard, fill: string, parent: string | null, box: Rect): Layer[] {
  const { layers } = artboard;
  return layers.filter(
    (layer) =>
      layer.kind === "vector" &&
      layer.blob &&
      layer.fill === fill &&
      (layer.parent ?? null) === parent &&
      !isEffectivelyHidden(layers, layer) &&
      !isEffectivelyLocked(layers, layer) &&
      rectsOverlap(rotatedBounds(layerRectPx(artboard, layer)), box),
  );
}
