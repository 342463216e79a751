/*
 * Defines what a library shape is and the small builders with which the shape lists are written. A
 * shape pairs its parameters with a `make` function that turns their values into a path in the 0
 * to 100 space.
 */
import type { Contour, PathNode, Point, VectorPath } from "../records/index.ts";
import { closedContour } from "./outlines.ts";

export type ShapeGroup = "Basics" | "Stars & badges" | "Nature & cosy" | "Symbols";

export type ShapeValues = Readonly<Record<string, number>>;

export interface ShapeParam {
  readonly key: string;
  readonly label: string;
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly value: number;
  /** Shown after the value */
  readonly suffix?: string;
}

export interface LibraryShape {
  readonly id: string;
  readonly name: string;
  readonly group: ShapeGroup;
  /** Further words to find it by */
  readonly keywords?: string;
  /** A line, not an area */
  readonly open?: boolean;
  readonly params: readonly ShapeParam[];
  /**
   * `makeLibraryShape` fills in missing values first, so each key of `params` can be read
   * unchecked. It neither rounds nor clamps, so a shape that needs a whole count rounds it itself.
   */
  make(values: ShapeValues): VectorPath;
}

/**
 * The default comes before the step here, unlike in the interface; swapping the two still
 * compiles.
 */
export const shapeParam = (
  key: string,
  label: string,
  min: number,
  max: number,
  value: number,
  step = 1,
  suffix?: string,
): ShapeParam => ({ key, label, min, max, step, value, ...(suffix ? { suffix } : {}) });

export const percentParam = (
  key: string,
  label: string,
  min: number,
  max: number,
  value: number,
): ShapeParam => shapeParam(key, label, min, max, value, 1, "%");

export const pathOf = (...contours: Contour[]): VectorPath => ({ contours });

/** Contours inside others are holes. */
export const pathWithHoles = (...contours: Contour[]): VectorPath => ({ contours, fillRule: "evenodd" });

export const cornerPoints = (...points: readonly (readonly [x: number, y: number])[]): Point[] =>
  points.map(([x, y]) => ({ x, y }));

type Pair = readonly [x: number, y: number];

/** A node with its handles; `null` where there is none. */
export function curveNode([x, y]: Pair, before: Pair | null, after: Pair | null, smooth = false): PathNode {
  // Spreading `null` or `false` adds nothing, so a missing handle leaves no key behind. Handles
  // are absolute positions, not offsets.
  return {
    x,
    y,
    ...(before && { in: { x: before[0], y: before[1] } }),
    ...(after && { out: { x: after[0], y: after[1] } }),
    ...(smooth && { smooth }),
  };
}

export const closedPath = (...nodes: PathNode[]): VectorPath => pathOf(closedContour(nodes));
