import { type AlignEdge, alignOffsets, distributeOffsets, matchSize, tidyGridOffsets } from "../alignment.ts";
import { withClipped } from "../clipping-sets.ts";
import { artboardRect, layerRectPx, rectToPercent, unionBounds } from "../geometry.ts";
import { isEffectivelyLocked } from "../layer-tree.ts";
import type { Artboard, Design, Layer, Point, Rect } from "../records/index.ts";
import { findArtboard, findLayers, withDescendants } from "./find.ts";
import { moveEachLayer, updateLayers } from "./layers.ts";
import { seenBounds } from "./transform.ts";

/**
 * Lines the layers up with the artboard, with one of them or with what they cover together. Those that are locked stay,
 * and the others line up with them.
 */
export function alignLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  edge: AlignEdge,
  target?: "board" | "key" | "selection",
  keyID?: string | null,
): Design {
  return moveAsWholes(design, boardID, ids, (rects, artboard) => {
    const board = target === "board" || ids.length === 1;
    const key = target === "key" && keyID ? seenBounds(artboard, [keyID]) : null;
    const goal = board ? artboardRect(artboard) : (key ?? unionBounds(rects));
    return goal ? alignOffsets(rects, edge, goal) : [];
  });
}

/** Equal gaps between the first and the last. */
export function distributeLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  axis: "x" | "y",
): Design {
  return moveAsWholes(design, boardID, ids, (rects) => distributeOffsets(rects, axis));
}

/** An even grid inside the joint bounds. */
export function tidyUpLayers(design: Design, boardID: string, ids: readonly string[]): Design {
  return moveAsWholes(design, boardID, ids, tidyGridOffsets);
}

/**
 * Moves each layer with its contents by the offset found for its bounds; empty groups take no part. What is clipped to a
 * layer goes along, unless it is one of them itself.
 */
function moveAsWholes(
  design: Design,
  boardID: string,
  ids: readonly string[],
  offsetsFor: (rects: readonly Rect[], artboard: Artboard) => readonly Point[],
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard) return design;
  const parts = findLayers(artboard.layers, ids).flatMap((layer) => {
    const rect = seenBounds(artboard, [layer.id]);
    const isHeld = layer.lockPosition || isEffectivelyLocked(artboard.layers, layer);
    return rect ? { id: layer.id, rect, isHeld } : [];
  });
  const offsets = offsetsFor(
    parts.map((part) => part.rect),
    artboard,
  );
  const sums = new Map<string, Point>();
  parts.forEach(({ id, isHeld }, place) => {
    const { x, y } = offsets[place] ?? { x: 0, y: 0 };
    if (isHeld || (!x && !y)) return;
    const clipped = withClipped(artboard.layers, [id]).filter((each) => each === id || !ids.includes(each));
    for (const member of withDescendants(artboard.layers, clipped)) {
      const sum = sums.get(member);
      sums.set(member, { x: x + (sum?.x ?? 0), y: y + (sum?.y ?? 0) });
    }
  });
  return moveEachLayer(design, boardID, sums);
}

/** The layers take the width, the height or (for any other value) both of the first. */
export function matchLayerSize(
  design: Design,
  boardID: string,
  ids: readonly string[],
  which: "w" | "h" | "both",
): Design {
  const artboard = findArtboard(design, boardID);
  if (!artboard || ids.length < 2) return design;
  const layers = findLayers(artboard.layers, ids).filter((layer) => layer.kind !== "group");
  const rects = layers.map((layer) => layerRectPx(artboard, layer));
  if (!rects.length) return design;
  const boxes = new Map(
    matchSize(rects, rects[0], which).map(({ cx, cy, w, h }, place) => [
      layers[place].id,
      rectToPercent(artboard, { x: cx - w / 2, y: cy - h / 2, w, h }),
    ]),
  );
  return updateLayers(design, boardID, [...boxes.keys()], (layer) => boxes.get(layer.id)!);
}

export type Likeness = "kind" | "fill" | "font" | "stroke" | "blend";

/** The visible, free leaves that look like the reference in that respect. */
export function findSimilarLayers(
  artboard: Pick<Artboard, "layers">,
  reference: Layer,
  criterion: Likeness,
): string[] {
  const matches = likenesses[criterion] ?? likenesses.blend;
  return artboard.layers
    .filter((layer) => !layer.hidden && !layer.locked && layer.kind !== "group" && matches(layer, reference))
    .map((layer) => layer.id);
}

const likenesses: Readonly<Record<Likeness, (layer: Layer, reference: Layer) => boolean>> = {
  kind: (layer, reference) => layer.kind === reference.kind,
  fill: (layer, reference) => {
    const colour = fillColour(layer);
    return Boolean(colour) && colour === fillColour(reference);
  },
  font: (layer, reference) => layer.kind === "text" && layer.fontFamily === reference.fontFamily,
  stroke: (layer, reference) => {
    const colour = layer.stroke || layer.borderColor;
    return Boolean(colour) && colour === (reference.stroke || reference.borderColor);
  },
  blend: (layer, reference) => (layer.blendMode || "normal") === (reference.blendMode || "normal"),
};

function fillColour({ kind, color, fill, background }: Layer): string | undefined {
  return (kind === "text" ? color : kind === "vector" ? fill : background)?.toLowerCase();
}
