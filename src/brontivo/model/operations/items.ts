/*
 * Finds and changes single items of a scene by kind and id, without ever changing the scene it was
 * given. itemLists leads from a kind to its list, and both findSceneItem and updateSceneItem go
 * through it. The object, flag and name helpers all end in updateSceneItem, which hands back the
 * very same scene when nothing changed, so callers can compare by identity.
 */
import { mapChanged } from "../../../base/changed-list.ts";
import { patchRecord } from "../../../base/patch-record.ts";
import type {
  MovementPath,
  PlacedEffect,
  SceneCamera,
  SceneDocument,
  SceneLight,
  SceneNote,
  SceneObject,
  SelectionKind,
  SelectionRef,
} from "../records/index.ts";
import { touchScene } from "./touch.ts";

interface Items {
  readonly object: SceneObject;
  readonly effect: PlacedEffect;
  readonly light: SceneLight;
  readonly camera: SceneCamera;
  readonly path: MovementPath;
  readonly note: SceneNote;
}

/** What can be selected, and in which list of the scene it stands */
export const itemLists = {
  object: "objects",
  effect: "effects",
  light: "lights",
  camera: "cameras",
  path: "paths",
  note: "notes",
} as const satisfies Record<SelectionKind, keyof SceneDocument>;

/**
 * liftSceneItems treats the items of these kinds as having a transform, so a kind added here must
 * have one too.
 */
type PlacedKind = "object" | "effect" | "light" | "camera";
export type PlacedItem = Items[PlacedKind];
export type PlacedRef = SelectionRef & { readonly kind: PlacedKind };

/** What has a place of its own, unlike paths and notes */
export const isPlaced = (ref: SelectionRef): ref is PlacedRef => ref.kind !== "path" && ref.kind !== "note";

export function findSceneItem<Kind extends SelectionKind>(
  scene: SceneDocument,
  ref: { readonly kind: Kind; readonly id: string },
): Items[Kind] | undefined {
  // The kind picks the list before the id is compared, so an object's id under the kind "light"
  // finds nothing.
  const items = scene[itemLists[ref.kind]] as readonly { readonly id: string }[];
  return items.find((item) => item.id === ref.id) as Items[Kind] | undefined;
}

/** The same scene when `change` gives its item back or a patch changes nothing */
export function updateSceneItem<Kind extends SelectionKind>(
  scene: SceneDocument,
  ref: { readonly kind: Kind; readonly id: string },
  change: Partial<Items[Kind]> | ((item: Items[Kind]) => Items[Kind]),
): SceneDocument {
  const list = itemLists[ref.kind];
  const before = scene[list] as unknown as readonly Items[Kind][];
  // An unknown id maps each item to itself, so the list stays the same and the scene is not
  // touched. A function must return the item itself to count as no change; an equal copy counts as
  // one.
  const after = mapChanged(before, (item) => {
    if (item.id !== ref.id) return item;
    return typeof change === "function" ? change(item) : patchRecord(item, change);
  });
  return after === before ? scene : touchScene({ ...scene, [list]: after });
}

export const updateSceneObject = (
  scene: SceneDocument,
  id: string,
  change: Partial<SceneObject> | ((object: SceneObject) => SceneObject),
): SceneDocument => updateSceneItem(scene, { kind: "object", id }, change);

export function toggleItemFlag(
  scene: SceneDocument,
  ref: SelectionRef,
  flag: "hidden" | "locked",
): SceneDocument {
  // Notes come back untouched. For other kinds a flag that was unset becomes true.
  if (ref.kind === "note") return scene;
  return updateSceneItem(scene, { kind: ref.kind, id: ref.id }, (item) => ({ ...item, [flag]: !item[flag] }));
}

export const renameSceneItem = (scene: SceneDocument, ref: SelectionRef, name: string): SceneDocument =>
  ref.kind === "note" ? scene : updateSceneItem(scene, { kind: ref.kind, id: ref.id }, { name });

/** For lists and messages */
export function sceneItemName(scene: SceneDocument, ref: SelectionRef): string {
  if (ref.kind === "note") return "Note";
  return findSceneItem(scene, { kind: ref.kind, id: ref.id })?.name ?? "Item";
}

/** For a copy: "Lamp 2" becomes "Lamp 3", "Table" becomes "Table 2". */
export function numberedName(name: string): string {
  // The number must be digits after a space at the very end: "Room 9" gives "Room" and "9", then
  // "Room 10". "Torch L" does not match, so number is undefined and " 2" is appended.
  const [, stem, number] = /^(.*) (\d+)$/s.exec(name) ?? [];
  return number ? `${stem} ${Number(number) + 1}` : `${name} 2`;
}
