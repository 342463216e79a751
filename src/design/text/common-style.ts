import type { Layer, LayerPatch } from "../records/index.ts";
import { packRuns, restyleRunRange, runStyleAt } from "./runs.ts";

/**
 * Gives the layer what all of its words share: as long as each word has a font of its own, the layer's font says
 * nothing and changes nothing.
 */
export function withCommonStyle({ runs, text = "" }: Pick<Layer, "runs" | "text">): LayerPatch {
  if (!runs) return {};
  const { fontFamily, fontWeight, fontStyle, fontSize, letterSpacing, color, underline } = runStyleAt(
    runs,
    0,
    text.length,
  );
  const own = {
    ...(fontFamily && { fontFamily }),
    ...(fontWeight && { fontWeight }),
    ...(fontStyle && { fontStyle }),
    ...(fontSize && { fontSize }),
    ...(letterSpacing !== undefined && { letterSpacing }),
    ...(color && { color }),
    ...(underline !== undefined && { underline }),
  };
  if (!Object.keys(own).length) return {};
  const left = Object.fromEntries(Object.keys(own).map((key) => [key, undefined]));
  const { underline: _, ...fields } = own;
  return {
    ...fields,
    ...(color && { fillGradient: undefined }),
    ...(underline !== undefined && { textDecoration: underline ? "underline" : "none" }),
    runs: packRuns(restyleRunRange(runs, 0, text.length, left)).runs,
  };
}
