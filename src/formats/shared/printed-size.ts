import type { PrintSpec } from "../../design/records/index.ts";
import { sheetOfPaper } from "../../design/sizes/print-geometry.ts";

/** Pixels an inch from which on a picture was made for paper: screens have up to 144. */
export const forPaper = 150;

interface Size {
  readonly width: number;
  readonly height: number;
}

/** A page that comes from paper, or from a program that tells how large it prints, keeps that size. */
export function printedSize({ width, height }: Size, dpi: number): PrintSpec {
  const isMetric = [width, height].every((side) => {
    const length = (side / dpi) * 25.4;
    return Math.abs(length - Math.round(length)) < 0.1;
  });
  return sheetOfPaper(width, height, dpi, isMetric ? "mm" : "in");
}

/** The same for painted pages, which are mostly made for screens */
export const paintedSize = (page: Size, dpi: number): { readonly print?: PrintSpec } =>
  dpi >= forPaper ? { print: printedSize(page, Math.round(100 * dpi) / 100) } : {};
