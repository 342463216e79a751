import { layerPercentToPoint, pointToLayerPercent } from "./geometry.ts";
import type { Gradient, Layer, LayerPatch, LayerRect, Point } from "./records/index.ts";

type Ends = { readonly from?: Point; readonly to?: Point };
type Flips = Pick<Layer, "flipX" | "flipY">;

const mirrored = ({ x, y }: Point, { flipX, flipY }: Flips): Point => ({
  x: flipX ? 100 - x : x,
  y: flipY ? 100 - y : y,
});

/**
 * Gradients and halftones keep their ends as fractions of the layer's box. When an edit gives the layer another box
 * (board pixels) without moving what it shows, they must be told anew, or fills jump.
 */
export function refitToBox(layer: Layer, before: LayerRect, after: LayerRect, flips: Flips = {}): LayerPatch {
  const move = (point: Point): Point => {
    const shown = layerPercentToPoint(before, mirrored({ x: point.x * 100, y: point.y * 100 }, layer));
    const { x, y } = mirrored(pointToLayerPercent(after, shown), flips);
    return { x: x / 100, y: y / 100 };
  };
  const moveEnds = <Kind extends Ends>(ends: Kind): Kind => ({
    ...ends,
    ...(ends.from && { from: move(ends.from) }),
    ...(ends.to && { to: move(ends.to) }),
  });
  const hasEnds = (gradient?: Gradient | null): gradient is Gradient =>
    Boolean(gradient?.from || gradient?.to);
  const { fillGradient, effects, appearance } = layer;
  const overlay = effects?.gradientOverlay;
  const halftone = effects?.halftone;
  return {
    ...(hasEnds(fillGradient) && { fillGradient: moveEnds(fillGradient) }),
    ...(appearance?.some((item) => hasEnds(item.gradient)) && {
      appearance: appearance.map((item) =>
        hasEnds(item.gradient) ? { ...item, gradient: moveEnds(item.gradient) } : item,
      ),
    }),
    ...((halftone || hasEnds(overlay?.gradient)) && {
      effects: {
        ...effects,
        ...(halftone && { halftone: moveEnds(halftone) }),
        ...(overlay && { gradientOverlay: { ...overlay, gradient: moveEnds(overlay.gradient) } }),
      },
    }),
  };
}
