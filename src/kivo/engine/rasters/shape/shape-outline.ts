import { hypotenuse, lerp, smoothstep } from "../../../../base/maths.ts";
import type { ShapeContent } from "../../../model/records/contents.ts";
import { unitHash } from "../unit-hash.ts";

/** Project pixels from the middle of the shape, y pointing down */
type Point = readonly [x: number, y: number];

export type Contour = readonly Point[];

const turn = 2 * Math.PI;

const steps = (count: number, point: (part: number) => Point): Contour =>
  Array.from({ length: count + 1 }, (_, index) => point(index / count));

/** Angles in turns, 0 pointing right and a quarter down */
function arc([cx, cy]: Point, rx: number, ry: number, from: number, to: number): Contour {
  // Flat pieces so short that nobody sees them
  const count = Math.ceil(Math.max(8, 10 * Math.sqrt(Math.max(rx, ry))) * Math.abs(to - from)) + 8;
  return steps(count, (part) => {
    const angle = (from + (to - from) * part) * turn;
    return [cx + rx * Math.cos(angle), cy + ry * Math.sin(angle)];
  });
}

/** How much a hand that scribbles misses the ellipse, as a part of its radius */
export const wobble = 0.08;

/** From one chance to the next without a kink */
function handMiss(seed: number, at: number): number {
  const before = Math.floor(at);
  return lerp(unitHash(seed + before), unitHash(seed + before + 1), smoothstep(0, 1, at - before));
}

/** The lines of a shape, in the order in which they are drawn. `seed` makes one scribble differ from the next. */
export function shapeOutline({ shape, w, h, radius, sides }: ShapeContent, seed: number): Contour[] {
  const [right, low] = [w / 2, h / 2];
  /** On the ellipse that fills the shape, or inwards of it */
  const around = (turns: number, reach = 1): Point => [
    right * reach * Math.cos(turns * turn),
    low * reach * Math.sin(turns * turn),
  ];
  switch (shape) {
    case "rect": {
      const r = Math.min(radius, right, low);
      const [x, y] = [right - r, low - r];
      const corners: [Point, number][] = [
        [[x, -y], -0.25],
        [[x, y], 0],
        [[-x, y], 0.25],
        [[-x, -y], 0.5],
      ];
      const points = corners.flatMap(([centre, from]) => arc(centre, r, r, from, from + 0.25));
      return [[...points, points[0]]];
    }
    case "ellipse":
    case "ring":
      return [arc([0, 0], right, low, -0.25, 0.75)];
    case "line":
      return [[around(0.5), around(0)]];
    case "arrow":
      return [
        [
          [-right, 0],
          [right, 0],
        ],
        [
          [right - 0.35 * h, -0.3 * h],
          [right, 0],
          [right - 0.35 * h, 0.3 * h],
        ],
      ];
    case "underline":
      return [
        steps(48, (part) => [
          -right + w * part,
          -0.12 * h * Math.sin(Math.PI * part) + 0.08 * h * (part - 0.5),
        ]),
      ];
    case "scribble":
      return [
        steps(139, (part) => {
          const miss = 1 + (handMiss(seed, 9 * part) - 0.5) * wobble;
          const [x, y] = around(-0.3 + 1.125 * part, miss);
          return [x, y * (1 - 0.06 * part)];
        }),
      ];
    case "star": {
      const points = Math.max(3, Math.round(sides));
      return [steps(2 * points, (part) => around(part - 0.25, Math.round(part * 2 * points) % 2 ? 0.45 : 1))];
    }
    case "polygon":
      return [steps(Math.max(3, Math.round(sides)), (part) => around(part - 0.25))];
    case "burst": {
      const rays = Math.max(4, Math.round(2 * sides));
      return Array.from({ length: rays }, (_, ray) => [around(ray / rays, 0.44), around(ray / rays)]);
    }
    default:
      return [];
  }
}

/** Adds the part of a contour between two fractions of its length to the path. */
export function traceTrimmed(
  path: Pick<CanvasPath, "moveTo" | "lineTo" | "closePath">,
  contour: Contour,
  from: number,
  to: number,
): void {
  const lengths = [0];
  for (let i = 1; i < contour.length; i += 1) {
    const [[x, y], [nextX, nextY]] = [contour[i - 1], contour[i]];
    lengths.push(lengths[i - 1] + hypotenuse(nextX - x, nextY - y));
  }
  const total = lengths.at(-1) || 1;
  const [start, end] = [from * total, to * total];
  if (!(end > start)) return;
  const pointAt = (distance: number): Point => {
    const found = lengths.findIndex((length, index) => index > 0 && length >= distance);
    const next = found < 0 ? contour.length - 1 : found;
    const [[x, y], [nextX, nextY]] = [contour[next - 1], contour[next]];
    const part = (distance - lengths[next - 1]) / (lengths[next] - lengths[next - 1] || 1);
    return [x + (nextX - x) * part, y + (nextY - y) * part];
  };
  path.moveTo(...pointAt(start));
  for (const [index, length] of lengths.entries())
    if (length > start && length < end) path.lineTo(...contour[index]);
  path.lineTo(...pointAt(end));
  const [[x, y], [lastX, lastY]] = [contour[0], contour.at(-1)!];
  // Its ends meet in a corner like all others.
  const whole = from <= 0 && to >= 1;
  if (whole && contour.length > 2 && hypotenuse(lastX - x, lastY - y) < 0.01) path.closePath();
}
