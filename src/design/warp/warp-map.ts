import { clamp } from "../../base/maths.ts";
import { applyHomography, type Quad, quadHomography } from "../homography.ts";
import type { Point } from "../records/index.ts";

/** All places are 0..1 of the box that is warped; results may leave it. */
export type PlaceMap = (place: Point) => Point;

type Bend = (u: number, v: number, bend: number) => readonly [x: number, y: number];

const { abs, cos, hypot, max, min, PI, sin } = Math;
/** From -1 at one edge to 1 at the other */
const across = (u: number): number => 2 * u - 1;
/** From 0 at both edges to 1 in the middle */
const arch = (u: number): number => 1 - across(u) ** 2;
const from = (x: number, y: number) => [0.5 + 0.5 * x, 0.5 + 0.5 * y] as const;

const bends = {
  arc: (u, v, b) => [u, v - 0.5 * b * arch(u)],
  arcLower: (u, v, b) => [u, v + 0.5 * b * arch(u) * v],
  arcUpper: (u, v, b) => [u, v - 0.5 * b * arch(u) * (1 - v)],
  arch: (u, v, b) => [u, v - 0.5 * b * arch(u) * (1 - 0.35 * v)],
  bulge: (u, v, b) => [u, v + 0.38 * b * arch(u) * across(v)],
  shellLower: (u, v, b) => [u + 0.25 * b * across(u) * v, v + 0.3 * b * arch(u) * v],
  shellUpper: (u, v, b) => [u + 0.25 * b * across(u) * (1 - v), v - 0.3 * b * arch(u) * (1 - v)],
  flag: (u, v, b) => [u, v + 0.12 * b * sin(2 * PI * u)],
  wave: (u, v, b) => [u, v + 0.14 * b * sin(2 * PI * u) * (1 - 0.6 * abs(across(v)))],
  fish: (u, v, b) => {
    const body = 0.55 * b * sin(PI * min(1, 1.4 * u));
    return [u, 0.5 + 0.5 * across(v) * (1 + body - (0.35 * b * max(0, u - 0.7)) / 0.3)];
  },
  rise: (u, v, b) => [u, v - 0.3 * b * across(u) + 0.08 * b * sin(PI * u)],
  fisheye: (u, v, b) => {
    const far = hypot(across(u), across(v));
    const lens = 1 + 0.6 * b * (1 - far * far);
    return far >= 1 ? [u, v] : from(across(u) * lens, across(v) * lens);
  },
  inflate: (u, v, b) => from(across(u) * (1 + 0.35 * b * arch(v)), across(v) * (1 + 0.35 * b * arch(u))),
  squeeze: (u, v, b) => from(across(u) * (1 - 0.4 * b * arch(v)), across(v) * (1 + 0.2 * b * arch(u))),
  twist: (u, v, b) => {
    const [x, y] = [across(u), across(v)];
    const angle = 0.6 * PI * b * (1 - min(1, hypot(x, y)));
    return from(x * cos(angle) - y * sin(angle), x * sin(angle) + y * cos(angle));
  },
} satisfies Readonly<Record<string, Bend>>;

export type WarpStyle = keyof typeof bends;

export const warpStyles: readonly { readonly id: WarpStyle; readonly label: string }[] = [
  { id: "arc", label: "Arc" },
  { id: "arcLower", label: "Arc lower" },
  { id: "arcUpper", label: "Arc upper" },
  { id: "arch", label: "Arch" },
  { id: "bulge", label: "Bulge" },
  { id: "shellLower", label: "Shell lower" },
  { id: "shellUpper", label: "Shell upper" },
  { id: "flag", label: "Flag" },
  { id: "wave", label: "Wave" },
  { id: "fish", label: "Fish" },
  { id: "rise", label: "Rise" },
  { id: "fisheye", label: "Fisheye" },
  { id: "inflate", label: "Inflate" },
  { id: "squeeze", label: "Squeeze" },
  { id: "twist", label: "Twist" },
];

export type WarpSpec =
  | {
      readonly mode: "style";
      readonly style: WarpStyle;
      /** -1..1, as are the distortions */
      readonly bend: number;
      readonly horizontal: number;
      readonly vertical: number;
      /** The style runs from top to bottom. */
      readonly upright: boolean;
    }
  | {
      readonly mode: "mesh";
      /** Cells on a side; one point more, row by row */
      readonly size: number;
      readonly points: readonly Point[];
    }
  | { readonly mode: "corners"; readonly corners: Quad };

export function warpMap(spec: WarpSpec): PlaceMap {
  if (spec.mode === "mesh") return (place) => meshPlace(spec.size, spec.points, place);
  if (spec.mode === "corners") {
    const matrix = quadHomography(spec.corners);
    return ({ x, y }) => applyHomography(matrix, x, y);
  }
  const bend: Bend = bends[spec.style];
  return ({ x: u, y: v }) => {
    const [a, b] = spec.upright ? bend(v, u, spec.bend) : bend(u, v, spec.bend);
    const [x, y] = spec.upright ? [b, a] : [a, b];
    return {
      x: 0.5 + (x - 0.5) * (1 + spec.vertical * (v - 0.5) * 1.2),
      y: 0.5 + (y - 0.5) * (1 + spec.horizontal * (u - 0.5) * 1.2),
    };
  };
}

/** The points of an even mesh, row by row */
export const evenMesh = (size: number): Point[] =>
  Array.from({ length: (size + 1) ** 2 }, (_, index) => ({
    x: (index % (size + 1)) / size,
    y: Math.floor(index / (size + 1)) / size,
  }));

/** On a smooth surface through all points of the mesh */
function meshPlace(size: number, points: readonly Point[], { x: u, y: v }: Point): Point {
  const gx = clamp(u * size, 0, size - 1e-9);
  const gy = clamp(v * size, 0, size - 1e-9);
  const [column, row] = [Math.floor(gx), Math.floor(gy)];
  const at = (c: number, r: number): Point => points[r * (size + 1) + c];
  // Beyond the edge the surface goes on as it came.
  const around = (c: number, r: number): Point => {
    const [edgeC, edgeR] = [clamp(c, 0, size), clamp(r, 0, size)];
    const edge = at(edgeC, edgeR);
    if (edgeC === c && edgeR === r) return edge;
    const inner = at(edgeC + Math.sign(edgeC - c), edgeR + Math.sign(edgeR - r));
    return { x: 2 * edge.x - inner.x, y: 2 * edge.y - inner.y };
  };
  const rows = [-1, 0, 1, 2].map((down) =>
    through(
      [-1, 0, 1, 2].map((right) => around(column + right, row + down)),
      gx - column,
    ),
  );
  return through(rows, gy - row);
}

/** Between the two middle ones of four points */
function through([a, b, c, d]: readonly Point[], t: number): Point {
  const one = (p: number, q: number, r: number, s: number): number =>
    0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t + (3 * q - p - 3 * r + s) * t ** 3);
  return { x: one(a.x, b.x, c.x, d.x), y: one(a.y, b.y, c.y, d.y) };
}

/** Below this the corners come too near to a line, and places beyond it would fly to infinity. */
const flattest = 0.01;

/** Whether art can be drawn in these corners: in order, and never inside out */
export const isSound = (corners: Quad): boolean =>
  corners.every((corner, place) => {
    const next = corners[(place + 1) % 4];
    const after = corners[(place + 2) % 4];
    return (next.x - corner.x) * (after.y - next.y) - (next.y - corner.y) * (after.x - next.x) > flattest;
  });
