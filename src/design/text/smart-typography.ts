import { asTyped, replaceShown, type ShownText } from "./shown-text.ts";

export interface SmartSwitches {
  readonly quotes?: boolean | undefined;
  readonly fractions?: boolean | undefined;
}

export const fractionGlyphs: Readonly<Record<string, string>> = {
  "1/2": "½",
  "1/3": "⅓",
  "2/3": "⅔",
  "1/4": "¼",
  "3/4": "¾",
  "1/5": "⅕",
  "2/5": "⅖",
  "3/5": "⅗",
  "4/5": "⅘",
  "1/6": "⅙",
  "5/6": "⅚",
  "1/8": "⅛",
  "3/8": "⅜",
  "5/8": "⅝",
  "7/8": "⅞",
};

/** Typewriter marks become the typographer's; `previous` is the character before the text. */
export const applySmartTypography = (text: string, previous: string, switches: SmartSwitches): string =>
  smartenShown(asTyped(text), previous, switches).text;

export function smartenShown(
  shown: ShownText,
  previous: string,
  { quotes, fractions }: SmartSwitches,
): ShownText {
  let result = shown;
  if (quotes) {
    result = replaceShown(result, /\.\.\.|---?|(?<=\s)-(?=\s)/g, (match) =>
      match === "..." ? "…" : match === "-" ? "–" : "—",
    );
    result = curlQuotes(result, previous);
  }
  if (fractions) {
    result = replaceShown(result, /(?<![\d/])\d\/\d(?![\d/])/g, (match) => fractionGlyphs[match] ?? match);
  }
  return result;
}

/** Words and years that have lost their beginning: 'tis, '98, rock 'n' roll. Their mark is an apostrophe. */
const shortened =
  /^'(?:\d\ds?(?![\p{L}\d'])|n(?!\p{L})|(?:tis|tisn|twas|twasn|twere|twill|twould|twixt|tween|neath|till?|em|cause|cos|coz|cuz|bout|nuff)(?!\p{L}|'(?!\p{L})))/iu;

/**
 * A quote opens at the start, after a space and after an opening mark. One that follows a quote of the other
 * kind does as that one did, so that a quotation within a quotation opens too.
 */
function curlQuotes(shown: ShownText, previous: string): ShownText {
  let last = { index: -2, mark: "", opens: false };
  return replaceShown(shown, /["']/g, (mark, index) => {
    const before = index ? shown.text[index - 1] : previous;
    const nested = last.index === index - 1 && last.mark !== mark && last.opens;
    const cut = mark === "'" && shortened.test(shown.text.slice(index, index + 9));
    const opens = !cut && (nested || !before || /[\s([{—–“‘-]/.test(before));
    last = { index, mark, opens };
    return mark === '"' ? (opens ? "“" : "”") : opens ? "‘" : "’";
  });
}
