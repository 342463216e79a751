import { clamp } from "../../../../base/maths.ts";
import { add, mul, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { Hit } from "../../../stage/picking/hits.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { placeOnPlane } from "./rays.ts";

const up = vec3(0, 1, 0);
const level = vec3();
/** Metres; beyond them the ground is only haze. */
const farthest = 1500;

/** Water and leaves carry nobody: who is let go over a bush or a treetop stands on the ground behind it. */
const carries = ({ water, greenery, assetID }: SceneObject): boolean =>
  !water && !greenery && !/\.(pine|oak|bush)$/.test(assetID);

/** Walls, ponds, paths and meadows */
const isPartOfGround = ({ category, terrain, water, walkway, grassPatch }: SceneObject): boolean =>
  category === "structure" || Boolean(terrain || water || walkway || grassPatch);

/** Stands on the ground, and is none itself */
export const isFurniture = ({ category }: SceneObject): boolean =>
  category !== "terrain" && category !== "structure";

/**
 * Birds sit on shoulders, and people on horses, but nobody stands on somebody's head, and no house or pond on a table.
 */
export const isNobodysGround = (mover: SceneObject | undefined, object: SceneObject): boolean =>
  mover !== undefined &&
  (mover.character ? Boolean(object.character) : isPartOfGround(mover) && isFurniture(object));

export interface LandingWishes {
  /** These are moved, or are no ground to stand on. */
  readonly without?: (object: SceneObject) => boolean;
}

/**
 * Where something lands that is let go at a point of the page: on the table, the step or the hill that is seen there.
 * At a wall it comes down before it.
 */
export function landingAt(
  viewport: SceneViewport,
  clientX: number,
  clientY: number,
  { without = () => false }: LandingWishes = {},
): Vector | undefined {
  const sight = viewport.ray(clientX, clientY);
  const hit = viewport.hits(sight).find(({ object }) => carries(object) && !without(object));
  if (hit && hit.normal.y > 0.5) return hit.point;
  if (hit) {
    const before = add(hit.point, mul(hit.normal, 0.05));
    return vec3(before.x, groundHeight(viewport, before.x, before.z, before.y, without), before.z);
  }
  const ground = placeOnPlane(sight, level, up);
  const distance = ground && Math.hypot(ground.x - sight.origin.x, ground.z - sight.origin.z);
  return ground && distance! < farthest ? ground : undefined;
}

/** What one points at: a face, a wall, or the ground */
export const pointedAt = (viewport: SceneViewport, clientX: number, clientY: number): Vector | undefined =>
  viewport.hits({ clientX, clientY })[0]?.point ?? landingAt(viewport, clientX, clientY);

/** What lies under a place, looked for from `from` metres downwards; nothing over the bare ground */
export function supportUnder(
  viewport: SceneViewport,
  x: number,
  z: number,
  from: number,
  without: (object: SceneObject) => boolean,
): Hit | undefined {
  const down = viewport.ray(0, 0);
  down.origin.set(x, from, z);
  down.direction.set(0, -1, 0);
  return viewport.hits(down).find(({ object }) => carries(object) && !without(object));
}

/** The height of what lies under a place */
export const groundHeight = (
  viewport: SceneViewport,
  x: number,
  z: number,
  from = 1000,
  without: (object: SceneObject) => boolean = () => false,
): number => supportUnder(viewport, x, z, from, without)?.point.y ?? Math.min(0, from);

/** The height of the highest landscape over or under a place; 0 without one */
export const landAbove = (
  viewport: SceneViewport,
  x: number,
  z: number,
  without: (object: SceneObject) => boolean = () => false,
): number => groundHeight(viewport, x, z, 1000, (object) => !object.terrain || without(object));

export const rounded = ({ x, y, z }: Vector): Vector => vec3(round(x), round(y), round(z));

/** Nothing lies at minus zero, which files would tell from zero. */
const round = (value: number): number => clamp(Math.round(value * 1000) / 1000, -10_000, 10_000) + 0;
