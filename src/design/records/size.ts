import type { PrintSpec } from "./print.ts";

export type PresetGroup = "Social" | "Author" | "Reader" | "Book" | "Print" | "Pinterest";

/** A named size, or with `artboards` a named set of artboards of one size. Pixels. */
export interface CanvasPreset {
  readonly id: string;
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly group: PresetGroup;
  readonly artboards?: number;
  readonly carousel?: boolean;
  readonly seamless?: boolean;
  readonly columns?: number;
  readonly feed?: boolean;
  readonly note?: string;
}

/** A request to make artboards of one size. */
export interface SizeSpec {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly count: number;
  readonly carousel: boolean;
  readonly seamless: boolean;
  readonly background: string;
  readonly columns?: number;
  readonly gap?: number;
  readonly feed?: boolean;
  readonly print?: PrintSpec;
}
