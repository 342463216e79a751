import { type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { Water } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { landAbove } from "../stage/landing.ts";

/** Metres: water that lies on the flat ground itself would flicker. */
export const lowest = 0.02;
/** From the lowest place of the rim down to the water */
const freeboard = 0.1;
/** As deep as this, a hollow was made for water. */
const deep = 0.4;

/** Water fills the hollow that it is put into, up to the rim; on open ground it lies flat. */
export function waterLevel(viewport: SceneViewport, { width, length }: Water, { x, y, z }: Vector): number {
  const rim = Array.from({ length: 16 }, (_, part) => {
    const angle = (part / 8) * Math.PI;
    return landAbove(viewport, x + (Math.cos(angle) * width) / 2, z + (Math.sin(angle) * length) / 2);
  });
  return Math.max(y, lowest, Math.min(...rim) - freeboard);
}

/** The middle of a pond that was dug close by, else the place itself */
export function hollowNear(viewport: SceneViewport, water: Water, place: Vector): Vector {
  const steps = 6;
  const step = Math.min(water.width, 12) / steps;
  let bed = place;
  for (let column = -steps; column <= steps; column++)
    for (let row = -steps; row <= steps; row++) {
      const [x, z] = [place.x + column * step, place.z + row * step];
      const y = landAbove(viewport, x, z);
      if (y < bed.y) bed = vec3(x, y, z);
    }
  return waterLevel(viewport, water, bed) - bed.y > deep ? bed : place;
}
