import { moveGradient } from "./fill-gradient.ts";
import { layerPercentToPoint, pointToLayerPercent } from "./geometry.ts";
import type { Gradient, Layer, LayerPatch, LayerRect, Point } from "./records/index.ts";

export type Flips = Pick<Layer, "flipX" | "flipY">;

const mirrored = ({ x, y }: Point, { flipX, flipY }: Flips): Point => ({
  x: flipX ? 100 - x : x,
  y: flipY ? 100 - y : y,
});

export type Move = (percent: Point) => Point;

/** Where a point of the layer's box (percent) lies in another box, when it stays where it is on the board. */
export const moveBetween =
  (layer: Flips, before: LayerRect, after: LayerRect, flips: Flips): Move =>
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
  // Effects lie in the box's axes: what the box turns no more, they turn by themselves.
  const turn = before.rotation - after.rotation;
  const inBox = (gradient: Gradient): Gradient =>
    gradient.from || gradient.to
      ? moveGradient(gradient, move)
      : { ...gradient, angle: gradient.angle + turn };
  return {
    ...(hasEnds(fillGradient) && { fillGradient: moveGradient(fillGradient, move) }),
    ...(appearance?.some((item) => hasEnds(item.gradient)) && {
      appearance: appearance.map((item) =>
        hasEnds(item.gradient) ? { ...item, gradient: moveGradient(item.gradient, move) } : item,
      ),
    }),
    ...((halftone || (overlay && (turn || hasEnds(overlay.gradient)))) && {
      effects: {
        ...effects,
        ...(halftone && {
          halftone: {
            ...halftone,
            from: move(halftone.from),
            to: move(halftone.to),
            angle: halftone.angle + turn,
          },
        }),
        ...(overlay && { gradientOverlay: { ...overlay, gradient: inBox(overlay.gradient) } }),
      },
    }),
  };
}
