import { mapChanged } from "../../../base/changed-list.ts";
import { clamp } from "../../../base/maths.ts";
import { touchScene } from "../operations/touch.ts";
import type { SceneDocument, SceneKeyframe, SceneTrack } from "../records/index.ts";
import { sameMoment } from "./tracks.ts";

/**
 * The key at another time, in its new place among the others. One that lies there already makes way: two on one moment
 * would hide each other, and what they move would jump.
 */
export function moveSceneKey(
  scene: SceneDocument,
  trackID: string,
  keyID: string,
  time: number,
): SceneDocument {
  const at = clamp(time, 0, scene.animation.duration);
  return changeTrack(scene, trackID, (keys) => {
    const moved = keys.find(({ id }) => id === keyID);
    if (!moved || moved.time === at) return keys;
    const others = keys.filter(({ id, time: other }) => id !== keyID && Math.abs(other - at) > sameMoment);
    return [...others, { ...moved, time: at }].sort((one, other) => one.time - other.time);
  });
}

export const easeSceneKey = (
  scene: SceneDocument,
  trackID: string,
  keyID: string,
  easing: SceneKeyframe["easing"],
): SceneDocument =>
  changeTrack(scene, trackID, (keys) =>
    mapChanged(keys, (key) => (key.id === keyID && key.easing !== easing ? { ...key, easing } : key)),
  );

function changeTrack(
  scene: SceneDocument,
  id: string,
  change: (keys: SceneTrack["keys"]) => SceneTrack["keys"],
): SceneDocument {
  const { animation } = scene;
  const tracks = mapChanged(animation.tracks, (track) => {
    if (track.id !== id) return track;
    const keys = change(track.keys);
    return keys === track.keys ? track : { ...track, keys };
  });
  return tracks === animation.tracks ? scene : touchScene({ ...scene, animation: { ...animation, tracks } });
}
