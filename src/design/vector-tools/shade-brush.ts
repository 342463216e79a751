import { updateArtboardLayers } from "../document.ts";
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
    clip: target.clip,
    parent: target.parent ?? null,
    z: target.z + 0.5,
  });
  const doc = updateArtboardLayers(design, artboard.id, (layers) => fitGroupsToChildren([...layers, layer]));
  return { doc, id: layer.id };
}
