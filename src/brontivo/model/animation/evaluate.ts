import { mapChanged } from "../../../base/changed-list.ts";
import type {
  MovementPath,
  PlacedEffect,
  SceneCamera,
  SceneDocument,
  SceneEnvironment,
  SceneLight,
  SceneObject,
  TrackKind,
} from "../records/index.ts";
import { type KeyValues, keyValuesAt } from "./key-values.ts";
import { type GroundHeight, isInTime, moveAlong } from "./movement.ts";

/** It carries its subject, if it has one. */
export const isWalked = ({ animates, hidden, points }: MovementPath): boolean =>
  animates && !hidden && points.length > 1;

/** A path turns the object to where it goes, also before and after its time: its own angle doesn't show. */
export const isTurnedByPath = ({ paths }: SceneDocument, id: string): boolean =>
  paths.some((path) => path.subjectID === id && path.faceAlong && isWalked(path));

/** A path has the object walk, run or fly at that time, whatever its own pose is. */
export const isOnItsWay = ({ paths }: SceneDocument, id: string, time: number): boolean =>
  paths.some((path) => path.subjectID === id && isWalked(path) && isInTime(path, time));

/**
 * The scene as it looks at a time. Only what moves is copied: drawing compares records by identity. On hilly ground
 * whoever walks a path needs `groundHeight`.
 */
export function evaluateSceneAnimation(
  scene: SceneDocument,
  time: number,
  groundHeight?: GroundHeight,
): SceneDocument {
  const keyed = evaluateSceneKeys(scene, time);
  const moments = scene.paths.filter(isWalked);
  if (!moments.length) return keyed;
  const objects = mapChanged(keyed.objects, (object) =>
    moments
      .filter((path) => path.subjectID === object.id)
      .reduce((moved, path) => moveAlong(path, moved, Math.max(0, time), groundHeight), object),
  );
  return objects === keyed.objects ? keyed : { ...keyed, objects };
}

/**
 * The same, but everybody in the own pose, as inspectors and tools show and change it: a stride would stay frozen when
 * the path is done.
 */
export function evaluateScenePlaces(
  scene: SceneDocument,
  time: number,
  groundHeight?: GroundHeight,
): SceneDocument {
  const keyed = evaluateSceneKeys(scene, time);
  if (!scene.paths.length) return keyed;
  const seen = evaluateSceneAnimation(scene, time, groundHeight);
  const objects = mapChanged(keyed.objects, (object, place) => {
    const { transform } = seen.objects[place]!;
    return scene.paths.some(({ subjectID }) => subjectID === object.id) ? { ...object, transform } : object;
  });
  return objects === keyed.objects ? keyed : { ...keyed, objects };
}

/** The same without the movement paths: what keys and the hand change */
export function evaluateSceneKeys(scene: SceneDocument, time: number): SceneDocument {
  const values = new Map<string, KeyValues>();
  for (const track of scene.animation.tracks) {
    const target = targetOf(track.kind, track.targetID);
    if (track.keys.length && !values.has(target))
      values.set(target, keyValuesAt(track.keys, Math.max(0, time)));
  }
  if (!values.size) return scene;
  const apply = <Item extends { readonly id: string }>(
    kind: TrackKind,
    items: readonly Item[],
    lay: (item: Item, values: KeyValues) => Item,
  ): readonly Item[] =>
    mapChanged(items, (item) => {
      const own = values.get(targetOf(kind, item.id));
      return own ? lay(item, own) : item;
    });
  const around = values.get(targetOf("environment"));
  return {
    ...scene,
    environment: around ? withEnvironmentValues(scene.environment, around) : scene.environment,
    objects: apply("object", scene.objects, withObjectValues),
    effects: apply("effect", scene.effects, withEffectValues),
    lights: apply("light", scene.lights, withLightValues),
    cameras: apply("camera", scene.cameras, withCameraValues),
  };
}

const targetOf = (kind: TrackKind, id?: string): string => (kind === "environment" ? kind : `${kind} ${id}`);

export function withObjectValues(object: SceneObject, values: KeyValues): SceneObject {
  const { transform = object.transform, pose, poseAdjust, petPose } = values;
  const { character, pet } = object;
  if (character && (pose || poseAdjust))
    return {
      ...object,
      transform,
      character: {
        ...character,
        pose: pose ?? character.pose,
        poseAdjust: poseAdjust ?? character.poseAdjust,
      },
    };
  if (pet && petPose) return { ...object, transform, pet: { ...pet, pose: petPose } };
  return transform === object.transform ? object : { ...object, transform };
}

export const withEffectValues = (effect: PlacedEffect, { transform }: KeyValues): PlacedEffect =>
  transform ? { ...effect, transform } : effect;

export const withLightValues = (light: SceneLight, values: KeyValues): SceneLight => {
  const { transform = light.transform, brightness = light.brightness } = values;
  return { ...light, transform, brightness };
};

export const withCameraValues = (camera: SceneCamera, values: KeyValues): SceneCamera => {
  const { transform = camera.transform, lens = camera.lens } = values;
  return { ...camera, transform, lens };
};

export const withEnvironmentValues = (environment: SceneEnvironment, values: KeyValues): SceneEnvironment => {
  const { timeOfDay = environment.timeOfDay, fog = environment.fog } = values;
  return { ...environment, timeOfDay, fog };
};
