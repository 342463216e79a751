import type { Artboard, Design, Layer } from "../records/index.ts";
import { wordsOf } from "../text/words.ts";
import { reflowTextLayer } from "./text-reflow.ts";

type Sheet = Pick<Artboard, "width" | "height">;

/** Letters small enough for the longest word to stay on one line */
export function withWholeWords(layer: Layer, sheet: Sheet): Layer {
  const whole = layer.text ?? "";
  const words = wordsOf(whole).map(({ start, end }) => whole.slice(start, end));
  const text = words.reduce((longest, word) => (word.length > longest.length ? word : longest), "");
  const alone = reflowTextLayer({ ...layer, text, bind: undefined, textSizing: "auto" }, sheet);
  if (alone.w <= layer.w) return layer;
  const fontSize = Math.floor(((layer.fontSize ?? 0) * layer.w) / alone.w);
  // The room between letters doesn't shrink with them.
  return fontSize > 1 ? withWholeWords({ ...layer, fontSize }, sheet) : { ...layer, fontSize: 1 };
}

/** Steps of a size that is halved again and again: the last one is a hundredth of the first */
const rounds = 7;

/** The text in a box as high as it is. Its letters get smaller only when whole words would not fit into the box given. */
export function fitText(layer: Layer, sheet: Sheet, design?: Design): Layer {
  const whole = withWholeWords(layer, sheet);
  const laidOut = reflowTextLayer(whole, sheet, design);
  if (laidOut.h <= layer.h) return laidOut;
  let [low, high] = [0, whole.fontSize ?? 0];
  let best = laidOut;
  for (let round = 0; round < rounds; round++) {
    const fontSize = (low + high) / 2;
    const tried = reflowTextLayer({ ...whole, fontSize }, sheet, design);
    if (tried.h <= layer.h) [low, best] = [fontSize, tried];
    else high = fontSize;
  }
  return best;
}
