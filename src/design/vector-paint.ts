import type { Gradient, Layer } from "./records/index.ts";

export const plainFill = "#eaa6c4";
export const plainStroke = "#2a222d";

type LineStyle = "dash" | "lineCap" | "lineJoin" | "miterLimit";

/** Fill and stroke of a layer as an upright path has them, so that a shape looks the same when it becomes one. */
export function vectorPaint(
  layer: Layer,
): Pick<Layer, "fill" | "fillGradient" | "stroke" | "strokeWidth" | "strokeAlign" | LineStyle> {
  const fillGradient = unturnedGradient(layer);
  const { dash, lineCap, lineJoin, miterLimit } = layer;
  const line = { dash, lineCap, lineJoin, miterLimit };
  if (layer.kind === "vector") {
    const { fill, stroke, strokeWidth, strokeAlign } = layer;
    return {
      fill: fill || plainFill,
      fillGradient,
      stroke: stroke || "none",
      strokeWidth: strokeWidth ?? 0,
      strokeAlign,
      ...line,
    };
  }
  const { background, borderColor, borderWidth } = layer;
  // A path without a fill shows no gradient either; a shape does.
  const bare = fillGradient?.stops[0]?.color ?? "none";
  return {
    fill: background === "transparent" ? bare : background || "#ffffff",
    fillGradient,
    stroke: borderWidth ? borderColor || plainStroke : "none",
    strokeWidth: borderWidth || 0,
    // A shape doesn't grow by its border.
    strokeAlign: borderWidth ? "inside" : undefined,
    ...line,
  };
}

/** A gradient that follows its angle takes over the turn and the mirroring that the new layer no longer has. */
function unturnedGradient({ fillGradient, rotation, flipX, flipY }: Layer): Gradient | null | undefined {
  if (!fillGradient || !(rotation || flipX || flipY)) return fillGradient;
  const across = flipX ? -fillGradient.angle : fillGradient.angle;
  return { ...fillGradient, angle: (flipY ? 180 - across : across) + rotation };
}
