import { clamp } from "../../../base/maths.ts";
import type { BezierHandles, EaseName } from "../records/keyframe.ts";

export const easings: readonly { readonly id: Exclude<EaseName, "bezier">; readonly label: string }[] = [
  { id: "linear", label: "Linear" },
  { id: "hold", label: "Hold (jump cut)" },
  { id: "in", label: "Ease in" },
  { id: "out", label: "Ease out" },
  { id: "inout", label: "Ease in & out" },
  { id: "smooth", label: "Smooth" },
  { id: "back", label: "Overshoot" },
  { id: "bounce", label: "Bounce" },
  { id: "elastic", label: "Elastic" },
];

/** How much of the change is done after the part `p` (0..1) of a stretch. */
export function applyEase(name: string, p: number, bz?: BezierHandles): number {
  switch (name) {
    case "hold":
      return 0;
    case "in":
      return p ** 3;
    case "out":
      return 1 - (1 - p) ** 3;
    case "inout":
      return p < 0.5 ? 4 * p ** 3 : 1 - (2 - 2 * p) ** 3 / 2;
    case "smooth":
      return p * p * (3 - 2 * p);
    case "back":
      return 1 + 2.70158 * (p - 1) ** 3 + 1.70158 * (p - 1) ** 2;
    case "bounce":
      return bounce(p);
    case "elastic":
      return p === 0 || p === 1 ? p : 2 ** (-10 * p) * Math.sin(((10 * p - 0.75) * 2 * Math.PI) / 3) + 1;
    case "bezier":
      return bz ? bezierEase(...bz, p) : p;
    default:
      return p;
  }
}

/** A ball that falls and touches the floor three times before it lies still */
function bounce(p: number): number {
  const height = 7.5625;
  const width = 2.75;
  if (p < 1 / width) return height * p ** 2;
  if (p < 2 / width) return height * (p - 1.5 / width) ** 2 + 0.75;
  if (p < 2.5 / width) return height * (p - 2.25 / width) ** 2 + 0.9375;
  return height * (p - 2.625 / width) ** 2 + 0.984375;
}

/** The height at `x` of the curve from (0, 0) to (1, 1) with the given handles. */
export function bezierEase(x1: number, y1: number, x2: number, y2: number, x: number): number {
  const alongX = polynomial(x1, x2);
  const alongY = polynomial(y1, y2);
  let s = x;
  for (let step = 0; step < 8; step++) {
    const miss = alongX.at(s) - x;
    const slope = alongX.slope(s);
    if (Math.abs(miss) < 0.00001 || slope === 0) break;
    s = clamp(s - miss / slope, 0, 1);
  }
  return alongY.at(s);
}

function polynomial(first: number, second: number) {
  const c = 3 * first;
  const b = 3 * (second - first) - c;
  const a = 1 - c - b;
  return {
    at: (s: number) => ((a * s + b) * s + c) * s,
    slope: (s: number) => (3 * a * s + 2 * b) * s + c,
  };
}

const nearestBezier: { readonly [name: string]: BezierHandles } = {
  linear: [0, 0, 1, 1],
  in: [0.32, 0, 0.67, 0],
  out: [0.33, 1, 0.68, 1],
  inout: [0.65, 0, 0.35, 1],
  back: [0.34, 1.56, 0.64, 1],
};

/** Handles that stand for any easing on a pad for curves; those that no curve can be get a smooth one. */
export function easeAsBezier(ease: string, bz?: BezierHandles): BezierHandles {
  if (ease === "bezier" && bz) return bz;
  return nearestBezier[ease] ?? [0.33, 0, 0.67, 1];
}
