import { add, lengthOf, mul, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { Hit } from "../../../stage/picking/hits.ts";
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

/** Free places that are tried for one that the user sees */
const looks = 24;

interface Room {
  /** Metres about the middle */
  readonly reach: number;
  /** Of what shall be seen of it: a book behind a table is in nobody's sight. */
  readonly height?: number | undefined;
}

/** The nearest place to a start where a thing stands free and in sight, on the same side of all walls */
export function freeGround(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  start: Vector,
  { reach, height = 2 }: Room,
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
  const free: Vector[] = [];
  for (let step = 0; step < tries && free.length < looks; step++) {
    const away = apart * Math.sqrt(step);
    const angle = step * goldenAngle;
    const place = vec3(start.x + Math.cos(angle) * away, start.y, start.z + Math.sin(angle) * away);
    if (!isFree(place) || !isOnSameSide(viewport, start, place)) continue;
    const found = rounded({ ...place, y: groundHeight(viewport, place.x, place.z, start.y + 1) });
    const middle = add(found, vec3(0, height / 2, 0));
    if (isOnStage(viewport, middle) && !hitsBetween(viewport, viewport.eye, middle, reach).length)
      return found;
    free.push(found);
  }
  return free[0] ?? rounded(start);
}

const hip = vec3(0, 1, 0);

function isOnStage(viewport: SceneViewport, place: Vector): boolean {
  const { clientWidth, clientHeight } = viewport.canvas;
  const spot = viewport.project(place);
  return spot !== null && spot.x > 0 && spot.x < clientWidth && spot.y > 0 && spot.y < clientHeight;
}

/** No wall stands between the two. People and furniture are in nobody's way, nor is what stands at the very start. */
function isOnSameSide(viewport: SceneViewport, from: Vector, to: Vector): boolean {
  const start = add(from, hip);
  const { origin } = viewport.ray(0, 0);
  origin.copy(start);
  return !hitsBetween(viewport, start, add(to, hip)).some(
    ({ object }) => object.category === "structure" && !viewport.boundsOf(object.id).containsPoint(origin),
  );
}

/** What a look from one point to another meets, up to so many metres before its end */
function hitsBetween(viewport: SceneViewport, from: Vector, to: Vector, before = 0): readonly Hit[] {
  const way = sub(to, from);
  const distance = lengthOf(way);
  if (distance < 0.01) return [];
  const sight = viewport.ray(0, 0);
  sight.origin.copy(from);
  sight.direction.copy(mul(way, 1 / distance));
  return viewport.hits(sight).filter((hit) => hit.distance < distance - before);
}
