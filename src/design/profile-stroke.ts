import { type LengthTable, pathLengthTables } from "./path-length.ts";
import { pointDistance } from "./points.ts";
import type { Layer, Point, VectorPath, WidthStop } from "./records/index.ts";
import { mixPoints } from "./vector-path.ts";

/** Such a layer's stroke is drawn as the filled outline below. */
export function hasWidthProfile(
  layer: Pick<Layer, "kind" | "widthProfile" | "stroke" | "strokeWidth">,
): boolean {
  return Boolean(
    layer.kind === "vector" &&
      layer.widthProfile?.length &&
      layer.stroke !== "none" &&
      (layer.strokeWidth ?? 4) > 0,
  );
}

/** The factor on the stroke width at a fraction of the length. */
export function profileWidthAt(profile: readonly WidthStop[], t: number): number {
  return widthsAlong(profile)(t);
}

function widthsAlong(profile: readonly WidthStop[]): (t: number) => number {
  const ordered = [...profile].sort((a, b) => a.t - b.t);
  const start = ordered.find((stop) => stop.t <= 0.001) ?? (ordered[0]?.t < 0.02 ? ordered[0] : undefined);
  const end = ordered.find((stop) => stop.t >= 0.999);
  const stops = [
    { t: 0, w: start?.w ?? 1 },
    ...ordered.filter((stop) => stop.t > 0.001 && stop.t < 0.999),
    { t: 1, w: end?.w ?? 1 },
  ];
  return (t) => {
    const next = stops.findIndex((stop) => stop.t >= t);
    if (next <= 0) return stops[next < 0 ? stops.length - 1 : 0].w;
    const [from, to] = [stops[next - 1], stops[next]];
    const s = (t - from.t) / Math.max(0.000001, to.t - from.t);
    return from.w + (to.w - from.w) * s * s * (3 - 2 * s);
  };
}

type Cap = "round" | "butt" | "square";

/** A stroke whose width varies along its length, as a ring to fill "nonzero" for each contour, in pixels of the box. */
export function outlineProfileStroke(
  path: VectorPath,
  width: number,
  height: number,
  strokeWidth: number,
  profile: readonly WidthStop[],
  cap: Cap = "round",
): Point[][] {
  const widthAt = widthsAlong(profile);
  return pathLengthTables(path, width, height)
    .filter((table) => table.pts.length >= 2)
    .map((whole) => {
      const table = inSteps(whole, profile.length ? 64 : 1);
      const half = table.lens.map((length) => Math.max(0, strokeWidth * widthAt(length / table.total)) / 2);
      const left = sideOf(table, half, 1);
      const right = sideOf(table, half, -1).reverse();
      // There along one side and back along the other, which leaves the inside of a closed contour empty.
      if (table.closed) return [...left, ...right];
      const caps = cap === "round" ? roundCaps(table, half) : { start: [], end: [] };
      return [...left, ...caps.end, ...right, ...caps.start];
    });
}

/**
 * With points at least every so often: the width changes from point to point, of which a straight line has no more
 * than its ends. Points that lie on the one before have no direction and are left out.
 */
function inSteps(table: LengthTable, steps: number): LengthTable {
  const { pts, lens, total, closed } = table;
  const finer = pts.flatMap((to, place) => {
    if (!place) return [{ point: to, length: 0 }];
    const [from, start, length] = [pts[place - 1], lens[place - 1], lens[place] - lens[place - 1]];
    const count = Math.ceil((steps * length) / total);
    return Array.from({ length: count }, (_, step) => {
      const t = (step + 1) / count;
      return { point: mixPoints(from, to, t), length: start + length * t };
    });
  });
  if (finer.length < 2) return table;
  return { pts: finer.map(({ point }) => point), lens: finer.map(({ length }) => length), total, closed };
}

const onCircle = (centre: Point, angle: number, radius: number): Point => ({
  x: centre.x + Math.cos(angle) * radius,
  y: centre.y + Math.sin(angle) * radius,
});

/** Turns below that (radians) are part of a curve, not corners. */
const leastCorner = 0.3;
const arcStep = 0.12;

/**
 * The stroke's edge to one side of the line, `side` 1 or -1: round about corners. Within them it goes by the corner
 * itself: where the pieces on both sides lie over each other, they then add up and never take each other away.
 */
function sideOf({ pts, closed }: LengthTable, half: readonly number[], side: 1 | -1): Point[] {
  const last = pts.length - 1;
  return pts.flatMap((point, place) => {
    const before = place ? pts[place - 1] : closed ? pts[last - 1] : null;
    const after = place < last ? pts[place + 1] : closed ? pts[1] : null;
    const into = before ? heading(before, point) : heading(point, after!);
    const turn = after ? turnBetween(into, heading(point, after)) : 0;
    const edge = into + (side * Math.PI) / 2;
    const radius = half[place];
    const folds = after && Math.abs(turn) * radius > pointDistance(point, after) / 2;
    if (Math.abs(turn) < leastCorner && !folds) return [onCircle(point, edge + turn / 2, radius)];
    if (turn * side > 0) return [onCircle(point, edge, radius), point, onCircle(point, edge + turn, radius)];
    const count = Math.ceil(Math.abs(turn) / arcStep);
    return Array.from({ length: count + 1 }, (_, step) =>
      onCircle(point, edge + (turn * step) / count, radius),
    );
  });
}

const heading = (from: Point, to: Point): number => Math.atan2(to.y - from.y, to.x - from.x);

/** From one heading to another the shorter way round, in radians */
const turnBetween = (from: number, to: number): number =>
  Math.atan2(Math.sin(to - from), Math.cos(to - from));

function roundCaps({ pts }: LengthTable, half: readonly number[]): { start: Point[]; end: Point[] } {
  const last = pts.length - 1;
  const sweep = (place: number, from: number): Point[] =>
    half[place] < 0.3
      ? []
      : Array.from({ length: 9 }, (_, step) =>
          onCircle(pts[place], from - ((step + 1) * Math.PI) / 10, half[place]),
        );
  return {
    start: sweep(0, heading(pts[0], pts[1]) - Math.PI / 2),
    end: sweep(last, heading(pts[last - 1], pts[last]) + Math.PI / 2),
  };
}
