import type { Layer } from "../../design/records/index.ts";
import { joinedLetter, lettersInParts } from "../../design/text/joined-letters.ts";
import { layerRuns } from "../../design/text/runs.ts";
import { asTyped, replaceShown, type ShownText, typedOffset } from "../../design/text/shown-text.ts";
import { smartenShown } from "../../design/text/smart-typography.ts";
import { type RunStyle, resolveRunStyle } from "./run-style.ts";

/** All that a layer shows, in one string, with the styles of its parts. */
export interface TextContent extends ShownText {
  readonly spans: readonly StyleSpan[];
}

export interface StyleSpan {
  readonly start: number;
  readonly end: number;
  readonly style: RunStyle;
}

/** `plain` text is in the layer's one style and stays as it was typed but for capitals. */
export function textContent(layer: Layer, text: string, plain: boolean): TextContent {
  const { smartQuotes, fractions } = layer.typography ?? {};
  const runs = plain ? [{ text }] : layerRuns(layer, text);
  const spans: StyleSpan[] = [];
  let shownText = "";
  let offsets: number[] | null = null;
  let typed = 0;
  for (const run of runs) {
    let shown = transformShown(
      layer,
      replaceShown(asTyped(run.text), /\r/g, () => ""),
      text,
    );
    if (!plain && (smartQuotes || fractions)) {
      shown = smartenShown(shown, shownText.slice(-1), { quotes: smartQuotes, fractions });
    }
    if (shown.offsets && !offsets) offsets = Array.from({ length: shownText.length }, (_, index) => index);
    if (offsets) {
      for (let index = 0; index < shown.text.length; index += 1) {
        offsets.push(typed + typedOffset(shown, index));
      }
    }
    const start = shownText.length;
    shownText += shown.text;
    typed += run.text.length;
    spans.push({ start, end: shownText.length, style: resolveRunStyle(layer, run) });
  }
  offsets?.push(typed);
  return { text: shownText, offsets, spans };
}

/** `whole`: the text that it is a part of */
export const applyTextTransform = (
  layer: Pick<Layer, "textTransform">,
  text: string,
  whole: string = text,
): string => transformShown(layer, asTyped(text), whole).text;

function transformShown(
  { textTransform }: Pick<Layer, "textTransform">,
  typed: ShownText,
  whole: string,
): ShownText {
  const shown = replaceShown(typed, lettersInParts, joinedLetter);
  if (textTransform !== "uppercase" && textTransform !== "lowercase") return shown;
  const language = languageOf(whole);
  const change = (text: string) =>
    textTransform === "uppercase" ? text.toLocaleUpperCase(language) : text.toLocaleLowerCase(language);
  const text = change(shown.text);
  if (text.length === shown.text.length) return { ...shown, text };
  // Some capitals take more letters, as in "Straße".
  return replaceShown(shown, /./gsu, change);
}

/**
 * Whose capitals are made by rules of their own, told by the letters and not by the computer, so that a design looks the
 * same everywhere: Turkish has an i with and one without a dot, Greek capitals lose their accents.
 */
const languageOf = (text: string): string =>
  /[ıİğĞ]/.test(text) ? "tr" : /[\u0370-\u03ff]/.test(text) ? "el" : "en";
