import type { Pen } from "../pen.ts";
import type { LayerSpec } from "../template-layouts.ts";

/** What makes a template of its layout: words and pictures by the names of the layers, and what is drawn around them. */
export interface TemplateContent {
  readonly words?: Readonly<Record<string, string>>;
  /** Names of drawn samples, see `artAddress` */
  readonly pictures?: Readonly<Record<string, string>>;
  readonly behind?: Drawing;
  readonly over?: Drawing;
}

export type TemplateContents = Readonly<Record<string, TemplateContent>>;

type Drawing = (pen: Pen, tones: Tones) => readonly LayerSpec[];

export interface Tones {
  readonly accent: string;
  readonly paper: string;
  /** The paper with that share of the accent, 0 to 1 */
  tint(share: number): string;
}
