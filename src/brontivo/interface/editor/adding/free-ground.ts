import { add, lengthOf, mul, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { groundHeight, rounded } from "../stage/landing.ts";
import { modelSize } from "./tables.ts";

/** What one walks on, not into: floors and rugs are no obstacles, nor is what covers the land. */
const isGround = ({ terrain, water, grassPatch, walkway }: SceneObject): boolean =>
  Boolean(terrain || water || grassPatch || walkway);
const flat = 0.2;

/** Tries are spread evenly over a growing round, half a metre apart. */
const tries = 240;
const apart = 0.45;
const goldenAngle = 2.4;

/** Metres about the middle that a new thing needs */
export function reachOf(object: SceneObject): number {
  const { character, pet, greenery, structure, terrain, water, assetID } = object;
  if (character) return 0.35;
  if (pet) return Math.max(0.2, pet.height * 0.7);
  if (greenery) return Math.min(2, greenery.height * 0.2);
  if (structure) return Math.max(structure.width, structure.depth) / 2;
  return terrain || water ? 0 : Math.min(1.5, modelSize(assetID)?.reach ?? 0.5);
}

/** The nearest place to a start where a thing stands free, on the same side of all walls */
export function freeGround(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  start: Vector,
  reach: number,
): Vector {
  const outlines = objects
    .filter((object) => !object.hidden && !isGround(object))
    .map(({ id }) => viewport.boundsOf(id))
    .filter(
      (box) => !box.isEmpty() && box.max.y - Math.max(box.min.y, start.y) > flat && box.min.y < start.y + 2,
    );
  const isFree = ({ x, z }: Vector): boolean =>
    outlines.every(
      ({ min, max }) => x + reach < min.x || x - reach > max.x || z + reach < min.z || z - reach > max.z,
    );
  for (let step = 0; step < tries; step++) {
    const away = apart * Math.sqrt(step);
    const angle = step * goldenAngle;
    const place = vec3(start.x + Math.cos(angle) * away, start.y, start.z + Math.sin(angle) * away);
    if (isFree(place) && isInSight(viewport, start, place))
      return rounded({ ...place, y: groundHeight(viewport, place.x, place.z, start.y + 1) });
  }
  return rounded(start);
}

/** No wall stands between the two, at the height of a hip. */
function isInSight(viewport: SceneViewport, from: Vector, to: Vector): boolean {
  const way = sub(to, from);
  const distance = lengthOf(way);
  if (distance < 0.01) return true;
  const sight = viewport.ray(0, 0);
  const direction = mul(way, 1 / distance);
  sight.origin.copy(add(from, vec3(0, 1, 0)));
  sight.direction.copy(direction);
  // People and furniture stand in nobody's way, nor does what stands at the very start.
  return !viewport
    .hits(sight)
    .some(
      (hit) =>
        hit.distance < distance &&
        hit.object.category === "structure" &&
        !viewport.boundsOf(hit.object.id).containsPoint(sight.origin),
    );
}
