import type { BlendMode, Rect } from "../../design/records/index.ts";
import { identity, type Matrix } from "../shared/affine.ts";
import type { Clip, Line, Ramp } from "./parts.ts";
import type { PageOperators } from "./pdf-document.ts";

/** What the reader tells of a font */
export interface ReaderFont {
  readonly name: string;
  /** The reader's own name, under which it keeps the outlines */
  readonly loadedName: string;
  readonly bold?: boolean;
  readonly black?: boolean;
  readonly italic?: boolean;
  readonly vertical?: boolean;
  readonly fontMatrix?: Matrix;
  readonly defaultVMetrics?: readonly number[];
  readonly isType3Font?: boolean;
  /** Letters that are small drawings: the operators of each */
  readonly charProcOperatorList?: Readonly<Record<string, PageOperators>>;
}

/** What operators name: pictures, fonts, shadings and outlines of letters */
export type FindObject = (name: string) => unknown;

export interface Surroundings {
  readonly page: Rect;
  readonly find: FindObject;
  /** The layers that a file may show and hide, by their ids */
  readonly contentGroup: (properties: unknown) => { readonly name: string; readonly hidden: boolean } | null;
  readonly warnings: Set<string>;
}

/** A colour, a run of colours, "none", or a pattern that no layer has */
export type Ink = { readonly color: string } | { readonly ramp: Ramp } | "none" | "pattern";

/** All that a file may save and take back while it paints */
export interface GraphicsState {
  /** From the file's space to the page */
  readonly matrix: Matrix;
  /** The same where the content began: patterns lie in that space. */
  readonly base: Matrix;
  readonly fill: Ink;
  readonly stroke: Ink;
  readonly fillAlpha: number;
  readonly strokeAlpha: number;
  readonly blend: BlendMode;
  readonly lineWidth: number;
  readonly cap: Line["cap"];
  readonly join: Line["join"];
  readonly miterLimit: number;
  readonly dash: readonly number[];
  /** A mask of greys lies over all that is painted. */
  readonly masked: boolean;
  readonly clip: Clip;
  readonly font: ReaderFont | null;
  readonly fontSize: number;
  readonly letterSpacing: number;
  readonly wordSpacing: number;
  readonly stretch: number;
  readonly leading: number;
  readonly rise: number;
  /** 0 fills, 1 strokes, 2 does both, 3 neither; with 4 added it cuts what follows as well. */
  readonly textMode: number;
  readonly textMatrix: Matrix;
  readonly x: number;
  readonly y: number;
  readonly lineX: number;
  readonly lineY: number;
}

export const startingState = (matrix: Matrix, clip: Clip): GraphicsState => ({
  matrix,
  base: matrix,
  fill: { color: "#000000" },
  stroke: { color: "#000000" },
  fillAlpha: 1,
  strokeAlpha: 1,
  blend: "normal",
  lineWidth: 1,
  cap: "butt",
  join: "miter",
  miterLimit: 10,
  dash: [],
  masked: false,
  clip,
  font: null,
  fontSize: 12,
  letterSpacing: 0,
  wordSpacing: 0,
  stretch: 1,
  leading: 0,
  rise: 0,
  textMode: 0,
  textMatrix: identity,
  x: 0,
  y: 0,
  lineX: 0,
  lineY: 0,
});
