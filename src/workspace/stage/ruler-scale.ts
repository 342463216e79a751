import { pixelsPerUnit, type Unit } from "../../canvas/editor/canvas-preferences.ts";
import type { Artboard } from "../../design/records/index.ts";

/** Distances between numbers, in the user's unit */
const steps = [
  0.01, 0.02, 0.05, 0.1, 0.2, 0.25, 0.5, 1, 2, 5, 10, 20, 25, 50, 100, 200, 250, 500, 1000, 2000, 2500, 5000,
  10000, 20000,
];

/** Screen pixels between two numbers, at least */
const roomForNumber = 56;

export interface RulerScale {
  /** Board pixels between numbers, and between the short ticks */
  readonly major: number;
  readonly minor: number;
  /** What stands at that distance from the artboard's corner */
  text(boardPixels: number): string;
}

/** A print page is measured by its own resolution. */
export function rulerScale(
  board: Pick<Artboard, "print">,
  zoom: number,
  unit: Unit,
  dpi: number,
): RulerScale {
  const perUnit = pixelsPerUnit(unit, board.print?.dpi ?? dpi);
  const step =
    steps.find((size) => size * perUnit * zoom >= roomForNumber && (unit !== "px" || size >= 1)) ?? 20000;
  const inFifths = Math.round(step * 100) % 5 === 0 && step >= 0.05;
  const decimals = unit === "px" || step >= 1 ? 0 : 2;
  return {
    major: step * perUnit,
    minor: (step / (inFifths ? 5 : 2)) * perUnit,
    text: (boardPixels) => String(Number((boardPixels / perUnit).toFixed(decimals)) || 0),
  };
}
