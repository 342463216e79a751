import { encode } from "uqr";
import type { CorrectionLevel } from "./spec.ts";

/** The squares of a code */
export interface QrMatrix {
  /** Squares a side */
  readonly size: number;
  /** 1 to 40: the more text, the higher */
  readonly version: number;
  /** false outside the code */
  dark(row: number, column: number): boolean;
}

export class TooMuchText extends Error {
  override name = "TooMuchText";
  override message = "That's too much for one QR code. Try a shorter link or less text.";
}

/** The smallest code that holds the text. */
export function qrMatrix(text: string, level: CorrectionLevel): QrMatrix {
  try {
    const { size, version, data } = encode(text || " ", { ecc: level, border: 0 });
    return { size, version, dark: (row, column) => data[row]?.[column] ?? false };
  } catch (error) {
    throw error instanceof RangeError ? new TooMuchText() : error;
  }
}

/** Squares of the three large corners */
export function isFinderModule(row: number, column: number, size: number): boolean {
  const [top, left] = [row < 7, column < 7];
  return (top && left) || (top && column >= size - 7) || (left && row >= size - 7);
}
