import type { CurvePoints, GradeNode } from "../../../model/records/grade.ts";

/** Entries of a table */
export const curveSteps = 1024;

const blend = (a: number, b: number, wa: number, wb: number): number =>
  // Both ways have the same sign here.
  (wa + wb) / (wa / a + wb / b);

/**
 * The height of a curve at x. Between its points it never leaves their heights. A `periodic` one goes round the circle
 * of hues: its end leads to its beginning.
 */
export function evalCurve(points: CurvePoints, x: number, periodic = false): number {
  return curveOf(points, periodic)(x);
}

/** The same for many places of one curve */
function curveOf(points: CurvePoints, periodic = false): (x: number) => number {
  const own = [...points].sort((a, b) => a[0] - b[0]);
  // With all points on both sides, the slopes meet where the circle closes.
  const rounds = periodic && own.length >= 2 ? [-1, 0, 1] : [0];
  const p = rounds.flatMap((round) => own.map(([x, y]) => [x + round, y] as const));
  if (!p.length) return (x) => x;
  const end = p.length - 1;
  const width = p.slice(1).map(([x], i) => x - p[i][0] || 0.000001);
  const slope = p.slice(1).map(([, y], i) => (y - p[i][1]) / width[i]);
  const tangent = p.map((_, i) => {
    if (i === 0 || i === end) return slope[i === 0 ? 0 : end - 1];
    const [before, after] = [slope[i - 1], slope[i]];
    if (before * after <= 0) return 0;
    return blend(before, after, 2 * width[i] + width[i - 1], width[i] + 2 * width[i - 1]);
  });
  return (x) => {
    if (x <= p[0][0]) return p[0][1];
    if (x >= p[end][0]) return p[end][1];
    const i = p.findIndex((_, k) => x <= p[k + 1][0]);
    const t = (x - p[i][0]) / width[i];
    const [t2, t3] = [t * t, t * t * t];
    return (
      (2 * t3 - 3 * t2 + 1) * p[i][1] +
      (t3 - 2 * t2 + t) * width[i] * tangent[i] +
      (3 * t2 - 2 * t3) * p[i + 1][1] +
      (t3 - t2) * width[i] * tangent[i + 1]
    );
  };
}

export const isIdentityCurve = (points: CurvePoints): boolean =>
  points.length === 2 && points.every(([x, y], i) => x === i && y === i);

export const isFlatCurve = (points: CurvePoints): boolean =>
  points.every(([, y]) => Math.abs(y - 0.5) < 0.0001);

export const hasRgbCurves = ({ curves: { y, r, g, b } }: Pick<GradeNode, "curves">): boolean =>
  ![y, r, g, b].every(isIdentityCurve);

export const hasHueCurves = ({
  curves: { hueSat, hueHue, hueLum, lumSat },
}: Pick<GradeNode, "curves">): boolean => ![hueSat, hueHue, hueLum, lumSat].every(isFlatCurve);

function table(entry: (x: number) => readonly number[]): Float32Array {
  const data = new Float32Array(curveSteps * 4);
  for (let i = 0; i < curveSteps; i++) data.set(entry(i / (curveSteps - 1)), i * 4);
  return data;
}

/** Red, green and blue for each value: the master curve first, then each channel's own */
export function buildCurveTable({ curves }: Pick<GradeNode, "curves">): Float32Array {
  const [y, r, g, b] = [curves.y, curves.r, curves.g, curves.b].map((points) => curveOf(points));
  return table((x) => [r(y(x)), g(y(x)), b(y(x)), 1]);
}

/** Saturation, hue and light by hue, then saturation by light */
export function buildHueCurveTable({ curves }: Pick<GradeNode, "curves">): Float32Array {
  const around = [curves.hueSat, curves.hueHue, curves.hueLum].map((points) => curveOf(points, true));
  const lumSat = curveOf(curves.lumSat);
  return table((x) => [...around.map((curve) => curve(x)), lumSat(x)]);
}
