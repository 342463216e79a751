import { radians, roundTo } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboardLayers } from "../document.ts";
import {
  centreOf,
  layerRectPx,
  rectToPercent,
  rotatedBounds,
  rotatePoint,
  turnedRect,
  unionBounds,
} from "../geometry.ts";
import { descendantLayers, fitGroupsToChildren, layerTreeIndex, replaceLayers } from "../layer-tree.ts";
import type { Artboard, Design, Layer, LayerPatch, LayerRect, Point, Rect } from "../records/index.ts";
import { findArtboard, withDescendants } from "./find.ts";
import { scaleType } from "./style-scale.ts";
import { reflowTextLayer } from "./text-reflow.ts";

type Layers = readonly Layer[];

const smallestSide = 0.000001;

/** What the layers cover on the board, all leaves below them counted as they are turned. */
export function layersBounds(
  artboard: Pick<Artboard, "x" | "y" | "width" | "height" | "layers">,
  ids: Iterable<string>,
): Rect | null {
  const members = withDescendants(artboard.layers, ids);
  const leaves = artboard.layers.filter((layer) => layer.kind !== "group" && members.has(layer.id));
  return unionBounds(leaves.map((layer) => rotatedBounds(layerRectPx(artboard, layer))));
}

/** A group has no box of its own: it is what its leaves cover, as its frame on the board shows. */
function startRect(artboard: Artboard, start: Layer, base: Layers): LayerRect {
  const covered = start.kind === "group" && layersBounds({ ...artboard, layers: base }, [start.id]);
  return covered ? turnedRect(covered, start.rotation) : layerRectPx(artboard, start);
}

/**
 * Gives a layer a new box; a group carries its contents. Dragging a corner scales type, dragging an edge wraps it anew.
 * All is measured from the base, the layers of the drag's start.
 */
export function transformLayerTo(
  design: Design,
  boardID: string,
  id: string,
  rect: LayerRect,
  base: Layers,
  corner = false,
): Design {
  const artboard = findArtboard(design, boardID);
  const start = layerTreeIndex(base).byID.get(id);
  if (!artboard || !start) return design;
  const from = startRect(artboard, start, base);
  const scaleX = rect.w / Math.max(smallestSide, from.w);
  const scaleY = rect.h / Math.max(smallestSide, from.h);

  const patches = new Map<string, LayerPatch>();
  patches.set(id, {
    ...rectToPercent(artboard, rect),
    ...(start.kind !== "group" && { rotation: rect.rotation }),
    ...(start.kind === "text" && (corner ? resizedType(start, scaleX) : { textSizing: "fixed" as const })),
  });
  const contents = start.kind === "group" ? descendantLayers(base, id) : [];
  const factor = Math.sqrt(Math.abs(scaleX * scaleY));
  for (const layer of contents) {
    const old = layerRectPx(artboard, layer);
    const centre = rotatePoint(centreOf(old), centreOf(from), -from.rotation);
    const moved = {
      x: rect.x + (centre.x - from.x) * scaleX,
      y: rect.y + (centre.y - from.y) * scaleY,
    };
    const { w, h } = stretched(old, scaleX, scaleY);
    patches.set(layer.id, {
      ...boxAround(artboard, rotatePoint(moved, centreOf(rect), rect.rotation), w, h),
      ...resizedType(layer, factor),
    });
  }
  return applyPatches(design, artboard, patches);
}

function resizedType(layer: Layer, factor: number): LayerPatch {
  const { textStroke } = layer;
  return {
    ...scaleType(layer, factor),
    ...(textStroke && { textStroke: { ...textStroke, width: textStroke.width * factor } }),
  };
}

/** Turns the layers about one point; groups are measured anew. */
export function rotateLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  centre: Point,
  angle: number,
  base: Layers,
): Design {
  return changeLeaves(design, boardID, ids, base, (rect, artboard) => ({
    ...cornerAround(artboard, rotatePoint(centreOf(rect), centre, angle), rect),
    rotation: halfTurns(rect.rotation + angle),
  }));
}

/** From -180 to 180, in tenths of a degree. */
function halfTurns(angle: number): number {
  const turn = angle % 360;
  return roundTo(turn > 180 ? turn - 360 : turn < -180 ? turn + 360 : turn, 1) || 0;
}

/** Mirrors the layers within their common bounds. */
export function flipLayers(design: Design, boardID: string, ids: readonly string[], axis: "x" | "y"): Design {
  const current = findArtboard(design, boardID);
  const bounds = current && layersBounds(current, ids);
  if (!bounds) return design;
  const middle = turnedRect(bounds);
  return changeLeaves(design, boardID, ids, current.layers, (rect, artboard, layer) => {
    const centre = centreOf(rect);
    const mirrored =
      axis === "x" ? { ...centre, x: 2 * middle.cx - centre.x } : { ...centre, y: 2 * middle.cy - centre.y };
    return {
      ...cornerAround(artboard, mirrored, rect),
      rotation: -rect.rotation || 0,
      ...(axis === "x" ? { flipX: !layer.flipX } : { flipY: !layer.flipY }),
    };
  });
}

/** Fits the layers from one rectangle into another, type and strokes by the mean of both factors. */
export function scaleLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  from: Rect,
  to: Rect,
  base: Layers,
): Design {
  const scaleX = to.w / Math.max(smallestSide, from.w);
  const scaleY = to.h / Math.max(smallestSide, from.h);
  const factor = Math.sqrt(Math.abs(scaleX * scaleY));
  return changeLeaves(design, boardID, ids, base, (rect, artboard, layer) => {
    const centre = { x: to.x + (rect.cx - from.x) * scaleX, y: to.y + (rect.cy - from.y) * scaleY };
    const { strokeWidth } = layer;
    const { w, h } = stretched(rect, scaleX, scaleY);
    return {
      ...boxAround(artboard, centre, w, h),
      ...scaleType(layer, factor),
      ...(strokeWidth && layer.kind !== "text" && { strokeWidth: strokeWidth * factor }),
    };
  });
}

/** The sides of a box when the board is stretched: a picture on its side grows in height as the board grows in width. */
function stretched({ w, h, rotation }: LayerRect, scaleX: number, scaleY: number): Pick<Rect, "w" | "h"> {
  if (!rotation || scaleX === scaleY) return { w: w * scaleX, h: h * scaleY };
  const [sin, cos] = [Math.sin(radians(rotation)), Math.cos(radians(rotation))];
  return { w: w * Math.hypot(scaleX * cos, scaleY * sin), h: h * Math.hypot(scaleX * sin, scaleY * cos) };
}

const boxAround = (artboard: Artboard, centre: Point, w: number, h: number): Rect =>
  rectToPercent(artboard, { x: centre.x - w / 2, y: centre.y - h / 2, w, h });

/** Only where the box goes: its size stays to the last digit. */
function cornerAround(artboard: Artboard, centre: Point, { w, h }: LayerRect): Point {
  const { x, y } = boxAround(artboard, centre, w, h);
  return { x, y };
}

/** Patches every leaf of the layers by its record in the base. */
function changeLeaves(
  design: Design,
  boardID: string,
  ids: readonly string[],
  base: Layers,
  change: (rect: LayerRect, artboard: Artboard, layer: Layer) => LayerPatch,
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const members = withDescendants(base, ids);
  const patches = new Map<string, LayerPatch>();
  for (const layer of base) {
    if (layer.kind === "group" || !members.has(layer.id)) continue;
    patches.set(layer.id, change(layerRectPx(artboard, layer), artboard, layer));
  }
  return applyPatches(design, artboard, patches);
}

/** Text whose size or width changed is measured anew, and groups are refitted. */
function applyPatches(design: Design, artboard: Artboard, patches: ReadonlyMap<string, LayerPatch>): Design {
  return updateArtboardLayers(design, artboard.id, (layers) => {
    const changed = replaceLayers(layers, patches, (layer) => {
      const next = patchRecord(layer, patches.get(layer.id)!);
      const resized = next.w !== layer.w || next.h !== layer.h || next.fontSize !== layer.fontSize;
      return resized ? reflowTextLayer(next, artboard, design) : next;
    });
    return fitGroupsToChildren(changed);
  });
}
