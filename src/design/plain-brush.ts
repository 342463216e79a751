import type { Layer, PlainBrushKind, Point } from "./records/index.ts";

interface PlainPen {
  /** Its line for a stroke of width 1 */
  readonly wide: number;
  readonly cap: "round" | "butt" | "square";
  readonly opacity: number;
}

const pens: Readonly<Record<PlainBrushKind, PlainPen>> = {
  round: { wide: 1, cap: "round", opacity: 1 },
  ink: { wide: 1, cap: "round", opacity: 1 },
  highlighter: { wide: 2.4, cap: "butt", opacity: 0.42 },
  marker: { wide: 1.4, cap: "square", opacity: 0.88 },
  pencil: { wide: 0.55, cap: "square", opacity: 0.85 },
  soft: { wide: 1, cap: "round", opacity: 1 },
};

/** How a stroke of one of the plain kinds is drawn; its width in artboard pixels. */
export function plainPen({ brushKind = "round", strokeWidth = 6, stroke = "#302435" }: Layer) {
  // What is being drawn has not been checked yet.
  const { wide, cap, opacity } = pens[brushKind] ?? pens.round;
  const width = brushKind === "pencil" ? Math.max(1, strokeWidth * wide) : strokeWidth * wide;
  return { width, cap, opacity, colour: stroke };
}

/** How far the haze around a soft pen's line is blurred, for a line of width 1 */
export const softEdge = 1.2;

/** Ink grows and shrinks with the pen's pressure. */
export const inkWidth = (width: number, pressure = 0.5): number =>
  Math.max(0.6, width * (0.35 + pressure * 1.3));

/** Pieces of each bend */
const steps = 8;

/** The line through the middle of each pair of points, as a plain brush draws it, so that no corner shows */
export function smoothLine(points: readonly Point[]): Point[] {
  const last = points[points.length - 1];
  if (points.length < 2) return [...points, { x: last.x + 0.01, y: last.y }];
  const line = [points[0]];
  for (let place = 1; place < points.length - 1; place++) {
    const [from, bend, next] = [line[line.length - 1], points[place], points[place + 1]];
    const to = { x: (bend.x + next.x) / 2, y: (bend.y + next.y) / 2 };
    for (let step = 1; step <= steps; step++) {
      const t = step / steps;
      const [a, b, c] = [(1 - t) ** 2, 2 * t * (1 - t), t * t];
      line.push({ x: a * from.x + b * bend.x + c * to.x, y: a * from.y + b * bend.y + c * to.y });
    }
  }
  return [...line, last];
}
