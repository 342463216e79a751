import { filterChanged } from "../../../base/changed-list.ts";
import { touchScene } from "../operations/touch.ts";
import {
  keyframeRecord,
  type SceneDocument,
  type SceneKeyframe,
  type SceneTrack,
  type SelectionRef,
  type TrackKind,
  trackRecord,
} from "../records/index.ts";
import { evaluateSceneKeys } from "./evaluate.ts";
import type { KeyValues } from "./key-values.ts";

/** Keys nearer than this to a new one make way for it. */
export const sameMoment = 1 / 60;
/** Keys nearer than this to the playhead count as lying under it. */
const underPlayhead = 1 / 30;

/** An item or the environment */
export type KeyedRef = SelectionRef | { readonly kind: "environment"; readonly id?: undefined };

export const findSceneTrack = (scene: SceneDocument, kind: TrackKind, targetID?: string): number =>
  scene.animation.tracks.findIndex((track) => track.kind === kind && track.targetID === targetID);

/** Paths and notes have no track. */
export const sceneTrackKind = ({ kind }: KeyedRef): TrackKind | undefined =>
  kind === "path" || kind === "note" ? undefined : kind;

export function sceneKeysOf(scene: SceneDocument, selection: KeyedRef): readonly SceneKeyframe[] {
  const kind = sceneTrackKind(selection);
  const track = kind && scene.animation.tracks[findSceneTrack(scene, kind, selection.id)];
  return track ? track.keys : [];
}

export const hasSceneKeyframes = (scene: SceneDocument, selection: KeyedRef): boolean =>
  sceneKeysOf(scene, selection).length > 0;

export const keyUnderPlayhead = (keys: readonly SceneKeyframe[], time: number): SceneKeyframe | undefined =>
  keys.find((key) => Math.abs(key.time - time) <= underPlayhead);

/**
 * A new key with the state of an item at a time. It leaves movement paths out: their strides would stay frozen in
 * the key once the path is done.
 */
export function sampleSceneKeyframe(
  scene: SceneDocument,
  time: number,
  selection: KeyedRef,
): SceneKeyframe | undefined {
  const values = keyableState(evaluateSceneKeys(scene, time), selection);
  return values && keyframeRecord.make({ ...values, time });
}

/** What a key of this item would hold now */
export function keyableState(scene: SceneDocument, { kind, id }: KeyedRef): KeyValues | undefined {
  if (kind === "environment") {
    const { timeOfDay, fog } = scene.environment;
    return { timeOfDay, fog };
  }
  if (kind === "object") {
    const object = scene.objects.find((entry) => entry.id === id);
    if (!object) return undefined;
    const { transform, character, pet } = object;
    if (character) return { transform, pose: character.pose, poseAdjust: character.poseAdjust };
    return pet ? { transform, petPose: pet.pose } : { transform };
  }
  if (kind === "effect") {
    const effect = scene.effects.find((entry) => entry.id === id);
    return effect && { transform: effect.transform };
  }
  if (kind === "light") {
    const light = scene.lights.find((entry) => entry.id === id);
    return light && { transform: light.transform, brightness: light.brightness };
  }
  if (kind === "camera") {
    const camera = scene.cameras.find((entry) => entry.id === id);
    return camera && { transform: camera.transform, lens: camera.lens };
  }
  return undefined;
}

/** A key beyond the end lengthens the animation. */
export function insertSceneKeyframe(
  scene: SceneDocument,
  key: SceneKeyframe,
  kind: TrackKind,
  targetID?: string,
): SceneDocument {
  const { animation } = scene;
  const time = Math.max(0, key.time);
  const place = findSceneTrack(scene, kind, targetID);
  const track: SceneTrack = animation.tracks[place] ?? trackRecord.make({ kind, targetID });
  const others = track.keys.filter((other) => Math.abs(other.time - time) > sameMoment);
  const keyed = { ...track, keys: [...others, { ...key, time }].sort((one, other) => one.time - other.time) };
  const tracks = place < 0 ? [...animation.tracks, keyed] : animation.tracks.with(place, keyed);
  const duration = time > animation.duration ? Math.min(3600, Math.ceil(time)) : animation.duration;
  return touchScene({ ...scene, animation: { ...animation, duration, tracks } });
}

/** A track without keys goes, too. */
export function removeSceneKeyframe(
  scene: SceneDocument,
  time: number,
  kind: TrackKind,
  targetID?: string,
): SceneDocument {
  const { animation } = scene;
  const place = findSceneTrack(scene, kind, targetID);
  const track = animation.tracks[place];
  if (!track) return scene;
  const keys = filterChanged(track.keys, (key) => Math.abs(key.time - time) > underPlayhead);
  if (keys === track.keys) return scene;
  const tracks = keys.length
    ? animation.tracks.with(place, { ...track, keys })
    : animation.tracks.toSpliced(place, 1);
  return touchScene({ ...scene, animation: { ...animation, tracks } });
}

/** Without the tracks of items that are gone; those of the environment stay. */
export function pruneSceneTracks(scene: SceneDocument): SceneDocument {
  const ids = {
    object: idsOf(scene.objects),
    effect: idsOf(scene.effects),
    light: idsOf(scene.lights),
    camera: idsOf(scene.cameras),
  };
  const { animation } = scene;
  const tracks = filterChanged(
    animation.tracks,
    ({ kind, targetID = "" }) => kind === "environment" || ids[kind].has(targetID),
  );
  return tracks === animation.tracks ? scene : { ...scene, animation: { ...animation, tracks } };
}

const idsOf = (items: readonly { readonly id: string }[]): ReadonlySet<string> =>
  new Set(items.map((item) => item.id));
