import type { Layer } from "../../design/records/index.ts";
import { textContent } from "./content.ts";
import { columnsOf, flowHeight, layoutFlow } from "./flow.ts";
import { measureParagraphs, widthOf } from "./line-breaks.ts";
import { defaultFontSize } from "./run-style.ts";
import type { TextLayout } from "./text-layout.ts";

const smallest = 0.02;

/** Grows or shrinks all of the text until it fills its box. */
export function fitToBox(layer: Layer, text: string, width: number, height: number): TextLayout {
  const scale = fillFitScale(layer, text, width, height);
  return { ...layoutFlow(scaleTextMetrics(layer, scale), text, width), scale };
}

export function fillFitScale(layer: Layer, text: string, width: number, height: number): number {
  const fits = (scale: number) => flowHeight(scaleTextMetrics(layer, scale), text, width) <= height;
  const words = measureParagraphs(layer, textContent(layer, text, false)).flatMap(({ words }) => words);
  const widest = words.reduce((most, word) => (word.space ? most : Math.max(most, widthOf([word]))), 1);
  // A little less than the whole column, as letters are drawn in steps of size.
  let high = Math.max(0.05, (columnsOf(layer, width).width / widest) * 0.9995);
  if (fits(high)) return high;
  let low = smallest;
  for (let round = 0; round < 18; round += 1) {
    const middle = (low + high) / 2;
    if (fits(middle)) low = middle;
    else high = middle;
  }
  return low;
}

/** All lengths of a text multiplied; factors of the size stay as they are. */
export function scaleTextMetrics(layer: Layer, factor: number): Layer {
  if (factor === 1) return layer;
  const scaled = <Key extends string>(key: Key, value: number | undefined) =>
    value === undefined ? {} : ({ [key]: value * factor } as Record<Key, number>);
  return {
    ...layer,
    fontSize: (layer.fontSize || defaultFontSize) * factor,
    ...scaled("letterSpacing", layer.letterSpacing),
    ...scaled("paragraphSpacing", layer.paragraphSpacing),
    ...scaled("firstIndent", layer.firstIndent),
    ...scaled("columnGap", layer.columnGap),
    ...(layer.textStroke && {
      textStroke: { ...layer.textStroke, width: layer.textStroke.width * factor },
    }),
    ...(layer.runs && {
      runs: layer.runs.map((run) => ({
        ...run,
        ...scaled("fontSize", run.fontSize),
        ...scaled("letterSpacing", run.letterSpacing),
      })),
    }),
  };
}
