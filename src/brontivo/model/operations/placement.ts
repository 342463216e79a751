/*
 * Sets keyable values and transforms of scene items at a given time. setSceneItemValues first
 * compares with what is shown at that time, then writes either into the item or, through
 * setKeyedValues, into a key. setSceneItemTransform builds on it and also shifts the paths that
 * carry the moved object.
 */
import { mapChanged } from "../../../base/changed-list.ts";
import {
  evaluateSceneAnimation,
  evaluateSceneKeys,
  isWalked,
  withCameraValues,
  withEffectValues,
  withEnvironmentValues,
  withLightValues,
  withObjectValues,
} from "../animation/evaluate.ts";
import type { KeyValues } from "../animation/key-values.ts";
import {
  hasSceneKeyframes,
  insertSceneKeyframe,
  type KeyedRef,
  keyableState,
  keyUnderPlayhead,
  sampleSceneKeyframe,
  sceneKeysOf,
} from "../animation/tracks.ts";
import { add, sub } from "../mesh/vectors.ts";
import type { MovementPath, SceneDocument, SceneTransform, SelectionRef } from "../records/index.ts";
import { findSceneItem, updateSceneItem } from "./items.ts";
import { touchScene } from "./touch.ts";

/**
 * Sets anything that a key can hold: in the item itself or, once it has keys, in the key at the playhead, which is
 * made when there is none.
 */
export function setSceneItemValues(
  scene: SceneDocument,
  ref: KeyedRef,
  values: KeyValues,
  time: number,
): SceneDocument {
  const shown = keyableState(evaluateSceneKeys(scene, time), ref);
  if (!shown || isSameState(shown, { ...shown, ...values })) return scene;
  if (hasSceneKeyframes(scene, ref)) return setKeyedValues(scene, ref, values, time);
  const { kind, id } = ref;
  if (kind === "environment")
    return touchScene({ ...scene, environment: withEnvironmentValues(scene.environment, values) });
  if (kind === "object")
    return updateSceneItem(scene, { kind, id }, (item) => withObjectValues(item, values));
  if (kind === "effect")
    return updateSceneItem(scene, { kind, id }, (item) => withEffectValues(item, values));
  if (kind === "light") return updateSceneItem(scene, { kind, id }, (item) => withLightValues(item, values));
  if (kind === "camera")
    return updateSceneItem(scene, { kind, id }, (item) => withCameraValues(item, values));
  // Paths and notes hold no keyable values, so they end here unchanged.
  return scene;
}

/**
 * The comparison is by text, so the order of fields counts; spreading values over shown keeps
 * shown's order. A field set to undefined drops out and equals a missing one.
 */
const isSameState = (one: KeyValues, other: KeyValues): boolean =>
  JSON.stringify(one) === JSON.stringify(other);

function setKeyedValues(scene: SceneDocument, ref: KeyedRef, values: KeyValues, time: number): SceneDocument {
  const sample = sampleSceneKeyframe(scene, time, ref);
  if (!sample || ref.kind === "path" || ref.kind === "note") return scene;
  const old = keyUnderPlayhead(sceneKeysOf(scene, ref), time);
  // Later spreads win: the sample fills a new key with the state at this time, a key already there
  // keeps its own fields, and the new values override both.
  return insertSceneKeyframe(scene, { ...sample, ...old, ...values }, ref.kind, ref.id);
}

/** Whoever walks a path is where it has him: the path moves along. */
export function setSceneItemTransform(
  scene: SceneDocument,
  ref: SelectionRef,
  transform: SceneTransform,
  time: number,
): SceneDocument {
  const placed = setSceneItemValues(scene, ref, { transform }, time);
  const carries = (path: MovementPath): boolean => path.subjectID === ref.id && isWalked(path);
  if (ref.kind !== "object" || !scene.paths.some(carries)) return placed;
  // This reads the scene from before the change, since the shift is measured from where the object
  // was shown.
  const shown = findSceneItem(evaluateSceneAnimation(scene, time), { kind: "object", id: ref.id });
  if (!shown) return placed;
  // Shown at (2, 0, 3) and wanted at (5, 1, 3), the object shifts its path by (3, 0, 0). Height is
  // left out, so a purely vertical move leaves the paths alone.
  const way = { ...sub(transform.position, shown.transform.position), y: 0 };
  if (!way.x && !way.z) return placed;
  const paths = mapChanged(placed.paths, (path) =>
    carries(path) ? { ...path, points: path.points.map((point) => add(point, way)) } : path,
  );
  return { ...placed, paths };
}
