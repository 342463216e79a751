import type { Layer, TextRun, TextRunStyle } from "../../design/records/index.ts";

export const defaultFontSize = 48;
export const defaultLineHeight = 1.15;

/** A run's style with every value settled. */
export interface RunStyle {
  readonly family: string;
  readonly weight: number;
  readonly style: string;
  readonly size: number;
  /** Absent: the layer's fill */
  readonly color?: string | undefined;
  readonly underline: boolean;
  readonly strike: boolean;
  readonly spacing: number;
  readonly shift?: TextRunStyle["shift"];
  readonly highlight?: string | undefined;
  readonly caps?: TextRunStyle["caps"];
}

export function resolveRunStyle(layer: Layer, run: Partial<TextRun> = {}): RunStyle {
  return {
    family: run.fontFamily || layer.fontFamily || "Inter",
    weight: run.fontWeight || layer.fontWeight || 400,
    style: run.fontStyle || layer.fontStyle || "normal",
    size: run.fontSize || layer.fontSize || defaultFontSize,
    color: run.color,
    underline: run.underline ?? layer.textDecoration === "underline",
    strike: run.strike ?? false,
    spacing: run.letterSpacing ?? layer.letterSpacing ?? 0,
    shift: run.shift,
    highlight: run.highlight,
    caps: run.caps ?? layerCaps[layer.typography?.caps ?? ""],
  };
}

/** Titling capitals need letters of their own, which no font of the catalogue has. */
const layerCaps: Readonly<Record<string, RunStyle["caps"]>> = {
  "small-caps": "small",
  "all-small-caps": "all-small",
};

/** Raised and lowered letters are drawn smaller. */
export const runDrawSize = (style: RunStyle): number => (style.shift ? style.size * 0.62 : style.size);

export const sameStyle = (a: RunStyle, b: RunStyle): boolean =>
  a === b || (Object.keys(a) as (keyof RunStyle)[]).every((key) => a[key] === b[key]);
