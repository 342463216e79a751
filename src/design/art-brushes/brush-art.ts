import type { Polygon, PolygonSet, Ring, RingPoint } from "../records/index.ts";

/** Stretched over the whole path, repeated along it, or scattered around it */
export type BrushMode = "stretch" | "pattern" | "scatter";

/** Art lies from 0 to 1 along the path or tile, and from −0.5 to 0.5 across it; it may reach beyond both. */
export interface BrushShape {
  readonly shapes: PolygonSet;
  /** Length of a tile for a brush of width 1 */
  readonly aspect: number;
}

export interface ArtBrushArt extends BrushShape {
  readonly id: string;
  readonly label: string;
  readonly mode: BrushMode;
}

const closed = (points: Ring): Ring => [...points, points[0]];
const area = (...points: RingPoint[]): Polygon => [closed(points)];

const inSteps = (count: number, point: (step: number) => RingPoint): RingPoint[] =>
  Array.from({ length: count }, (_, step) => point(step));

/** Pointed at both ends; roughness makes the edges ragged. */
export function taperOutline(exponent = 0.8, roughness = 0): Polygon {
  const half = (t: number) =>
    0.5 * Math.max(0, Math.sin(Math.PI * t)) ** exponent * (1 + roughness * 0.25 * Math.sin(23 * t));
  const upper = inSteps(41, (step) => [step / 40, -half(step / 40)]);
  const lower = inSteps(41, (step) => {
    const t = 1 - step / 40;
    return [t, half(t) * (1 - 0.3 * roughness * Math.cos(17 * t))];
  });
  return area(...upper, ...lower);
}

const star = (cx: number, cy: number, radius: number): Polygon =>
  area(
    ...inSteps(10, (step) => {
      const angle = -Math.PI / 2 + (step * Math.PI) / 5;
      const reach = step % 2 ? 0.45 * radius : radius;
      return [cx + reach * Math.cos(angle), cy + reach * Math.sin(angle)];
    }),
  );

const heart = (cx: number, cy: number, size: number): Polygon =>
  area(
    ...inSteps(36, (step) => {
      const t = (step / 36) * 2 * Math.PI;
      const x = 16 * Math.sin(t) ** 3;
      const y = 13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t);
      return [cx + (x / 34) * size, cy - (y / 34) * size];
    }),
  );

function ellipse(cx: number, cy: number, rx: number, ry: number, count = 32, turn = 0): RingPoint[] {
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  return inSteps(count, (step) => {
    const angle = (step / count) * 2 * Math.PI;
    const [x, y] = [rx * Math.cos(angle), ry * Math.sin(angle)];
    return [cx + x * cos - y * sin, cy + x * sin + y * cos];
  });
}

const band = (left: number, top: number, right: number, bottom: number): Polygon =>
  area([left, top], [right, top], [right, bottom], [left, bottom]);

const link: Polygon = [
  closed(ellipse(0.5, 0, 0.62, 0.42, 28)),
  closed(ellipse(0.5, 0, 0.42, 0.22, 28).reverse()),
];

const scallop = inSteps(19, (step): RingPoint => {
  const angle = Math.PI + (step / 18) * Math.PI;
  return [0.5 + 0.5 * Math.cos(angle), 0.5 + 0.95 * Math.sin(angle)];
});

const art = (
  id: string,
  label: string,
  mode: BrushMode,
  aspect: number,
  ...shapes: Polygon[]
): ArtBrushArt => ({ id, label, mode, aspect, shapes });

/** The art that comes with the studio, in the order of the gallery */
export const strokeProfiles: readonly ArtBrushArt[] = [
  art("taper", "Calligraphy taper", "stretch", 1, taperOutline(0.8)),
  art("brushy", "Dry brush", "stretch", 1, taperOutline(0.6, 1)),
  art("ribbon", "Ribbon", "stretch", 1, area([0, -0.5], [1, -0.5], [0.95, 0], [1, 0.5], [0, 0.5], [0.05, 0])),
  art(
    "arrow",
    "Arrow",
    "stretch",
    1,
    area([0, -0.1], [0.86, -0.1], [0.86, -0.5], [1, 0], [0.86, 0.5], [0.86, 0.1], [0, 0.1]),
  ),
  art(
    "vine",
    "Leafy vine",
    "pattern",
    2.2,
    band(0, -0.04, 1, 0.04),
    area(...ellipse(0.3, -0.22, 0.18, 0.08, 20, -0.5)),
    area(...ellipse(0.78, 0.22, 0.18, 0.08, 20, 0.5)),
  ),
  art(
    "rope",
    "Rope",
    "pattern",
    0.9,
    area([0, 0.5], [0.25, 0.5], [1, -0.5], [0.75, -0.5]),
    area([-0.1, 0.1], [0.05, 0.1], [0.35, -0.32], [0.2, -0.32]),
  ),
  art("scallop", "Scallops", "pattern", 1.2, area([0, 0.5], ...scallop, [1, 0.5])),
  art(
    "zigzag",
    "Zigzag",
    "pattern",
    1,
    area([0, 0.5], [0.5, -0.265], [1, 0.5], [1, 0.23], [0.5, -0.535], [0, 0.23]),
  ),
  art("dots", "Dots", "pattern", 1.6, area(...ellipse(0.5, 0, 0.3, 0.3))),
  art("hearts", "Hearts", "pattern", 1.25, heart(0.5, 0, 0.9)),
  art("stars", "Stars", "pattern", 1.25, star(0.5, 0.02, 0.48)),
  art("stitches", "Stitches", "pattern", 1.7, band(0.18, -0.12, 0.82, 0.12)),
  art("chain", "Chain", "pattern", 1.5, link),
  art(
    "rail",
    "Railway",
    "pattern",
    0.8,
    band(0, -0.42, 1, -0.32),
    band(0, 0.32, 1, 0.42),
    band(0.3, -0.5, 0.7, 0.5),
  ),
  art("confetti", "Confetti", "scatter", 1.4, star(0.5, 0, 0.4)),
  art("petals", "Petals", "scatter", 1.6, area(...ellipse(0.5, 0, 0.45, 0.18))),
];
