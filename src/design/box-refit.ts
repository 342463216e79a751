import type { Gradient, Layer, LayerPatch, Point, Rect } from "./records/index.ts";

/**
 * When a layer takes a new box without moving on the board, everything that it keeps as fractions of its box must be
 * told anew, or fills jump. The new box is given in percent of the old one, as `normalizePathToBox` gives it.
 */
export function refitToBox(layer: Layer, box: Rect): LayerPatch {
  const move = (point: Point): Point => ({
    x: (point.x * 100 - box.x) / box.w,
    y: (point.y * 100 - box.y) / box.h,
  });
  const moveEnds = <Ends extends { readonly from?: Point; readonly to?: Point }>(ends: Ends): Ends => ({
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
