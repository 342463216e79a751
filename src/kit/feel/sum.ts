/** A number, or a simple sum of numbers: "1080/2 + 24 px", "(8,5 − 2) × 3". Unreadable text gives null. */
export function readSum(text: string): number | null {
  const tokens = text
    .replace(/×\s*$/, "")
    .replace(/[−–]/g, "-")
    .replace(/[×·]/g, "*")
    .replace(/[÷:]/g, "/")
    .replace(/,/g, ".")
    .match(/\d*\.?\d+(?:e[+-]?\d+)?|[-+*/()]|[^\s\d.]+|\S/gi);
  if (!tokens) return null;
  const rest = tokens.filter((token, index) => !isUnit(token, tokens[index - 1]));
  let at = 0;

  const sum = (): number => {
    let value = product();
    while (rest[at] === "+" || rest[at] === "-") value += rest[at++] === "+" ? product() : -product();
    return value;
  };
  const product = (): number => {
    let value = factor();
    while (rest[at] === "*" || rest[at] === "/")
      value = rest[at++] === "*" ? value * factor() : value / factor();
    return value;
  };
  const factor = (): number => {
    const token = rest[at++];
    if (token === "-") return -factor();
    if (token === "+") return factor();
    if (token !== "(") return token === undefined ? Number.NaN : Number(token);
    const value = sum();
    return rest[at++] === ")" ? value : Number.NaN;
  };

  const value = sum();
  return at === rest.length && Number.isFinite(value) ? value : null;
}

/** The short words that stand behind a number: px, mm, m, s, K, %, ° */
const isUnit = (token: string, before: string | undefined): boolean =>
  before !== undefined && /[\d)]$/.test(before) && /^([a-z]{1,4}|%|°|")$/i.test(token);
