import { withoutLed } from "../clipping-sets.ts";
import type { Design } from "../records/index.ts";
import { findArtboard, withoutNested } from "./find.ts";
import { flipLayers, layersBounds, rotateLayers, scaleLayers } from "./transform.ts";

export interface TransformEachSpec {
  /** Percent of the layer's width and height */
  readonly sx: number;
  readonly sy: number;
  /** Pixels */
  readonly dx: number;
  readonly dy: number;
  /** Degrees */
  readonly angle: number;
  readonly flipX: boolean;
  readonly flipY: boolean;
}

export const transformEachDefaults: TransformEachSpec = {
  sx: 100,
  sy: 100,
  dx: 0,
  dy: 0,
  angle: 0,
  flipX: false,
  flipY: false,
};

/** Changes every layer about its own middle, not about that of all. */
export function transformEach(
  design: Design,
  boardID: string,
  ids: readonly string[],
  { sx, sy, dx, dy, angle, flipX, flipY }: TransformEachSpec,
): Design {
  const { layers: before = [] } = findArtboard(design, boardID) ?? {};
  let next = design;
  for (const id of withoutLed(before, withoutNested(before, ids))) {
    const artboard = findArtboard(next, boardID);
    const from = artboard && layersBounds(artboard, [id]);
    if (!from) continue;
    const w = (from.w * sx) / 100;
    const h = (from.h * sy) / 100;
    const to = { x: from.x + (from.w - w) / 2 + dx, y: from.y + (from.h - h) / 2 + dy, w, h };
    next = scaleLayers(next, boardID, [id], from, to, artboard.layers);
    if (angle) {
      const { layers } = findArtboard(next, boardID)!;
      next = rotateLayers(next, boardID, [id], { x: to.x + w / 2, y: to.y + h / 2 }, angle, layers);
    }
    if (flipX) next = flipLayers(next, boardID, [id], "x");
    if (flipY) next = flipLayers(next, boardID, [id], "y");
  }
  return next;
}
