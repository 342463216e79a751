import type { Pen } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

/** The seven colours of a scene */
export interface Tones {
  /** Behind everything */
  readonly sky: string;
  readonly far: string;
  readonly mid: string;
  readonly near: string;
  readonly dark: string;
  readonly light: string;
  /** Lamps, suns and whatever the eye should find first */
  readonly glow: string;
}

/** Draws on a page 400 wide. */
export type Scene = (pen: Pen, height: number, tones: Tones) => readonly LayerSpec[];

const tone = (
  sky: string,
  far: string,
  mid: string,
  near: string,
  dark: string,
  light: string,
  lamp: string,
): Tones => ({
  sky,
  far,
  mid,
  near,
  dark,
  light,
  glow: lamp,
});

export const tones: Readonly<Record<string, Tones>> = {
  dusk: tone("#7a4a5a", "#a9604f", "#c97c5d", "#8c4238", "#5c332f", "#fbe6d2", "#f1a78c"),
  literary: tone("#dcc9a6", "#b98d63", "#6f7f7a", "#9b2d2d", "#2b2220", "#f8f0de", "#dca04b"),
  bookclub: tone("#f8d9cc", "#e9a48d", "#3f7f80", "#e0735f", "#2b1d2e", "#fff7ee", "#f6bd5f"),
  fantasy: tone("#1f1c38", "#3e3566", "#4f4a86", "#2a5058", "#14111f", "#f2e7cf", "#d9b25a"),
  spotlight: tone("#f2f2f2", "#c9c9c9", "#ff8a9c", "#ff4f6d", "#111111", "#ffffff", "#ffd0d8"),
  zine: tone("#ffd7a8", "#ff9c7f", "#6f7fb4", "#ff6f61", "#24315e", "#fdf3d7", "#ffc46b"),
  lifestyle: tone("#dfd6c6", "#b9c2a9", "#a5705a", "#7c8a6e", "#3a2e2a", "#faf6ef", "#e0b894"),
};
