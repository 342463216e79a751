import { pageSide } from "../../design/page-side.ts";
import type { SizeSpec } from "../../design/records/index.ts";
import { makeSizeSpec } from "../../design/sizes/canvas-presets.ts";
import { sheetOfPaper } from "../../design/sizes/print-geometry.ts";
import { readSum } from "../../kit/index.ts";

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
  return pageSide(lengthIn(text, unit) * factor);
}

/** What was typed, also as a sum or in another unit of paper; 0 for what is no length */
function lengthIn(text: string, unit: SizeUnit): number {
  const units = Object.entries(inchesIn).map(([name, inches]) => [
    name,
    unit === "px" ? 1 : inches / inchesIn[unit],
  ]);
  return readSum(text, Object.fromEntries(units)) ?? 0;
}

/** The same size told in another unit, as it is written by hand */
export function inUnit(size: CustomSize, unit: SizeUnit): CustomSize {
  const digits = { px: 0, in: 3, cm: 2, mm: 1 }[unit];
  const converted = (text: string): string => {
    if (!lengthIn(text, size.unit)) return text;
    const factor = unit === "px" ? 1 : inchesIn[unit] * size.resolution;
    return String(Number((pixelsOf(text, size) / factor).toFixed(digits)));
  };
  return { ...size, unit, width: converted(size.width), height: converted(size.height) };
}

export function customSizeSpec(size: CustomSize): SizeSpec {
  const { count, background } = size;
  const [width, height] = [pixelsOf(size.width, size), pixelsOf(size.height, size)];
  const spec = makeSizeSpec(`${width} × ${height}`, width, height, count, background);
  const { unit, resolution } = size;
  const print = unit !== "px" && sheetOfPaper(width, height, resolution, unit === "in" ? "in" : "mm");
  return {
    ...spec,
    ...(count > 1 && { columns: Math.min(mostColumns, count) }),
    ...(print && { print }),
  };
}
