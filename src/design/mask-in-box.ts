import type { Layer, LayerMask, MaskOp, Point } from "./records/index.ts";

type Box = Pick<Layer, "x" | "y" | "w" | "h">;

/** The mask of one box as it lies on another: its points are percent of the box that it belongs to. */
export function maskInBox(mask: LayerMask, from: Box, to: Box): LayerMask {
  const place = ({ x, y }: Point): Point => ({
    x: ((from.x + (x / 100) * from.w - to.x) / to.w) * 100,
    y: ((from.y + (y / 100) * from.h - to.y) / to.h) * 100,
  });
  const scale = from.w / to.w;
  const op = (one: MaskOp): MaskOp => {
    if (one.type === "gradient") return { ...one, from: place(one.from), to: place(one.to) };
    if (one.type === "bitmap")
      return { ...one, from: place(one.from ?? { x: 0, y: 0 }), to: place(one.to ?? { x: 100, y: 100 }) };
    const points = one.points.map(place);
    return one.type === "lasso" ? { ...one, points } : { ...one, points, size: one.size * scale };
  };
  return {
    ...mask,
    strokes: mask.strokes.map((stroke) => ({
      ...stroke,
      points: stroke.points.map(place),
      size: stroke.size * scale,
    })),
    ops: mask.ops.map(op),
  };
}
