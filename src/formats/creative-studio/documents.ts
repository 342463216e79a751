import type { Gradient } from "../../design/records/index.ts";

/** What the Creative Studio's projects say of themselves, and the newest of their versions that is known here */
export const projectKind = "morvanthe-design";
export const newestSchema = 6;

export interface StudioGradient {
  readonly type: "linear" | "radial";
  readonly from: string;
  readonly to: string;
  readonly reverse: boolean;
  readonly angle: number;
}

const usualAngle = 135;

/** Null for one that has more to it than two colours */
export function gradientToStudio(gradient: Gradient): StudioGradient | null {
  const [first, last, ...more] = gradient.stops.toSorted((a, b) => a.offset - b.offset);
  if (!first || !last || more.length || gradient.from || gradient.to) return null;
  if (first.offset !== 0 || last.offset !== 1) return null;
  const { type, angle = usualAngle } = gradient;
  return { type, from: first.color, to: last.color, reverse: false, angle };
}

export function gradientFromStudio(gradient: unknown): Gradient | null {
  if (typeof gradient !== "object" || !gradient) return null;
  const { type, from, to, reverse, angle } = gradient as Partial<Record<keyof StudioGradient, unknown>>;
  if (typeof from !== "string" || typeof to !== "string" || !from || !to) return null;
  const [first, last] = reverse ? [to, from] : [from, to];
  return {
    type: type === "radial" ? "radial" : "linear",
    angle: typeof angle === "number" ? angle : usualAngle,
    stops: [
      { offset: 0, color: first },
      { offset: 1, color: last },
    ],
  };
}
