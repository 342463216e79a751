import type { ReactNode } from "react";

/**
 * One picture on the contact sheet. A file named `*.sheet.ts` or `*.sheet.tsx` in any room puts its default
 * export, a list of samples, on the sheet of that name.
 */
export interface Sample {
  readonly name: string;
  /** Pixels, for `draw` */
  readonly width?: number;
  readonly height?: number;
  draw?(canvas: HTMLCanvasElement): void | Promise<void>;
  render?(): ReactNode;
}
