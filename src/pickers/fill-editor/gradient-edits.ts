import type { Gradient, GradientStop } from "../../design/records/index.ts";
import { isNoColour } from "../../kit/index.ts";

export type FillType = "none" | "solid" | "linear" | "radial";

export const mostStops = 4;
export const leastStops = 2;

const firstColour = "#eaa6c4";
const lastColour = "#6f2d72";

/** Never stored: a gradient says its own, else the colour tells. */
export const fillTypeOf = (colour: string, gradient?: Gradient | null): FillType =>
  gradient?.type ?? (isNoColour(colour) ? "none" : "solid");

/** A direction set on the canvas goes with the old type. */
export function gradientOfType(type: Gradient["type"], colour: string, gradient?: Gradient | null): Gradient {
  const stops = gradient?.stops.length
    ? gradient.stops
    : [
        { offset: 0, color: isNoColour(colour) ? firstColour : colour },
        { offset: 1, color: lastColour },
      ];
  return { type, angle: gradient?.angle ?? 135, stops };
}

/** What a fill without colour becomes when it is switched to a plain one */
export const solidColour = firstColour;

export const turned = ({ type, stops }: Gradient, angle: number): Gradient => ({ type, angle, stops });

export const withStop = (gradient: Gradient, index: number, patch: Partial<GradientStop>): Gradient => ({
  ...gradient,
  stops: gradient.stops.map((stop, at) => (at === index ? { ...stop, ...patch } : stop)),
});

export const withoutStop = (gradient: Gradient, index: number): Gradient => ({
  ...gradient,
  stops: gradient.stops.filter((_, at) => at !== index),
});

export const withNewStop = (gradient: Gradient): Gradient => ({
  ...gradient,
  stops: [...gradient.stops, { offset: 0.5, color: "#ffffff" }],
});

export const reversed = (gradient: Gradient): Gradient => ({
  ...gradient,
  stops: gradient.stops.map((stop) => ({ ...stop, offset: 1 - stop.offset })),
});

/** The stops as a strip, by place: their list keeps the order they were made in. */
export const stripOf = (stops: readonly GradientStop[]): string =>
  `linear-gradient(90deg, ${[...stops]
    .sort((a, b) => a.offset - b.offset)
    .map((stop) => `${stop.color} ${Math.round(stop.offset * 100)}%`)
    .join(", ")})`;
