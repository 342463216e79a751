import type { GradientStop, Point } from "../../design/records/index.ts";
import { acrossStripes, applyMatrix, type Matrix } from "../shared/affine.ts";
import type { Ramp } from "./parts.ts";

/** A shading as the reader tells it: what it is, its kind, its edge, its colours, two points and two radii */
type Shading = readonly [
  string,
  string,
  readonly number[] | null,
  readonly (readonly [offset: number, colour: string])[],
  readonly [number, number],
  readonly [number, number],
  number | null,
  number | null,
];

/** Null for what is no plain run of colours: meshes, and rings that are neither nested nor run out of one point */
export function readRamp(shading: unknown, matrix: Matrix): Ramp | null {
  const [sort, kind, edge, colours, first, second, firstRadius, secondRadius] = shading as Shading;
  if (sort !== "RadialAxial" || edge || colours.length < 2) return null;
  if (!colours.every(([, colour]) => /^#[0-9a-f]{6}$/i.test(colour))) return null;
  const stops = colours.map(([offset, color]): GradientStop => ({ offset, color }));
  if (kind === "axial") {
    const from = placed(matrix, first);
    const way = acrossStripes(matrix, second[0] - first[0], second[1] - first[1]);
    return { type: "linear", from, to: { x: from.x + way.x, y: from.y + way.y }, stops };
  }
  const [inner, outer] = [firstRadius ?? 0, secondRadius ?? 0];
  const longest = Math.max(inner, outer);
  const apart = Math.hypot(second[0] - first[0], second[1] - first[1]);
  const hasFocus = apart > 0.001 * longest;
  if (!longest || apart > 0.999 * longest || (hasFocus && Math.min(inner, outer) > 0)) return null;
  const [middle, start] = outer > inner ? [second, first] : [first, second];
  const rings = stops
    .map(({ offset, color }) => ({ offset: (inner + offset * (outer - inner)) / longest, color }))
    .sort((a, b) => a.offset - b.offset);
  return {
    type: "radial",
    from: placed(matrix, middle),
    to: placed(matrix, [middle[0] + longest, middle[1]]),
    across: placed(matrix, [middle[0], middle[1] + longest]),
    ...(hasFocus && { focus: placed(matrix, start) }),
    stops: rings,
  };
}

function placed(matrix: Matrix, [x, y]: readonly [number, number]): Point {
  const [left, top] = applyMatrix(matrix, x, y);
  return { x: left, y: top };
}
