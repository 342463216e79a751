/*
 * Checks that courses stay where they are drawn in scene space, although a walkway stores its
 * points in its own turned and scaled space. Everything is compared through coursePlaces, which
 * converts walkway points back, so one list of wanted places serves paths and walkways alike.
 */
import { expect, test } from "vitest";
import { defaultWalkway, newScene, newSceneObject, pathRecord, type Vector, vec3 } from "../records/index.ts";
import { coursePlaces, layCourses, layWalkway } from "./courses.ts";
import { liftSceneItems } from "./lift.ts";

const way = [vec3(1, 0, 0), vec3(1, 0, 4), vec3(3, 0, 4)];
const walkway = newSceneObject("Path", "bv.walkway", "terrain", { walkway: defaultWalkway("dirt") });
const turned = {
  ...walkway,
  transform: { ...walkway.transform, rotation: vec3(0, 90, 0), scale: vec3(2, 2, 2) },
};
const expectPlaces = (places: readonly Vector[], wanted: readonly Vector[]) =>
  places.forEach(({ x, y, z }, at) => {
    for (const [value, other] of [
      [x, wanted[at]!.x],
      [y, wanted[at]!.y],
      [z, wanted[at]!.z],
    ] as const)
      expect(value).toBeCloseTo(other);
  });

test("a walkway that was turned and enlarged lies where its new course is drawn", () => {
  const scene = { ...newScene(), objects: [layWalkway(turned, way)] };
  expectPlaces(coursePlaces(scene), way);
});

test("paths and walkways lie on a hill that comes under them", () => {
  const hill = ({ x, z }: Vector) => x + z / 2;
  const scene = {
    ...newScene(),
    objects: [layWalkway(turned, way)],
    paths: [pathRecord.make({ points: way })],
  };
  // The hill is 1, 3 and 5 high at the three points. The walkway is lifted by 1 first, so its
  // points still lack 0, 2 and 4, stored as 0, 1 and 2 at scale 2.
  const lifted = liftSceneItems(scene, [{ kind: "object", id: walkway.id }], hill(way[0]!));
  const risen = way.map((place) => ({ ...place, y: hill(place) }));
  expectPlaces(coursePlaces(layCourses(lifted, scene, hill)), [...risen, ...risen]);
  expect(layCourses(scene, scene, () => 0)).toBe(scene);
});
