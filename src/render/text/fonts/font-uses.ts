import type { Layer } from "../../../design/records/index.ts";
import { applyTextTransform } from "../content.ts";
import { type ShownIn, shownText } from "../layout.ts";
import type { FontUse } from "./faces.ts";

/** The faces that a text layer needs, each with the letters that it shows in it. */
export function fontUsesOf(layer: Layer, shownIn: ShownIn = {}): FontUse[] {
  if (layer.kind !== "text") return [];
  const whole = shownText(layer, shownIn);
  const text = applyTextTransform(layer, whole);
  const uses: FontUse[] = [{ ...layer, text }];
  if (layer.bind) return uses;
  for (const run of layer.runs ?? []) {
    uses.push({ ...layer, ...run, text: applyTextTransform(layer, run.text, whole) });
  }
  // Its letter is found when the lines are laid out: it is among the first.
  if (layer.dropCap) uses.push({ ...layer, ...layer.dropCap, text: text.slice(0, 8) });
  return uses;
}
