import { clamp } from "../../../base/maths.ts";
import type { SceneEasing } from "../records/index.ts";

/** How far the values have come at a fraction of the time between two keys */
export function sceneEasing(fraction: number, easing: SceneEasing): number {
  const part = clamp(fraction, 0, 1);
  if (easing === "hold") return 0;
  if (easing === "smooth") return part * part * (3 - 2 * part);
  return easing === "bounce" ? bounce(part) : part;
}

/** Falls onto the end and bounces three times, each time lower */
function bounce(part: number): number {
  const [steepness, span] = [7.5625, 2.75];
  if (part < 1 / span) return steepness * part ** 2;
  if (part < 2 / span) return steepness * (part - 1.5 / span) ** 2 + 0.75;
  if (part < 2.5 / span) return steepness * (part - 2.25 / span) ** 2 + 0.9375;
  return steepness * (part - 2.625 / span) ** 2 + 0.984375;
}
