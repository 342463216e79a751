/*
 * Erases along a stroke by subtracting its outline from the closed shapes that it meets. The loop
 * only collects: patches for shapes with something left, ids for those with nothing left. The
 * design is changed afterwards, in one removal and one update, and comes back as the same object
 * when the stroke met nothing. Areas and stroke are compared in board pixels, and the remaining
 * outline is turned back into a path in a box of its own.
 */
import { layerRectPx, rectsOverlap, rotatedBounds } from "../geometry.ts";
import { layerRings } from "../layer-outline.ts";
import { layerPointMapping } from "../layer-space.ts";
import { isEffectivelyHidden, isEffectivelyLocked } from "../layer-tree.ts";
import { removeLayers, updateLayers } from "../operations/layers.ts";
import { polygonBooleanOps } from "../polygon-booleans.ts";
import { type BoxedPath, polygonSetBounds } from "../polygons.ts";
import { polygonsToPath } from "../polygons-to-path.ts";
import type { Artboard, Design, Layer, LayerPatch } from "../records/index.ts";
import { uprightPathPatch } from "../refit-path.ts";
import { vectorPaint } from "../vector-paint.ts";
import { mapPathNodes, normalizePathToBox } from "../vector-path.ts";
import { isClosedShape } from "./pieces.ts";
import { type StrokePoint, strokeOutline } from "./stroke-outline.ts";

/** Cuts the stroke out of the shapes that it crosses: out of those of the ids, when given. */
export function vectorErase(
  design: Design,
  artboard: Artboard,
  points: readonly StrokePoint[],
  radius: number,
  ids?: readonly string[],
): Design {
  // Pressure is switched off, so the eraser is equally wide all along.
  const stroke = strokeOutline(points, radius, false);
  const box = polygonSetBounds(stroke);
  const { layers } = artboard;
  const erased: string[] = [];
  const cut = new Map<string, LayerPatch>();
  for (const layer of layers) {
    if (!isClosedShape(layer) || layer.licenceLocked || (ids && !ids.includes(layer.id))) continue;
    if (isEffectivelyHidden(layers, layer) || isEffectivelyLocked(layers, layer)) continue;
    // A cheap test of the boxes that spares most far-off layers the polygon work. The intersection
    // below is still needed: boxes can overlap where shapes do not, and such a layer must not be
    // turned into a path.
    if (!rectsOverlap(rotatedBounds(layerRectPx(artboard, layer)), box)) continue;
    const area = layerRings(artboard, layer);
    if (polygonBooleanOps.intersection(area, stroke).length === 0) continue;
    const rest = withOpenLines(artboard, layer, polygonsToPath(polygonBooleanOps.difference(area, stroke)));
    if (rest) cut.set(layer.id, { ...asPath(layer), ...uprightPathPatch(artboard, layer, rest) });
    else erased.push(layer.id);
  }
  const kept = erased.length ? removeLayers(design, artboard.id, erased) : design;
  return cut.size ? updateLayers(kept, artboard.id, [...cut.keys()], (layer) => cut.get(layer.id)!) : kept;
}

/** Lines that enclose nothing, such as those of a grid, have no area to cut: they stay. */
function withOpenLines(artboard: Artboard, layer: Layer, rest: BoxedPath | null): BoxedPath | null {
  // The path of a vector layer must be present here; the loop above lets only closed shapes
  // through.
  const open = layer.kind === "vector" ? layer.path!.contours.filter(({ closed }) => !closed) : [];
  if (!open.length) return rest;
  const { toWorld } = layerPointMapping(artboard, layer);
  const lines = mapPathNodes({ contours: open }, toWorld).contours;
  if (!rest) return normalizePathToBox({ contours: lines });
  const { x, y, w, h } = rest.box;
  // The remaining path is measured from 0 to 100 in its own box. It has to be in board pixels like
  // the lines before they can share one: in a box at x 100 that is 300 wide, 50 becomes 250.
  const cut = mapPathNodes(rest.path, (point) => ({
    x: x + (point.x / 100) * w,
    y: y + (point.y / 100) * h,
  }));
  return normalizePathToBox({ ...cut, contours: [...cut.contours, ...lines] });
}

/**
 * A shape turned into a path takes its paint along as vector paint. The undefined fields clear
 * settings that belong to the former kind, such as a corner radius.
 */
const asPath = (layer: Layer): LayerPatch =>
  layer.kind === "vector"
    ? {}
    : {
        kind: "vector",
        ...vectorPaint(layer),
        shape: undefined,
        background: undefined,
        borderWidth: undefined,
        borderColor: undefined,
        radius: undefined,
      };
