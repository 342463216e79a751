import { updateArtboardLayers } from "../document.ts";
import { layerColour } from "../fill-and-stroke.ts";
import { layerRings } from "../layer-outline.ts";
import { fitGroupsToChildren } from "../layer-tree.ts";
import { updateLayers } from "../operations/layers.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { vectorLayerFromPath } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { uprightPathPatch } from "../refit-path.ts";
import { type StrokePoint, strokeOutline, strokeTolerance } from "./stroke-outline.ts";

export type ShadeMode = "shade" | "light";

/** Shades or lights a shape within its outline. All strokes of one mode on a shape gather in one layer above it. */
export function shadeBrush(
  design: Design,
  artboard: Artboard,
  target: Layer,
  points: readonly StrokePoint[],
  radius: number,
  mode: ShadeMode,
  colour: string,
  opacity: number,
): { doc: Design; id: string | null } {
  const { intersection, union } = polygonBooleanOps;
  const shape = layerRings(artboard, target);
  const stroke = shape.length ? intersection(strokeOutline(points, radius), shape) : [];
  if (stroke.length === 0) return { doc: design, id: null };

  const before = artboard.layers.find(
    (layer) => layer.kind === "vector" && layer.shadeOf === target.id && layer.shadeMode === mode,
  );
  const area = before ? union(stroke, intersection(layerRings(artboard, before), shape)) : stroke;
  const path = polygonsToPath(area, strokeTolerance(radius));
  if (!path) return { doc: design, id: null };
  if (before) {
    const patch = uprightPathPatch(artboard, before, path);
    return { doc: updateLayers(design, artboard.id, [before.id], patch), id: before.id };
  }
  const layer = vectorLayerFromPath(artboard, path, {
    name: `${mode === "shade" ? "Shadow" : "Light"} on ${target.name || "shape"}`,
    fill: colour,
    opacity,
    blendMode: mode === "shade" ? "multiply" : "screen",
    shadeOf: target.id,
    shadeMode: mode,
    // Clipped to its shape it goes where that goes; one in a frame goes with the frame.
    clip: target.clip || isPlainArea(target),
    parent: target.parent ?? null,
    z: target.z + 0.5,
  });
  const doc = updateArtboardLayers(design, artboard.id, (layers) => fitGroupsToChildren([...layers, layer]));
  return { doc, id: layer.id };
}

/** Whether the shade looks the same clipped to the shape as above it */
function isPlainArea(layer: Layer): boolean {
  const { mask, opacity, fillOpacity = 1, blendMode = "normal" } = layer;
  const isOpaque = !mask && opacity === 1 && fillOpacity === 1 && blendMode === "normal";
  return isOpaque && layerColour(layer, "fill") !== "none";
}
