/** What one of a unit is in the numbers of a field, such as 0.01 for "cm" in one that counts metres */
export type UnitValues = Readonly<Record<string, number>>;

/**
 * A number, or a simple sum of numbers: "1080/2 + 24 px", "(8,5 − 2) × 3". Units without a value say nothing.
 * Unreadable text gives null.
 */
export function readSum(text: string, units: UnitValues = {}): number | null {
  const tokens = text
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

/** The short words that stand behind a number: px, mm, m, s, K, %, ° */
const isUnit = (token: string | undefined): boolean =>
  token !== undefined && /^([a-z]{1,4}|%|°|")$/i.test(token);
