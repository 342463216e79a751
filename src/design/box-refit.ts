import { moveGradient } from "./fill-gradient.ts";
import { layerPercentToPoint, pointToLayerPercent } from "./geometry.ts";
import type { Gradient, Layer, LayerPatch, LayerRect, MaskOp, MaskStroke, Point } from "./records/index.ts";

type Flips = Pick<Layer, "flipX" | "flipY">;

const mirrored = ({ x, y }: Point, { flipX, flipY }: Flips): Point => ({
  x: flipX ? 100 - x : x,
  y: flipY ? 100 - y : y,
});

type Move = (percent: Point) => Point;

/** Where a point of the layer's box (percent) lies in another box, when it stays where it is on the board. */
const moveBetween =
  (layer: Layer, before: LayerRect, after: LayerRect, flips: Flips): Move =>
  (point) =>
    mirrored(pointToLayerPercent(after, layerPercentToPoint(before, mirrored(point, layer))), flips);

/**
 * Gradients and halftones keep their ends as fractions of the layer's box. When an edit gives the layer another box
 * (board pixels) without moving what it shows, they must be told anew, or fills jump.
 */
export function refitToBox(layer: Layer, before: LayerRect, after: LayerRect, flips: Flips = {}): LayerPatch {
  const movePercent = moveBetween(layer, before, after, flips);
  const move = (point: Point): Point => {
    const { x, y } = movePercent({ x: point.x * 100, y: point.y * 100 });
    return { x: x / 100, y: y / 100 };
  };
  const hasEnds = (gradient?: Gradient | null): gradient is Gradient =>
    Boolean(gradient?.from || gradient?.to);
  const { fillGradient, effects, appearance } = layer;
  const overlay = effects?.gradientOverlay;
  const halftone = effects?.halftone;
  return {
    ...(hasEnds(fillGradient) && { fillGradient: moveGradient(fillGradient, move) }),
    ...(appearance?.some((item) => hasEnds(item.gradient)) && {
      appearance: appearance.map((item) =>
        hasEnds(item.gradient) ? { ...item, gradient: moveGradient(item.gradient, move) } : item,
      ),
    }),
    ...((halftone || hasEnds(overlay?.gradient)) && {
      effects: {
        ...effects,
        ...(halftone && { halftone: { ...halftone, from: move(halftone.from), to: move(halftone.to) } }),
        ...(overlay && { gradientOverlay: { ...overlay, gradient: moveGradient(overlay.gradient, move) } }),
      },
    }),
  };
}

/** The same for the layer's mask, which lies in percent of its box. */
export function refitMask(layer: Layer, before: LayerRect, after: LayerRect, flips: Flips = {}): LayerPatch {
  const { mask } = layer;
  if (!mask) return {};
  const move = moveBetween(layer, before, after, flips);
  const moveStroke = <Stroke extends MaskStroke>(stroke: Stroke): Stroke => ({
    ...stroke,
    points: stroke.points.map(move),
    size: (stroke.size * before.w) / after.w,
  });
  const moveOp = (op: MaskOp): MaskOp => {
    switch (op.type) {
      case "gradient":
        return { ...op, from: move(op.from), to: move(op.to) };
      case "lasso":
        return { ...op, points: op.points.map(move) };
      case "stroke":
        return moveStroke(op);
      case "bitmap":
        return { ...op, from: move(op.from ?? { x: 0, y: 0 }), to: move(op.to ?? { x: 100, y: 100 }) };
    }
  };
  return {
    mask: { ...mask, strokes: (mask.strokes ?? []).map(moveStroke), ops: (mask.ops ?? []).map(moveOp) },
  };
}
