import { clamp } from "../../base/maths.ts";
import type { Contour, PathNode, Point, Rect } from "../records/index.ts";
import { reversedContour } from "../vector-path.ts";
import { isFinderModule, type QrMatrix } from "./matrix.ts";
import type { BallStyle, DotStyle, QrSpec } from "./spec.ts";

/** Length of the handles of a quarter circle, in radii */
const round = 0.5523;

const closed = (nodes: readonly PathNode[]): Contour => ({ closed: true, nodes });

function circle({ x, y }: Point, r: number): Contour {
  const k = r * round;
  return closed([
    { x, y: y - r, in: { x: x - k, y: y - r }, out: { x: x + k, y: y - r } },
    { x: x + r, y, in: { x: x + r, y: y - k }, out: { x: x + r, y: y + k } },
    { x, y: y + r, in: { x: x + k, y: y + r }, out: { x: x - k, y: y + r } },
    { x: x - r, y, in: { x: x - r, y: y + k }, out: { x: x - r, y: y - k } },
  ]);
}

const diamond = ({ x, y }: Point, r: number): Contour =>
  closed([
    { x, y: y - r },
    { x: x + r, y },
    { x, y: y + r },
    { x: x - r, y },
  ]);

type Radii = readonly [topLeft: number, topRight: number, bottomRight: number, bottomLeft: number];

function roundRect({ x, y, w, h }: Rect, [topLeft, topRight, bottomRight, bottomLeft]: Radii): Contour {
  /** Each corner with the way into it and the way out */
  const corners = [
    { x: x + w, y, radius: topRight, from: [1, 0], to: [0, 1] },
    { x: x + w, y: y + h, radius: bottomRight, from: [0, 1], to: [-1, 0] },
    { x, y: y + h, radius: bottomLeft, from: [-1, 0], to: [0, -1] },
    { x, y, radius: topLeft, from: [0, -1], to: [1, 0] },
  ];
  return closed(
    corners.flatMap(({ x, y, radius, from: [fx, fy], to: [tx, ty] }): PathNode[] => {
      const r = clamp(radius, 0, Math.min(w, h) / 2);
      if (!r) return [{ x, y }];
      const rest = r * (1 - round);
      return [
        { x: x - fx * r, y: y - fy * r, out: { x: x - fx * rest, y: y - fy * rest } },
        { x: x + tx * r, y: y + ty * r, in: { x: x + tx * rest, y: y + ty * rest } },
      ];
    }),
  );
}

const even = (radius: number): Radii => [radius, radius, radius, radius];

function eyeShape(style: BallStyle, { x, y }: Point, size: number, outer = false): Contour {
  const centre = { x: x + size / 2, y: y + size / 2 };
  if (style === "circle") return circle(centre, size / 2);
  if (style === "diamond") return diamond(centre, (size / 2) * 1.08);
  const [soft, sharp] = [size * 0.45, size * 0.06];
  const radii = {
    square: even(0),
    rounded: even(size * (outer ? 0.3 : 0.28)),
    leaf: [soft, sharp, soft, sharp] as const,
  }[style];
  return roundRect({ x, y, w: size, h: size }, radii);
}

/** A ring of seven squares a side with its centre; the ring's hole turns the other way. */
export function eyeContours(
  { eyeFrame, eyeBall }: Pick<QrSpec, "eyeFrame" | "eyeBall">,
  { x, y }: Point,
  unit: number,
): { frame: readonly Contour[]; ball: Contour } {
  const inner = { x: x + unit, y: y + unit };
  return {
    frame: [
      eyeShape(eyeFrame, { x, y }, 7 * unit, true),
      reversedContour(eyeShape(eyeFrame, inner, 5 * unit)),
    ],
    ball: eyeShape(eyeBall, { x: x + 2 * unit, y: y + 2 * unit }, 3 * unit),
  };
}

type IsDrawn = (row: number, column: number) => boolean;

/** The dots of a grid; `at` gives the place of a row or column. */
export function dotContours(
  style: DotStyle,
  size: number,
  unit: number,
  at: (place: number) => number,
  drawn: IsDrawn,
): Contour[] {
  const places = Array.from({ length: size }, (_, place) => place);
  const run = (isDrawn: (place: number) => boolean, from: number) => {
    let end = from;
    while (isDrawn(end)) end += 1;
    return end - from;
  };
  if (style === "bars") {
    const inset = unit * 0.1;
    const w = unit - 2 * inset;
    return places.flatMap((column) =>
      places
        .filter((row) => drawn(row, column) && !drawn(row - 1, column))
        .map((row) => {
          const h = run((place) => drawn(place, column), row) * unit - 2 * inset;
          return roundRect({ x: at(column) + inset, y: at(row) + inset, w, h }, even(w / 2));
        }),
    );
  }
  return places.flatMap((row) =>
    places
      .filter((column) => drawn(row, column) && (style !== "square" || !drawn(row, column - 1)))
      .map((column) => {
        const [x, y] = [at(column), at(row)];
        if (style === "square") {
          const w = run((place) => drawn(row, place), column) * unit;
          return roundRect({ x, y, w, h: unit }, even(0));
        }
        return dot(style, { x, y }, unit, (down, right) => drawn(row + down, column + right));
      }),
  );
}

function dot(
  style: "rounded" | "dots" | "fluid" | "diamond",
  { x, y }: Point,
  unit: number,
  near: IsDrawn,
): Contour {
  const centre = { x: x + unit / 2, y: y + unit / 2 };
  if (style === "dots") return circle(centre, unit * 0.45);
  if (style === "diamond") return diamond(centre, unit * 0.56);
  if (style === "rounded") {
    const side = 0.9 * unit;
    return roundRect({ x: x + 0.05 * unit, y: y + 0.05 * unit, w: side, h: side }, even(0.3 * unit));
  }
  // It flows into its neighbours, and is round where there are none.
  const corner = (down: number, right: number) => (near(down, 0) || near(0, right) ? 0 : unit / 2);
  return roundRect({ x, y, w: unit, h: unit }, [corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)]);
}

/** Dots and corners in percent of the code's square; nothing is drawn within the clear box. */
export function qrGeometry(
  spec: Pick<QrSpec, "dots" | "eyeFrame" | "eyeBall" | "margin">,
  { size, dark }: QrMatrix,
  clear?: Rect,
): { dots: Contour[]; eyes: Contour[]; unit: number } {
  const margin = Math.max(0, spec.margin);
  const unit = 100 / (size + 2 * margin);
  const at = (place: number) => (place + margin) * unit;
  const isClear = (row: number, column: number) =>
    clear !== undefined &&
    at(column + 1) > clear.x &&
    at(column) < clear.x + clear.w &&
    at(row + 1) > clear.y &&
    at(row) < clear.y + clear.h;
  const drawn: IsDrawn = (row, column) =>
    dark(row, column) && !isFinderModule(row, column, size) && !isClear(row, column);
  const corners = [
    { x: at(0), y: at(0) },
    { x: at(size - 7), y: at(0) },
    { x: at(0), y: at(size - 7) },
  ];
  return {
    dots: dotContours(spec.dots, size, unit, at, drawn),
    eyes: corners.flatMap((corner) => {
      const { frame, ball } = eyeContours(spec, corner, unit);
      return [...frame, ball];
    }),
    unit,
  };
}
