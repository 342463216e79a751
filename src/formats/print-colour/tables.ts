import type { PrintCondition } from "./conditions.ts";
import { separateRgb } from "./separate.ts";

/** Separations on a grid over all screen colours; the point of (r, g, b) stands at (b × 33 + g) × 33 + r. */
export interface PrintTables {
  /** Four inks a point */
  readonly cmyk: Float32Array<ArrayBuffer>;
  /** How each point prints: RGB, 0..1 */
  readonly proof: Float32Array<ArrayBuffer>;
  /** 1 where the press can't reach the colour */
  readonly missed: Uint8Array<ArrayBuffer>;
}

export const gridSteps = 33;

export function buildPrintTables(condition: PrintCondition): PrintTables {
  const points = gridSteps ** 3;
  const cmyk = new Float32Array(4 * points);
  const proof = new Float32Array(3 * points);
  const missed = new Uint8Array(points);
  const byteAt = (step: number) => (step / (gridSteps - 1)) * 255;
  for (let point = 0; point < points; point++) {
    const red = byteAt(point % gridSteps);
    const green = byteAt(Math.floor(point / gridSteps) % gridSteps);
    const blue = byteAt(Math.floor(point / gridSteps ** 2));
    const separation = separateRgb([red, green, blue], condition);
    cmyk.set(separation.cmyk, 4 * point);
    proof.set(
      separation.printed.map((byte) => byte / 255),
      3 * point,
    );
    missed[point] = separation.inGamut ? 0 : 1;
  }
  return { cmyk, proof, missed };
}
