import { clamp } from "../../../base/maths.ts";
import {
  acceptsFillGradient,
  gradientEnds,
  gradientFillPatch,
  gradientSpaceToPoint,
  moveGradient,
  pointToGradientSpace,
} from "../../../design/fill-gradient.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance, vecAdd, vecDot, vecSub } from "../../../design/points.ts";
import type { Artboard, Design, Gradient, Layer, Point } from "../../../design/records/index.ts";
import type { Board } from "../../board/types.ts";

/** The gradient of the selected layer as it lies on the board. */
export interface GradientLine {
  readonly artboard: Artboard;
  readonly layer: Layer;
  /** Its ends always written out */
  readonly gradient: Gradient & { readonly from: Point; readonly to: Point };
  /** Board pixels */
  readonly from: Point;
  readonly to: Point;
  withGradient(design: Design, gradient: Gradient): Design;
}

export function gradientLine(board: Board): GradientLine | null {
  const layer = board.editable();
  if (!layer?.fillGradient || !acceptsFillGradient(layer)) return null;
  const artboard = board.activeBoard();
  const box = layerRectPx(artboard, layer);
  const ends = gradientEnds(layer.fillGradient, Math.max(1, box.w), Math.max(1, box.h));
  return {
    artboard,
    layer,
    gradient: { ...layer.fillGradient, ...ends },
    from: gradientSpaceToPoint(artboard, layer, ends.from),
    to: gradientSpaceToPoint(artboard, layer, ends.to),
    withGradient: (design, gradient) =>
      updateLayers(design, artboard.id, [layer.id], gradientFillPatch(layer, gradient)),
  };
}

/** The gradient with its ends elsewhere on the board; an ellipse turns and grows with them. */
export function withEnds(
  { artboard, layer, gradient, from, to }: GradientLine,
  ends: { readonly from: Point; readonly to: Point },
): Gradient {
  const before = vecSub(to, from);
  const now = vecSub(ends.to, ends.from);
  const size = vecDot(before, before) || 1;
  const along = vecDot(now, before) / size;
  const aside = (now.y * before.x - now.x * before.y) / size;
  const toLayer = (point: Point) => pointToGradientSpace(artboard, layer, point);
  const moved = moveGradient(gradient, (point) => {
    const { x, y } = vecSub(gradientSpaceToPoint(artboard, layer, point), from);
    return toLayer(vecAdd(ends.from, { x: along * x - aside * y, y: aside * x + along * y }));
  });
  return { ...moved, from: toLayer(ends.from), to: toLayer(ends.to) };
}

/** The nearest place on the line, 0 to 1, and how far the point is from it. */
export function placeOnLine(
  { from, to }: Pick<GradientLine, "from" | "to">,
  point: Point,
): { t: number; distance: number } {
  const along = vecSub(to, from);
  const t = clamp(vecDot(vecSub(point, from), along) / (vecDot(along, along) || 1), 0, 1);
  return { t, distance: pointDistance(point, { x: from.x + along.x * t, y: from.y + along.y * t }) };
}
