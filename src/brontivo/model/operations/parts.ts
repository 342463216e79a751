/*
 * Reads and changes one named part of a scene, whether an object carries it, it is an item itself
 * or it belongs to the scene. changePart takes the part as it appears at a given time, lets the
 * caller change it and compares the two field by field. Differing fields are then split: patchPart
 * writes those without a key name into the stored record, and setSceneItemValues takes the rest.
 */
import { patchRecord } from "../../../base/patch-record.ts";
import { evaluateSceneKeys } from "../animation/evaluate.ts";
import type { KeyValues } from "../animation/key-values.ts";
import type { KeyedRef } from "../animation/tracks.ts";
import type {
  Character,
  GrassSettings,
  MovementPath,
  Pet,
  PictureCard,
  Plant,
  SceneAnimation,
  SceneCamera,
  SceneDocument,
  SceneEffect,
  SceneEnvironment,
  SceneLight,
  Structure,
  Terrain,
  Walkway,
  Water,
  Waterfall,
} from "../records/index.ts";
import { updateSceneItem, updateSceneObject } from "./items.ts";
import { setSceneItemValues } from "./placement.ts";
import { touchScene } from "./touch.ts";

/** What an object can carry, by the field that holds it */
export interface ObjectParts {
  readonly character: Character;
  readonly pet: Pet;
  readonly greenery: Plant;
  readonly structure: Structure;
  readonly terrain: Terrain;
  readonly water: Water;
  readonly waterfall: Waterfall;
  readonly walkway: Walkway;
  readonly grassPatch: GrassSettings;
  readonly card: PictureCard;
}

/** The records whose fields are set one by one */
export interface Parts extends ObjectParts {
  /**
   * Effect settings lie inside a placed effect, whereas light, camera and path are the list items
   * themselves.
   */
  readonly effect: SceneEffect;
  readonly light: SceneLight;
  readonly camera: SceneCamera;
  readonly path: MovementPath;
  readonly environment: SceneEnvironment;
  readonly animation: SceneAnimation;
}

export type PartName = keyof Parts;

/**
 * A part added to ObjectParts must be added here as well. The type check refuses unknown names but
 * does not notice a missing one, and partOf would then run through to its last line and return the
 * scene's animation.
 */
export const objectParts = [
  "character",
  "pet",
  "greenery",
  "structure",
  "terrain",
  "water",
  "waterfall",
  "walkway",
  "grassPatch",
  "card",
] as const satisfies readonly (keyof ObjectParts)[];

const isObjectPart = (name: PartName): name is keyof ObjectParts =>
  (objectParts as readonly PartName[]).includes(name);

/** The scene's own parts need no id. */
export function partOf<Name extends PartName>(
  scene: SceneDocument,
  name: Name,
  id?: string,
): Parts[Name] | undefined {
  const named = <Item extends { readonly id: string }>(items: readonly Item[]) =>
    items.find((item) => item.id === id);
  const find = (): Parts[PartName] | undefined => {
    // An object without this part gives undefined, just as a missing object does, and changePart
    // then leaves the scene alone.
    if (isObjectPart(name)) return named(scene.objects)?.[name];
    if (name === "effect") return named(scene.effects)?.effect;
    if (name === "light") return named(scene.lights);
    if (name === "camera") return named(scene.cameras);
    if (name === "path") return named(scene.paths);
    return name === "environment" ? scene.environment : scene.animation;
  };
  return find() as Parts[Name] | undefined;
}

/** Fields that can have keys, and what a key calls them */
const keyed: Partial<Record<PartName, Readonly<Record<string, keyof KeyValues>>>> = {
  character: { pose: "pose", poseAdjust: "poseAdjust" },
  pet: { pose: "petPose" },
  light: { brightness: "brightness" },
  camera: { lens: "lens" },
  environment: { timeOfDay: "timeOfDay", fog: "fog" },
};

type Patch = Readonly<Record<string, unknown>>;

/**
 * Changes what the part is like at this time. Only fields that differ afterwards are set: those that have keys in the
 * key at the playhead, all others in the item.
 */
export function changePart<Name extends PartName>(
  scene: SceneDocument,
  name: Name,
  id: string | undefined,
  change: (part: Parts[Name]) => Parts[Name],
  time: number,
): SceneDocument {
  // The change starts from the evaluated part, not the stored one. If a key shows "kneel" while
  // the object stores "stand", setting "kneel" at this time is no change.
  const shown = partOf(evaluateSceneKeys(scene, time), name, id) as Patch | undefined;
  if (!shown) return scene;
  const next = change(shown as unknown as Parts[Name]) as unknown as Patch;
  const stored: Record<string, unknown> = {};
  const values: Record<string, unknown> = {};
  // Fields of both records are visited, so one that the change left out counts as well. It is
  // passed on as undefined, which removes it from the stored record.
  for (const field of new Set([...Object.keys(shown), ...Object.keys(next)])) {
    if (Object.is(shown[field], next[field])) continue;
    const key = keyed[name]?.[field];
    if (key) values[key] = next[field];
    else stored[field] = next[field];
  }
  const patched = Object.keys(stored).length ? patchPart(scene, name, id, stored) : scene;
  if (!Object.keys(values).length) return patched;
  // The keyed values go on top of the patched scene; starting from `scene` again would lose the
  // fields just stored. Without any keys on the item, setSceneItemValues writes them into the item
  // itself.
  return setSceneItemValues(patched, keyedRef(name, id), values as KeyValues, time);
}

/**
 * Character and pet are both keyed through their object, which is why a pet's pose has a key name
 * of its own.
 */
function keyedRef(name: PartName, id = ""): KeyedRef {
  if (name === "environment") return { kind: "environment" };
  return { kind: name === "light" || name === "camera" ? name : "object", id };
}

function patchPart(scene: SceneDocument, name: PartName, id = "", patch: Patch): SceneDocument {
  if (name === "environment" || name === "animation")
    return touchScene({ ...scene, [name]: patchRecord(scene[name], patch) });
  if (name === "effect")
    return updateSceneItem(scene, { kind: "effect", id }, (item) => ({
      ...item,
      effect: patchRecord(item.effect, patch),
    }));
  if (name === "light" || name === "camera" || name === "path")
    return updateSceneItem(scene, { kind: name, id }, patch);
  return updateSceneObject(scene, id, (object) => {
    // An object that lacks the part stays as it is, rather than gaining a record with only the
    // patched fields.
    const part = object[name as keyof ObjectParts];
    return part ? { ...object, [name]: patchRecord(part as object, patch) } : object;
  });
}
