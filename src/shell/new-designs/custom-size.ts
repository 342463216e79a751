import { pageSide } from "../../design/page-side.ts";
import type { SizeSpec } from "../../design/records/index.ts";
import { makeSizeSpec } from "../../design/sizes/canvas-presets.ts";

export type SizeUnit = "px" | "in" | "mm" | "cm";

const inchesIn: Readonly<Record<Exclude<SizeUnit, "px">, number>> = { in: 1, mm: 1 / 25.4, cm: 1 / 2.54 };

const mostColumns = 5;

/** The form as it is filled in: lengths are the text just typed. */
export interface CustomSize {
  readonly width: string;
  readonly height: string;
  readonly unit: SizeUnit;
  /** Pixels an inch, for the units of paper */
  readonly resolution: number;
  readonly count: number;
  readonly background: string;
}

export function pixelsOf(
  text: string,
  { unit, resolution }: Pick<CustomSize, "unit" | "resolution">,
): number {
  const factor = unit === "px" ? 1 : inchesIn[unit] * resolution;
  // A comma for the decimals is what many keyboards give.
  return pageSide(Number(text.replace(",", ".")) * factor);
}

export function customSizeSpec(size: CustomSize): SizeSpec {
  const { count, background } = size;
  const [width, height] = [pixelsOf(size.width, size), pixelsOf(size.height, size)];
  const spec = makeSizeSpec(`${width} × ${height}`, width, height, count, background);
  return count > 1 ? { ...spec, columns: Math.min(mostColumns, count) } : spec;
}
