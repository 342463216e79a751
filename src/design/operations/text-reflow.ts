import { patchRecord } from "../patch-record.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";

/** A patch with any of these keys, even without a value, lays a text out anew. */
export const textLayoutKeys: readonly (keyof Layer)[] = [
  "text",
  "fontSize",
  "fontFamily",
  "fontWeight",
  "fontStyle",
  "lineHeight",
  "letterSpacing",
  "textSizing",
  "w",
  "textTransform",
  "bind",
  "runs",
  "paragraphSpacing",
  "firstIndent",
  "columns",
  "columnGap",
  "dropCap",
  "typography",
  "textAlign",
  "textFit",
];

/** The size of a text in a box of that width, all in artboard pixels; the design tells what bound text shows. */
export type TextMeasurer = (
  layer: Layer,
  width: number,
  design?: Design,
) => { readonly width: number; readonly height: number };

let measureText: TextMeasurer | null = null;

/** Letters are measured where they are drawn: the renderer hands its measure in at start. */
export function setTextMeasurer(measure: TextMeasurer | null): void {
  measureText = measure;
}

/** The layer with a box as high as its text, and as wide too when it sizes itself. */
export function reflowTextLayer(
  layer: Layer,
  artboard: Pick<Artboard, "width" | "height">,
  design?: Design,
): Layer {
  if (layer.kind !== "text" || layer.textPath || layer.textFit === "fill" || !measureText) return layer;
  const size = measureText(layer, (layer.w / 100) * artboard.width, design);
  const h = (size.height / artboard.height) * 100;
  if (layer.textSizing !== "auto") return patchRecord(layer, { h });
  return patchRecord(layer, { w: Math.max(1, ((size.width + 2) / artboard.width) * 100), h });
}
