/** What one of a unit is in the numbers of a field, such as 0.01 for "cm" in one that counts metres */
export type UnitValues = Readonly<Record<string, number>>;

/** Of "1,080": a thousand and eighty here, or little more than one */
const commaGroups = new Intl.NumberFormat().formatToParts(1e5).some(({ value }) => value === ",");

/**
 * A number, or a simple sum of numbers: "1080/2 + 24 px", "(8,5 − 2) × 3". Units without a value say nothing.
 * Unreadable text gives null.
 */
export function readSum(text: string, units: UnitValues = {}, groups = commaGroups): number | null {
  const tokens = plainDigits(text)
    .replace(/\d[\d.,]*/g, (number) => withoutGroups(number, groups))
    .replace(/×\s*$/, "")
    .replace(/[−–]/g, "-")
    .replace(/[×·]/g, "*")
    .replace(/[÷:]/g, "/")
    .replace(/,/g, ".")
    .match(/\d*\.?\d+(?:e[+-]?\d+)?|[-+*/()]|[^\s\d.]+|\S/gi);
  if (!tokens) return null;
  let at = 0;

  const sum = (): number => {
    let value = product();
    while (tokens[at] === "+" || tokens[at] === "-") value += tokens[at++] === "+" ? product() : -product();
    return value;
  };
  const product = (): number => {
    let value = measure();
    while (tokens[at] === "*" || tokens[at] === "/")
      value = tokens[at++] === "*" ? value * measure() : value / measure();
    return value;
  };
  const measure = (): number => {
    const value = factor();
    return isUnit(tokens[at]) ? value * (units[tokens[at++]!.toLowerCase()] ?? 1) : value;
  };
  const factor = (): number => {
    const token = tokens[at++];
    if (token === "-") return -factor();
    if (token === "+") return factor();
    if (token !== "(") return token === undefined ? Number.NaN : Number(token);
    const value = sum();
    return tokens[at++] === ")" ? value : Number.NaN;
  };

  const value = sum();
  return at === tokens.length && Number.isFinite(value) ? value : null;
}

/** Full-width and Arabic digits as ours, and thousands that stand apart by a space or an apostrophe joined */
const plainDigits = (text: string): string =>
  text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15))
    .replace(/٫/g, ".")
    .replace(/(?<![\d.,])\d{1,3}(?:[\s'’٬]\d{3})+(?!\d)/g, (number) => number.replace(/\D/g, ""));

/** What stands between thousands goes, whichever sign that is: "1,234.5", "1.234,5", "1,234,567". */
function withoutGroups(number: string, commaGroups: boolean): string {
  const [first, second] = new Set(number.match(/[.,]/g));
  const isGrouped =
    second !== undefined ||
    /([.,])\d+\1/.test(number) ||
    (commaGroups && /^[1-9]\d{0,2},\d{3}$/.test(number));
  const sound = /^\d{1,3}(?:([.,])\d{3})(?:\1\d{3})*(?:(?!\1)[.,]\d+)?$/.test(number);
  return isGrouped && sound ? number.replaceAll(first!, "") : number;
}

/** The short words that stand behind a number: px, mm, m, s, K, %, ° */
const isUnit = (token: string | undefined): boolean =>
  token !== undefined && /^([a-z]{1,4}|%|°|")$/i.test(token);
