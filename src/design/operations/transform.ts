import { radians, roundTo } from "../../base/maths.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { clippingSets, withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import {
  centreOf,
  layerPercentToPoint,
  layerRectPx,
  pointToLayerPercent,
  rectToPercent,
  rotatedBounds,
  rotatePoint,
  smallestSide,
  turnedRect,
  unionBounds,
} from "../geometry.ts";
import {
  childLayers,
  descendantLayers,
  fitGroupsToChildren,
  layerTreeIndex,
  replaceLayers,
} from "../layer-tree.ts";
import { maskOnWords, movedMask } from "../mask-refit.ts";
import type { Artboard, Design, Layer, LayerPatch, LayerRect, Point, Rect } from "../records/index.ts";
import { findArtboard, findLayers, withDescendants } from "./find.ts";
import { moveLayersBy, updateLayers } from "./layers.ts";
import { scaleStrokes, scaleType } from "./style-scale.ts";
import { reflowTextLayer } from "./text-reflow.ts";

type Layers = readonly Layer[];

type Size = Pick<Rect, "w" | "h">;

/** A line has no height to grow from, or no width: it counts as grown as much as its length. */
function growth(from: Size, to: Size): { scaleX: number; scaleY: number } {
  const [scaleX, scaleY] = [to.w / Math.max(smallestSide, from.w), to.h / Math.max(smallestSide, from.h)];
  if (from.w <= smallestSide && from.h > smallestSide) return { scaleX: scaleY, scaleY };
  return from.h <= smallestSide && from.w > smallestSide ? { scaleX, scaleY: scaleX } : { scaleX, scaleY };
}

/** What the layers cover on the board, all leaves below them counted as they are turned. */
export function layersBounds(
  artboard: Pick<Artboard, "x" | "y" | "width" | "height" | "layers">,
  ids: Iterable<string>,
): Rect | null {
  const members = withDescendants(artboard.layers, ids);
  const leaves = artboard.layers.filter((layer) => layer.kind !== "group" && members.has(layer.id));
  return unionBounds(leaves.map((layer) => rotatedBounds(layerRectPx(artboard, layer))));
}

/** Leaves that reach as far as they show: a photo in a frame ends with the frame. */
export const seenLeaves = (layers: Layers, parent: string | null): string[] =>
  clippingSets(childLayers(layers, parent)).flatMap(([{ id, kind, hidden }]) => {
    if (hidden || kind === "adjust") return [];
    return kind === "group" ? seenLeaves(layers, id) : id;
  });

/** The same without what groups among them hide: this is what one lines up. */
export function seenBounds(
  artboard: Parameters<typeof layersBounds>[0],
  ids: readonly string[],
): Rect | null {
  const { byID } = layerTreeIndex(artboard.layers);
  const leaves = ids.flatMap((id) => (byID.get(id)?.kind === "group" ? seenLeaves(artboard.layers, id) : id));
  return layersBounds(artboard, leaves) ?? layersBounds(artboard, ids);
}

/** A group has no box of its own: it is what its leaves cover, as its frame on the board shows. */
function startRect(artboard: Artboard, start: Layer, base: Layers): LayerRect {
  const covered = start.kind === "group" && layersBounds({ ...artboard, layers: base }, [start.id]);
  return covered ? turnedRect(covered, start.rotation) : layerRectPx(artboard, start);
}

/**
 * Gives a layer a new box; a group carries its contents. Dragging a corner scales type, and a frame takes its photo along;
 * dragging an edge wraps type anew and shows more or less of the photo. All is measured from the base, the layers of the
 * drag's start.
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
  const { scaleX, scaleY } = growth(from, rect);

  const isWrapped = start.kind === "text" && !corner && Math.abs(scaleX - 1) > smallestSide;
  const patches = new Map<string, LayerPatch>();
  patches.set(id, {
    ...rectToPercent(artboard, rect),
    ...(start.kind !== "group" && { rotation: rect.rotation }),
    ...(start.kind === "text" && corner && withTextStroke(start, scaleX)),
    ...(isWrapped && { textSizing: "fixed" as const }),
  });
  const evenly = corner || Math.abs(scaleX - scaleY) < smallestSide;
  const clipped = evenly ? withClipped(base, [id]).slice(1) : [];
  const contents = [
    ...(start.kind === "group" ? descendantLayers(base, id) : []),
    ...findLayers(base, withDescendants(base, clipped)),
  ];
  const factor = Math.sqrt(Math.abs(scaleX * scaleY));
  const carry = (point: Point): Point => {
    const { x, y } = rotatePoint(point, centreOf(from), -from.rotation);
    const moved = { x: rect.x + (x - from.x) * scaleX, y: rect.y + (y - from.y) * scaleY };
    return rotatePoint(moved, centreOf(rect), rect.rotation);
  };
  for (const layer of contents) {
    const old = layerRectPx(artboard, layer);
    const { w, h } = stretched(old, scaleX, scaleY);
    patches.set(layer.id, {
      ...boxAround(artboard, carry(centreOf(old)), w, h),
      ...scaleType(layer, factor),
      ...scaleStrokes(layer, factor),
    });
  }
  const changed = applyPatches(design, artboard, patches, { groups: [start, ...contents], carry });
  if (isWrapped && start.mask && !start.textPath && !start.textFit) {
    const held = (text: Layer): LayerPatch => ({ mask: maskOnWords(artboard, start.mask!, start, text) });
    return updateLayers(changed, boardID, [id], held);
  }
  return start.kind === "group" && !evenly ? heldAtEdge(changed, boardID, id, from, rect) : changed;
}

/**
 * Turned layers can't be slanted, so what a stretched group covers is seldom just the wanted box: the edges that were to
 * stay do.
 */
function heldAtEdge(design: Design, boardID: string, id: string, from: Rect, to: Rect): Design {
  const artboard = findArtboard(design, boardID);
  const covered = artboard && layersBounds(artboard, [id]);
  if (!covered) return design;
  const shift = (at: "x" | "y", side: "w" | "h") => {
    const room = to[side] - covered[side];
    const [first, last] = [to[at] - from[at], to[at] + to[side] - from[at] - from[side]].map(Math.abs);
    const part = Math.abs(first! - last!) < smallestSide ? 0.5 : first! < last! ? 0 : 1;
    return to[at] + part * room - covered[at];
  };
  const [dx, dy] = [shift("x", "w"), shift("y", "h")];
  return Math.hypot(dx, dy) > smallestSide ? moveLayersBy(design, boardID, [id], dx, dy) : design;
}

function withTextStroke(layer: Layer, factor: number): LayerPatch {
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
  const carry = (point: Point) => rotatePoint(point, centre, angle);
  return changeLeaves(design, boardID, ids, base, carry, (rect, artboard) => ({
    ...cornerAround(artboard, carry(centreOf(rect)), rect),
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
  const carry = ({ x, y }: Point): Point =>
    axis === "x" ? { x: 2 * middle.cx - x, y } : { x, y: 2 * middle.cy - y };
  return changeLeaves(design, boardID, ids, current.layers, carry, (rect, artboard, layer) => ({
    ...cornerAround(artboard, carry(centreOf(rect)), rect),
    rotation: -rect.rotation || 0,
    ...(axis === "x" ? { flipX: !layer.flipX } : { flipY: !layer.flipY }),
  }));
}

/**
 * Fits the layers from one rectangle into another, type and strokes by the mean of both factors. A shape alone keeps
 * the width of its strokes.
 */
export function scaleLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  from: Rect,
  to: Rect,
  base: Layers,
): Design {
  const { scaleX, scaleY } = growth(from, to);
  const factor = Math.sqrt(Math.abs(scaleX * scaleY));
  const alone = ids.length === 1;
  const carry = ({ x, y }: Point): Point => ({
    x: to.x + (x - from.x) * scaleX,
    y: to.y + (y - from.y) * scaleY,
  });
  return changeLeaves(design, boardID, ids, base, carry, (rect, artboard, layer) => {
    const { w, h } = stretched(rect, scaleX, scaleY);
    return {
      ...boxAround(artboard, carry(centreOf(rect)), w, h),
      ...scaleType(layer, factor),
      ...(!(alone && layer.id === ids[0] && layer.kind !== "text") && scaleStrokes(layer, factor)),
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

/** Where a point of the board comes to lie */
type Carry = (point: Point) => Point;

/** Patches every leaf of the layers, and of what is clipped to them, by its record in the base. */
function changeLeaves(
  design: Design,
  boardID: string,
  ids: readonly string[],
  base: Layers,
  carry: Carry,
  change: (rect: LayerRect, artboard: Artboard, layer: Layer) => LayerPatch,
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const members = findLayers(base, withDescendants(base, withClipped(base, ids)));
  const patches = new Map<string, LayerPatch>();
  for (const layer of members) {
    if (layer.kind !== "group") patches.set(layer.id, change(layerRectPx(artboard, layer), artboard, layer));
  }
  return applyPatches(design, artboard, patches, { groups: members, carry });
}

/**
 * Text whose size or width changed is measured anew, and groups are refitted. `groups`: those among these layers, by
 * their records at the start, take their masks along.
 */
function applyPatches(
  design: Design,
  artboard: Artboard,
  patches: ReadonlyMap<string, LayerPatch>,
  { groups, carry }: { readonly groups: Layers; readonly carry: Carry },
): Design {
  const masked = new Map(
    groups.flatMap((layer) => (layer.kind === "group" && layer.mask ? [[layer.id, layer]] : [])),
  );
  return updateArtboardLayers(design, artboard.id, (layers) => {
    const changed = replaceLayers(layers, patches, (layer) => {
      const next = patchRecord(layer, patches.get(layer.id)!);
      const resized = next.w !== layer.w || next.h !== layer.h || next.fontSize !== layer.fontSize;
      return resized ? reflowTextLayer(next, artboard, design) : next;
    });
    return replaceLayers(fitGroupsToChildren(changed), masked, (group) => {
      const start = masked.get(group.id)!;
      const [from, to] = [layerRectPx(artboard, start), layerRectPx(artboard, group)];
      const move = (point: Point) => pointToLayerPercent(to, carry(layerPercentToPoint(from, point)));
      return { ...group, mask: movedMask(start.mask!, move, from, to) };
    });
  });
}
