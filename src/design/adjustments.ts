import type { Adjustments, ColourBand, Point } from "./records/index.ts";

/** The bands of the colour mixer, in the order that panels and sidecar files list them. */
export const hslBands: readonly ColourBand[] = [
  "red",
  "orange",
  "yellow",
  "green",
  "aqua",
  "blue",
  "purple",
  "magenta",
];

const neutral = {
  brightness: 100,
  contrast: 100,
  saturation: 100,
  exposure: 0,
  highlights: 0,
  shadows: 0,
  temperature: 0,
  tint: 0,
  vibrance: 0,
  blackPoint: 0,
  whites: 0,
  blur: 0,
  sharpen: 0,
  grayscale: 0,
  sepia: 0,
  clarity: 0,
  fade: 0,
  vignette: 0,
  grain: 0,
  hue: 0,
} as const;

export const defaultAdjustments = (): Adjustments => ({ ...neutral });

/** Whether the record changes a picture at all. */
export function hasActiveAdjustments(adjustments?: Adjustments | null): boolean {
  if (!adjustments) return false;
  const { curves, hsl, look, lookAmount, locals, grade, ...amounts } = adjustments;
  return (
    Object.values(curves ?? {}).some((points) => points?.length && !isDiagonal(points)) ||
    Object.values(hsl ?? {}).some((band) => band && (band.h || band.s || band.l)) ||
    Boolean(look && look !== "none" && (lookAmount ?? 100) > 0) ||
    (locals ?? []).some((local) => local.on !== false && Object.values(local.adj ?? {}).some(Boolean)) ||
    [grade?.shadows, grade?.mids, grade?.highlights, grade?.global].some(
      (wheel) => (wheel?.s ?? 0) > 0 || wheel?.l,
    ) ||
    Object.entries(amounts).some(
      ([key, value]) => typeof value === "number" && value !== (neutral[key as keyof typeof neutral] ?? 0),
    )
  );
}

const isDiagonal = (points: readonly Point[]): boolean =>
  points.every((point) => Math.abs(point.x - point.y) < 0.5);
