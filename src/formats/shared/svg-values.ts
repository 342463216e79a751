/** CSS pixels */
const units: Readonly<Record<string, number>> = {
  px: 1,
  pt: 96 / 72,
  pc: 16,
  mm: 96 / 25.4,
  cm: 96 / 2.54,
  in: 96,
};

/** A length in pixels; percents count from the reference, which also stands in for what can't be read. */
export function svgLength(text: string | null | undefined, reference: number): number {
  const found = /^\s*([+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?)\s*([a-z%]*)/i.exec(text ?? "");
  if (!found) return reference;
  const value = Number(found[1]);
  const unit = found[2].toLowerCase();
  return unit === "%" ? (value / 100) * reference : value * (units[unit] ?? 1);
}

/** The id inside "url(#id)", else null. */
export const urlReference = (text: string | null | undefined): string | null =>
  /url\(\s*["']?#([^"')]+)["']?\s*\)/.exec(text ?? "")?.[1] ?? null;

/** The first that a style's name holds counts: "Semi-Bold" is no "Bold". */
const weights: readonly (readonly [RegExp, number])[] = [
  [/hairline|thin/i, 100],
  [/(?:extra|ultra)-?light/i, 200],
  [/light/i, 300],
  [/(?:semi|demi)-?bold/i, 600],
  [/(?:extra|ultra)-?bold/i, 800],
  [/black|heavy/i, 900],
  [/bold/i, 700],
  [/medium/i, 500],
];

export const fontWeightOf = (styleName: string): number =>
  weights.find(([pattern]) => pattern.test(styleName))?.[1] ?? 400;

/** The size to which a placed picture is reduced, or null when it stays: three times its box is sharp enough. */
export function rasterSizeFor(
  width: number,
  height: number,
  box: { readonly w: number; readonly h: number },
): { width: number; height: number } | null {
  const pixels = width * height;
  const wanted = Math.min(1, (3 * box.w) / width, (3 * box.h) / height, Math.sqrt(36e6 / pixels));
  const scale = Math.max(wanted, Math.min(1, Math.sqrt(4e6 / pixels)));
  if (scale >= 0.98) return null;
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
}
