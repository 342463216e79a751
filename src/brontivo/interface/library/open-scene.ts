import { desktop } from "../../../bridge/desktop.ts";
import type { SceneEntry } from "../../../bridge/records.ts";
import { applyStarterSet } from "../../model/operations/apply-starter-set.ts";
import {
  newScene,
  newSceneId,
  optionLabel,
  type StarterSet,
  starterSetOptions,
} from "../../model/records/index.ts";
import { isNewerSchema, readSceneText } from "../../model/scene-file.ts";
import { starterSetView } from "../../model/sets/starter-sets.ts";
import type { OpenedScene } from "../editor/create-editor.ts";
import { viewKey } from "../editor/saving.ts";

/**
 * What this version can't fully read opens as a copy, and its file stays as it is. Two files of the library with one
 * id, as when somebody copied one, would share their picture and their name: this one gets an id of its own.
 */
export function openSceneText(
  text: string,
  path: string | undefined,
  library: readonly SceneEntry[],
): OpenedScene {
  const { scene, dropped } = readSceneText(text);
  if (dropped || isNewerSchema(scene))
    return { scene: { ...scene, id: newSceneId(), title: `${scene.title} (copy)` }, isSaved: false };
  const isLibrarys = library.some((entry) => entry.path === path);
  const hasNamesake = isLibrarys && library.some((entry) => entry.id === scene.id && entry.path !== path);
  if (hasNamesake) return { scene: { ...scene, id: newSceneId() }, path, isSaved: false };
  return { scene, path, isSaved: path !== undefined };
}

export async function openScenePath(path: string): Promise<OpenedScene> {
  const host = desktop().brontivo!;
  const [text, library] = await Promise.all([host.read(path), host.list().catch(() => [])]);
  return openSceneText(text, path, library);
}

/** With the lights and things of a set, named after it, and seen from where it looks best */
export function startScene(set: StarterSet = "blank"): OpenedScene {
  const made = newScene(set === "blank" ? undefined : optionLabel(starterSetOptions, set));
  const scene = applyStarterSet(made, set, true);
  const view = starterSetView(set);
  const extensions = view ? { ...scene.extensions, [viewKey]: JSON.stringify(view) } : scene.extensions;
  return { scene: { ...scene, extensions }, isSaved: false };
}
