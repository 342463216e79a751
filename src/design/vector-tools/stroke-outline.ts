import { pointDistance } from "../points.ts";
import { ringsToArea } from "../polygon-booleans.ts";
import { circlePolygon } from "../polygons.ts";
import type { Point, PolygonSet, Ring, RingPoint } from "../records/index.ts";
import { steadyLine } from "./steady-line.ts";

/** Board pixels; pressure 0 to 1 */
export interface StrokePoint extends Point {
  readonly pressure?: number;
}

/** How closely a path must follow the outline of a stroke: what is less is the hand's, not the drawing's. */
export const strokeTolerance = (radius: number): number => Math.max(0.4, radius / 16);

interface Dab extends Point {
  readonly radius: number;
}

/** How far the outline may lie from the true one: board pixels, less than anyone sees. */
const precision = 0.1;

/** The area that a round brush covers on its way. */
export function strokeOutline(
  points: readonly StrokePoint[],
  radius: number,
  usePressure = true,
): PolygonSet {
  const dabs = points.map(({ x, y, pressure = 0.5 }): Dab => {
    const width = usePressure ? Math.max(0.5, radius * (0.35 + 1.3 * Math.min(1, pressure))) : radius;
    return { x, y, radius: width };
  });
  const steady = steadyLine(spread(dabs, radius / 4), (dab) => strokeTolerance(dab.radius));
  const kept = withoutSwallowed(withoutBetween(steady));
  return kept.length > 0 ? ringsToArea([strokeRing(kept)]) : [];
}

/** The first, the last, and between them only dabs that bring the stroke on. */
function spread(dabs: readonly Dab[], distance: number): Dab[] {
  const kept = dabs.slice(0, 1);
  for (const dab of dabs.slice(1, -1)) {
    if (pointDistance(dab, kept[kept.length - 1]) >= distance) kept.push(dab);
  }
  return dabs.length > 1 ? [...kept, dabs[dabs.length - 1]] : kept;
}

/** Without the dabs that lie on the way from the one before to the one after, in place and in width. */
function withoutBetween(dabs: readonly Dab[]): Dab[] {
  const kept = dabs.slice(0, 1);
  let from = 0;
  for (let to = 2; to < dabs.length; to++) {
    const between = dabs.slice(from + 1, to);
    if (between.every((dab) => liesBetween(dab, dabs[from], dabs[to]))) continue;
    from = to - 1;
    kept.push(dabs[from]);
  }
  return dabs.length > 1 ? [...kept, dabs[dabs.length - 1]] : kept;
}

function liesBetween(dab: Dab, from: Dab, to: Dab): boolean {
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const t = ((dab.x - from.x) * dx + (dab.y - from.y) * dy) / (dx * dx + dy * dy || 1);
  const aside = Math.hypot(dab.x - from.x - dx * t, dab.y - from.y - dy * t);
  const wider = Math.abs(dab.radius - from.radius - (to.radius - from.radius) * t);
  return t >= 0 && t <= 1 && aside + wider <= precision;
}

/** Without the dabs that lie wholly inside a neighbour. */
function withoutSwallowed(dabs: readonly Dab[]): Dab[] {
  const kept: Dab[] = [];
  for (const dab of dabs) {
    const holds = (outer: Dab, inner: Dab) => pointDistance(outer, inner) <= outer.radius - inner.radius;
    while (kept.length > 0 && holds(dab, kept[kept.length - 1])) kept.pop();
    if (kept.length === 0 || !holds(kept[kept.length - 1], dab)) kept.push(dab);
  }
  return kept;
}

/**
 * One closed line along one side of the stroke, round its end and back along the other. Where it crosses itself it
 * still runs the same way round everything that the stroke covers.
 */
function strokeRing(dabs: readonly Dab[]): Ring {
  if (dabs.length === 1) return circlePolygon(dabs[0], dabs[0].radius, 64)[0];
  const way = [...dabs, ...dabs.slice(1, -1).reverse()];
  const steps = way.map((dab, index) => stepBetween(dab, way[(index + 1) % way.length]));
  const ring = way.flatMap((dab, index) => {
    const [before, after] = [steps.at(index - 1)!, steps[index]];
    const isEnd = index === 0 || index === dabs.length - 1;
    const bend = isEnd ? Math.PI : halfTurns(after.heading - before.heading);
    const from = before.heading - before.lean;
    const turn = bend + before.lean - after.lean;
    if (turn >= 0) return arc(dab, from, turn);
    // The inner side of a bend goes by the middle, or it would run the wrong way round.
    return [onDab(dab, from), [dab.x, dab.y] as const, onDab(dab, from + turn)];
  });
  return [...ring, ring[0]];
}

/** An angle from half a turn back to half a turn ahead */
const halfTurns = (angle: number): number => angle - 2 * Math.PI * Math.round(angle / (2 * Math.PI));

/** The way from one dab to the next, and how far from it the side of the stroke touches both. Angles. */
function stepBetween(from: Dab, to: Dab): { heading: number; lean: number } {
  return {
    heading: Math.atan2(to.y - from.y, to.x - from.x),
    lean: Math.acos((from.radius - to.radius) / pointDistance(from, to)),
  };
}

const onDab = ({ x, y, radius }: Dab, angle: number): RingPoint => [
  x + radius * Math.cos(angle),
  y + radius * Math.sin(angle),
];

function arc(dab: Dab, from: number, turn: number): RingPoint[] {
  const step = 2 * Math.acos(Math.max(0.5, 1 - precision / 2 / dab.radius));
  const steps = Math.max(1, Math.ceil(turn / step));
  return Array.from({ length: steps + 1 }, (_, index) => onDab(dab, from + (turn * index) / steps));
}
