import { type LengthTable, pathLengthTables } from "./path-length.ts";
import type { Layer, Point, VectorPath, WidthStop } from "./records/index.ts";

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

/** A stroke whose width varies along its length, as rings to fill even-odd, in pixels of the box. */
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
    .flatMap((table) => {
      const half = table.lens.map((length) => Math.max(0, strokeWidth * widthAt(length / table.total)) / 2);
      const { left, right } = sidesOf(table, half);
      right.reverse();
      if (table.closed) return [left, right];
      const caps = cap === "round" ? roundCaps(table, half) : { start: [], end: [] };
      return [[...left, ...caps.end, ...right, ...caps.start]];
    });
}

/** The direction of the line at one of its points. */
function headingAt(pts: readonly Point[], place: number): number {
  const from = pts[Math.max(0, place - 1)];
  const to = pts[Math.min(pts.length - 1, place + 1)];
  return Math.atan2(to.y - from.y, to.x - from.x);
}

const onCircle = (centre: Point, angle: number, radius: number): Point => ({
  x: centre.x + Math.cos(angle) * radius,
  y: centre.y + Math.sin(angle) * radius,
});

function sidesOf({ pts }: LengthTable, half: readonly number[]): { left: Point[]; right: Point[] } {
  const side = (turn: number) =>
    pts.map((point, place) => onCircle(point, headingAt(pts, place) + turn, half[place]));
  return { left: side(Math.PI / 2), right: side(-Math.PI / 2) };
}

function roundCaps({ pts }: LengthTable, half: readonly number[]): { start: Point[]; end: Point[] } {
  const last = pts.length - 1;
  const sweep = (place: number, from: number): Point[] =>
    half[place] < 0.3
      ? []
      : Array.from({ length: 9 }, (_, step) =>
          onCircle(pts[place], from - ((step + 1) * Math.PI) / 10, half[place]),
        );
  return {
    start: sweep(0, headingAt(pts, 0) - Math.PI / 2),
    end: sweep(last, headingAt(pts, last) + Math.PI / 2),
  };
}
