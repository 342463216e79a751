import { Box3, type Ray, Raycaster, Vector3 } from "three";
import type { SceneObject, Vector } from "../../model/records/index.ts";
import type { Thing } from "../things/thing.ts";

/** Where a ray first meets an object */
export interface Hit {
  readonly object: SceneObject;
  readonly point: Vector;
  /** Up on the ground, level on a wall */
  readonly normal: Vector;
  /** Metres from the eye */
  readonly distance: number;
}

const caster = new Raycaster();
caster.layers.enableAll();
const box = new Box3();
const met = new Vector3();

/** All visible objects on the way, the nearest first */
export function hitsAlong(
  ray: Ray,
  standing: Iterable<{ readonly object: SceneObject; readonly thing: Thing }>,
): readonly Hit[] {
  const hits: Hit[] = [];
  for (const { object, thing } of standing) {
    if (object.hidden) continue;
    // Most things are far off the ray, and their boxes say so at once.
    box.setFromObject(thing.root);
    if (box.isEmpty() || (!box.containsPoint(ray.origin) && !ray.intersectBox(box, met))) continue;
    const hit = firstHit(ray, object, thing);
    if (hit) hits.push(hit);
  }
  return hits.sort((one, other) => one.distance - other.distance);
}

function firstHit(ray: Ray, object: SceneObject, thing: Thing): Hit | undefined {
  if (thing.meet) {
    const met = thing.meet(ray);
    return met && { object, ...met, distance: met.point.distanceTo(ray.origin) };
  }
  caster.ray.copy(ray);
  const [first] = caster.intersectObject(thing.root, true);
  if (!first) return undefined;
  const normal = first.face?.normal.clone().transformDirection(first.object.matrixWorld);
  // Surfaces that are seen from both sides face the eye.
  if (normal && normal.dot(ray.direction) > 0) normal.negate();
  return { object, point: first.point, normal: normal ?? new Vector3(0, 1, 0), distance: first.distance };
}
