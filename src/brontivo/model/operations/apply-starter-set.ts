import { pruneSceneTracks } from "../animation/tracks.ts";
import type { SceneDocument, StarterSet } from "../records/index.ts";
import { buildStarterSet } from "../sets/starter-sets.ts";
import { touchScene } from "./touch.ts";

/** Lays a set into the scene, in place of its things and lights or after them. The scene keeps its own grass. */
export function applyStarterSet(scene: SceneDocument, set: StarterSet, replace: boolean): SceneDocument {
  const { objects, lights, environment } = buildStarterSet(set);
  const next = {
    ...scene,
    environment: { ...environment, grass: scene.environment.grass },
    objects: replace ? objects : [...scene.objects, ...objects],
    lights: replace ? lights : [...scene.lights, ...lights],
  };
  return touchScene(pruneSceneTracks(next));
}
