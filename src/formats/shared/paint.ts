import { clamp } from "../../base/maths.ts";
import type { GradientStop } from "../../design/records/index.ts";

interface GradientPaint {
  readonly stops: readonly GradientStop[];
  readonly alpha: number;
}

/** What a shape of a read file is filled or stroked with. */
export type Paint =
  | { readonly kind: "color"; readonly color: string; readonly alpha: number }
  | (GradientPaint & {
      readonly kind: "linear";
      readonly x1: number;
      readonly y1: number;
      readonly x2: number;
      readonly y2: number;
    })
  | (GradientPaint & {
      readonly kind: "radial";
      readonly cx: number;
      readonly cy: number;
      readonly r: number;
      /** Where the rings begin; the centre when absent */
      readonly fx?: number;
      readonly fy?: number;
    });

/** One colour in place of a paint, for what can't have a gradient: its middle stop. */
export function representativeColour(
  paint: Paint | null | undefined,
): { color: string; alpha: number } | null {
  if (!paint) return null;
  if (paint.kind === "color") return { color: paint.color, alpha: paint.alpha };
  const stop = paint.stops[paint.stops.length >> 1] ?? paint.stops[0];
  return stop ? { color: stop.color, alpha: paint.alpha } : null;
}

export function canvasPaint(context: CanvasRenderingContext2D, paint: Paint): string | CanvasGradient {
  if (paint.kind === "color") return paint.color;
  const gradient =
    paint.kind === "linear"
      ? context.createLinearGradient(paint.x1, paint.y1, paint.x2, paint.y2)
      : context.createRadialGradient(
          paint.fx ?? paint.cx,
          paint.fy ?? paint.cy,
          0,
          paint.cx,
          paint.cy,
          Math.max(0.01, paint.r),
        );
  for (const { offset, color } of paint.stops.toSorted((a, b) => a.offset - b.offset))
    gradient.addColorStop(clamp(offset, 0, 1), color);
  return gradient;
}
