import { updateArtboardLayers } from "./document.ts";
import { layerRings } from "./layer-outline.ts";
import { fitGroupsToChildren } from "./layer-tree.ts";
import { findArtboard, findLayers } from "./operations/find.ts";
import { areaLayer, boardLines, unite } from "./outline-stroke.ts";
import { type LineEnds, polygonBooleanOps, strokeToPolygons } from "./polygon-booleans.ts";
import type { Artboard, Design, Layer } from "./records/index.ts";
import { plainStroke, vectorPaint } from "./vector-paint.ts";

/** Their points may be so many offsets long. */
const sharpCorners = { miterLimit: 4, keepsPoints: true };

export type OffsetJoin = LineEnds["join"];

/** The layer's area grown by that many pixels on all sides, or shrunk; a line becomes a band. */
export function offsetPath(artboard: Artboard, layer: Layer, offset: number, join: OffsetJoin): Layer | null {
  const lines = boardLines(artboard, layer);
  const area = lines.some(({ closed }) => closed) ? layerRings(artboard, layer) : [];
  const reach = Math.max(area.length ? 0.01 : 0.5, Math.abs(offset));
  const bands = lines
    .filter(({ closed }) => closed || !area.length)
    .map(({ points, closed }) =>
      strokeToPolygons(points, closed, reach, { join, cap: "round", ...sharpCorners }),
    );
  const band = unite(bands);
  if (!band.length) return null;
  const result = !area.length
    ? band
    : offset < 0
      ? polygonBooleanOps.difference(area, band)
      : polygonBooleanOps.union(area, band);
  const { fill, fillGradient, stroke } = vectorPaint(layer);
  const colour = [fill, stroke].find((one) => one && one !== "none") ?? plainStroke;
  return areaLayer(artboard, layer, result, {
    name: `${layer.name || "Path"} offset`,
    fill: colour,
    fillGradient,
    z: layer.z - 0.001,
  });
}

/** The layers with their offsets directly beneath them; null when none of them is a path, shape or brush line. */
export function offsetLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  offset: number,
  join: OffsetJoin,
): { doc: Design; ids: readonly string[] } | null {
  const board = findArtboard(design, boardID);
  if (!board) return null;
  const made = findLayers(board.layers, ids)
    .filter(({ kind }) => kind === "vector" || kind === "shape" || kind === "brush")
    .flatMap((layer) => offsetPath(board, layer, offset, join) ?? []);
  if (!made.length) return null;
  const doc = updateArtboardLayers(design, boardID, (layers) => fitGroupsToChildren([...layers, ...made]));
  return { doc, ids: made.map(({ id }) => id) };
}
