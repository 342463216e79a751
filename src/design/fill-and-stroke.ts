import type { Layer, LayerPatch } from "./records/index.ts";
import { hasArea } from "./vector-path.ts";

export type ColourSlot = "fill" | "stroke";

const ink = "#2a222d";

/** The colour that stands for the layer's fill or outline; "none" without one, null where the layer has no say. */
export function layerColour(layer: Layer, slot: ColourSlot): string | null {
  const fill = slot === "fill";
  switch (layer.kind) {
    case "text":
      return fill ? (layer.color ?? ink) : (layer.textStroke?.color ?? "none");
    case "vector":
      return (fill ? layer.fill : layer.stroke) ?? "none";
    case "shape":
      if (fill) return !layer.background || layer.background === "transparent" ? "none" : layer.background;
      return layer.borderWidth ? (layer.borderColor ?? ink) : "none";
    case "brush":
      return fill ? (layer.stroke ?? ink) : "none";
    case "image":
      return fill ? null : "none";
    default:
      return null;
  }
}

/** A fill shows only inside: an open line that gets one is closed. */
export function closedByFill({ path }: Layer): LayerPatch {
  if (!path || path.contours.some(({ closed }) => closed) || !path.contours.some(hasArea)) return {};
  const contours = path.contours.map((contour) =>
    hasArea(contour) ? { ...contour, closed: true } : contour,
  );
  return { path: { ...path, contours } };
}

/** The fields that give the layer that colour; none where it can't have it. */
export function layerColourPatch(layer: Layer, slot: ColourSlot, colour: string): LayerPatch {
  const none = colour === "none";
  if (slot === "fill") {
    const plain = { fillGradient: undefined };
    if (layer.kind === "text") return none ? {} : { color: colour, ...plain };
    if (layer.kind === "vector") return { fill: colour, ...plain, ...(!none && closedByFill(layer)) };
    if (layer.kind === "shape") return { background: none ? "transparent" : colour, ...plain };
    return layer.kind === "brush" && !none ? { stroke: colour } : {};
  }
  if (layer.kind === "text") {
    return { textStroke: none ? undefined : { color: colour, width: layer.textStroke?.width ?? 3 } };
  }
  if (layer.kind === "vector") {
    return none ? { stroke: colour } : { stroke: colour, strokeWidth: layer.strokeWidth || 4 };
  }
  if (layer.kind !== "shape") return {};
  return none ? { borderWidth: 0 } : { borderColor: colour, borderWidth: layer.borderWidth || 4 };
}
