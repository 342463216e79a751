import type { BlendMode, GradientStop, Point, Rect, VectorPath } from "../../design/records/index.ts";
import type { Matrix } from "../shared/affine.ts";

/** What a page paints, lowest first, in points of the page with y growing downwards */
export type Part = Shape | Picture | Words | PartGroup | Drawn;

interface Look {
  /** 0..1 */
  readonly opacity: number;
  readonly blend: BlendMode;
  /** Null where nothing cuts it */
  readonly clip: Clip | null;
}

/** Where the page may be painted: inside the box and inside each of the shapes */
export interface Clip {
  readonly box: Rect;
  readonly shapes: readonly VectorPath[];
}

/** Colours are "#rrggbb", with two more digits where they are see-through. */
export type Fill = { readonly color: string } | { readonly ramp: Ramp };

/** Colours that run from one point of the page to another, or in rings around the first; as `Gradient` has them */
export interface Ramp {
  readonly type: "linear" | "radial";
  readonly from: Point;
  readonly to: Point;
  readonly across?: Point;
  readonly focus?: Point;
  readonly stops: readonly GradientStop[];
}

export interface Line {
  readonly color: string;
  readonly width: number;
  readonly cap: "butt" | "round" | "square";
  readonly join: "miter" | "round" | "bevel";
  readonly miterLimit: number;
  readonly dash: readonly number[];
}

export interface Shape extends Look {
  readonly kind: "shape";
  readonly name?: string;
  readonly path: VectorPath;
  readonly bounds: Rect;
  readonly fill?: Fill;
  readonly line?: Line;
}

export interface Picture extends Look {
  readonly kind: "picture";
  /** From the unit square, its y growing downwards */
  readonly matrix: Matrix;
  readonly bounds: Rect;
  readonly pixels: HTMLCanvasElement | ImageBitmap | VideoFrame;
  /** The object of the file that holds it, such as "12R" */
  readonly reference?: string;
}

/** Letters of one font on one line */
export interface Words extends Look {
  readonly kind: "words";
  readonly glyphs: Glyph[];
  readonly font: FontName;
  /** Height of the font in points of the page */
  readonly size: number;
  /** Along the line, clockwise, in radians */
  readonly angle: number;
  readonly fill?: Fill;
  readonly line?: Line;
  /** Mirrored, slanted or stretched letters can only be shapes, as can those of a font drawn by the file. */
  readonly isPlain: boolean;
}

export interface Glyph {
  /** Empty where the file doesn't say which letter it is */
  readonly text: string;
  /** Where it starts on its line, and where the next one would */
  readonly start: Point;
  readonly end: Point;
  /** Its shape on the page */
  readonly outline: VectorPath;
}

export interface FontName {
  readonly family: string;
  readonly weight: number;
  readonly italic: boolean;
}

export interface PartGroup extends Look {
  readonly kind: "group";
  readonly name?: string;
  readonly hidden?: boolean;
  /** What is in it blends with nothing below it. */
  readonly isolated?: boolean;
  readonly children: Part[];
}

/** What no layer can tell: the reader draws these operators as a picture, cut as it has to be. */
export interface Drawn extends Look {
  readonly kind: "drawn";
  readonly first: number;
  last: number;
  bounds: Rect;
}
