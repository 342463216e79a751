import { patchRecord } from "../../base/patch-record.ts";
import { rectToPercent } from "../geometry.ts";
import { layerPointMapping } from "../layer-space.ts";
import { maskOnWords } from "../mask-refit.ts";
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

/** The layer with a box as high as its text, and as wide too when it sizes itself; its first line stays where it is. */
export function reflowTextLayer(
  layer: Layer,
  artboard: Pick<Artboard, "width" | "height">,
  design?: Design,
): Layer {
  if (layer.kind !== "text" || layer.textPath || layer.textFit === "fill" || !measureText) return layer;
  const size = measureText(layer, (layer.w / 100) * artboard.width, design);
  const h = (size.height / artboard.height) * 100;
  if (layer.textSizing !== "auto") return heldInPlace(layer, patchRecord(layer, { h }), artboard);
  const w = Math.max(1, ((size.width + 2) / artboard.width) * 100);
  return heldInPlace(layer, patchRecord(layer, { w, h }), artboard);
}

/** The same after a change of the words or their type, which leaves the mask where it is on the page. */
export function reflowUnderMask(layer: Layer, artboard: Artboard, design?: Design): Layer {
  const fitted = reflowTextLayer(layer, artboard, design);
  const { mask } = layer;
  return mask && fitted !== layer ? { ...fitted, mask: maskOnWords(artboard, mask, layer, fitted) } : fitted;
}

/** A box that grows keeps its upper edge, and of that the left end, the middle or the right end, as the lines are set. */
function heldInPlace(
  layer: Layer,
  grown: Layer,
  { width, height }: Pick<Artboard, "width" | "height">,
): Layer {
  if (grown === layer) return layer;
  const artboard = { x: 0, y: 0, width, height };
  const anchor = { x: { center: 50, right: 100 }[grown.textAlign as string] ?? 0, y: 0 };
  const before = layerPointMapping(artboard, layer).toWorld(anchor);
  const { box, toWorld } = layerPointMapping(artboard, grown);
  const after = toWorld(anchor);
  const [dx, dy] = [before.x - after.x, before.y - after.y];
  if (Math.abs(dx) < 1e-9 && Math.abs(dy) < 1e-9) return grown;
  const { x, y } = rectToPercent(artboard, { ...box, x: box.x + dx, y: box.y + dy });
  return { ...grown, x, y };
}
