import { mapChanged } from "../../../base/changed-list.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { add, type Vector, vec3 } from "../mesh/vectors.ts";
import type { SceneDocument, SceneObject } from "../records/index.ts";
import { leastRise } from "./lift.ts";
import { touchScene } from "./touch.ts";

const walkwayPlaces = ({ walkway, transform }: SceneObject): readonly Vector[] =>
  walkway ? walkway.path.map((point) => AffineFrame.of(transform).point(point)) : [];

/** Where movement paths and walkways run over the ground, in scene space */
export const coursePlaces = ({ paths, objects }: SceneDocument): readonly Vector[] => [
  ...paths.flatMap(({ points }) => points),
  ...objects.flatMap(walkwayPlaces),
];

/** The walkway along points of the scene. One that was turned or enlarged stays so, and still lies where it was drawn. */
export function layWalkway(object: SceneObject, points: readonly Vector[]): SceneObject {
  const transform = { ...object.transform, position: points[0]! };
  const inside = AffineFrame.of(transform).inverse();
  if (!object.walkway || !inside) return object;
  const path = points.map((point) => inside.point(point));
  return { ...object, walkway: { ...object.walkway, path }, transform };
}

/** Paths and walkways follow a ground that rose; what they begin at may have been lifted since `before`. */
export function layCourses(
  scene: SceneDocument,
  before: SceneDocument,
  rise: (place: Vector) => number,
): SceneDocument {
  const lifted = (point: Vector, by: number): Vector =>
    Math.abs(by) < leastRise ? point : add(point, vec3(0, by));
  const paths = mapChanged(scene.paths, (path) => {
    const points = mapChanged(path.points, (point) => lifted(point, rise(point)));
    return points === path.points ? path : { ...path, points };
  });
  const objects = mapChanged(scene.objects, (object, index) => {
    const { walkway, transform } = object;
    const old = before.objects[index];
    if (!walkway || !old) return object;
    const places = walkwayPlaces(old);
    const risen = transform.position.y - old.transform.position.y;
    const path = mapChanged(walkway.path, (point, at) =>
      lifted(point, (rise(places[at]!) - risen) / (transform.scale.y || 1)),
    );
    return path === walkway.path ? object : { ...object, walkway: { ...walkway, path } };
  });
  return paths === scene.paths && objects === scene.objects
    ? scene
    : touchScene({ ...scene, paths, objects });
}
