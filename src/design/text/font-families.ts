import type { Design } from "../records/index.ts";

/** All families that a design uses, in the order in which they are first met. */
export function designFontFamilies(design: Pick<Design, "artboards" | "textStyles">): string[] {
  const layers = design.artboards.flatMap((artboard) => artboard.layers);
  const inLayers = layers.flatMap((layer) => [
    layer.fontFamily,
    ...(layer.runs ?? []).map((run) => run.fontFamily),
    layer.dropCap?.fontFamily,
  ]);
  const inStyles = (design.textStyles ?? []).map((style) => style.fontFamily);
  return [...new Set([...inLayers, ...inStyles].filter((family): family is string => Boolean(family)))];
}
