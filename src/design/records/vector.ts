/** Points of paths and brushes: percent of the layer box, 0 to 100 spans it; values outside are allowed. */
export interface Point {
  readonly x: number;
  readonly y: number;
}

/** `in` and `out` are absolute positions in the space of the node, not offsets. */
export interface PathNode extends Point {
  readonly in?: Point | null;
  readonly out?: Point | null;
  /** The tools keep the two handles of a smooth node in line. */
  readonly smooth?: boolean;
}

export interface Contour {
  readonly closed: boolean;
  readonly nodes: readonly PathNode[];
}

export interface VectorPath {
  readonly contours: readonly Contour[];
  readonly fillRule?: "nonzero" | "evenodd";
}

/** `t`: fraction of the contour's length; `w`: factor on the stroke width. */
export interface WidthStop {
  readonly t: number;
  readonly w: number;
}

export interface GradientStop {
  /** 0..1 */
  readonly offset: number;
  readonly color: string;
}

/** Angle 0 points up and grows clockwise. `from` and `to` are fractions 0..1 of the box. */
export interface Gradient {
  readonly type: "linear" | "radial";
  readonly angle: number;
  readonly stops: readonly GradientStop[];
  readonly from?: Point;
  readonly to?: Point;
  /** Of a radial one with both ends: where the radius across the one to `to` ends. Its rim is an ellipse then. */
  readonly across?: Point;
  /** Of a radial one with both ends: where its first colour lies, when that isn't the middle */
  readonly focus?: Point;
}

/** A plain rectangle; which space it is in is said where it is used. */
export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** A layer's box in board pixels before its rotation (degrees, clockwise) about the centre. */
export interface LayerRect extends Rect {
  readonly rotation: number;
  readonly cx: number;
  readonly cy: number;
}

/** screen = board × zoom + (x, y), in pixels of the viewport element. */
export interface View {
  readonly x: number;
  readonly y: number;
  readonly zoom: number;
}

/** [x, y] in board pixels */
export type RingPoint = readonly [number, number];

/** A closed line; its last point repeats the first. */
export type Ring = readonly RingPoint[];

/** The outline, then its holes. */
export type Polygon = readonly Ring[];

export type PolygonSet = readonly Polygon[];
