/*
 * Raises chosen items along y together with their transform keys, so that playing a key does not
 * drop an item back to its old height. Lists and tracks that are not concerned keep their
 * identity, and when all of them do, the given scene itself comes back.
 */
import { mapChanged } from "../../../base/changed-list.ts";
import { add, type Vector, vec3 } from "../mesh/vectors.ts";
import type { SceneDocument, SceneTransform } from "../records/index.ts";
import { itemLists, type PlacedRef } from "./items.ts";
import { touchScene } from "./touch.ts";

/** Metres that nobody sees */
export const leastRise = 0.001;

/**
 * Everything a piece higher, at all times: the keys go up as well, those of objects as far as `ofKey` says for their
 * places.
 */
export function liftSceneItems(
  scene: SceneDocument,
  items: readonly PlacedRef[],
  height: number,
  ofKey: (place: Vector) => number = () => height,
): SceneDocument {
  // Kind and id are joined because a track, too, is matched by both.
  const names = new Set(items.map(({ kind, id }) => `${kind} ${id}`));
  const lifted = <Item extends { readonly transform: SceneTransform }>(item: Item, by: number): Item => {
    if (Math.abs(by) < leastRise) return item;
    const position = add(item.transform.position, vec3(0, by));
    return { ...item, transform: { ...item.transform, position } };
  };
  // Only lists of chosen kinds are mapped, and their order stays, which layCourses needs: it pairs
  // objects before and after by index.
  const lists = Object.fromEntries(
    [...new Set(items.map(({ kind }) => kind))].map((kind) => [
      itemLists[kind],
      mapChanged(scene[itemLists[kind]] as readonly { id: string; transform: SceneTransform }[], (item) =>
        names.has(`${kind} ${item.id}`) ? lifted(item, height) : item,
      ),
    ]),
  );
  const tracks = mapChanged(scene.animation.tracks, (track) => {
    if (!names.has(`${track.kind} ${track.targetID}`)) return track;
    const keys = mapChanged(track.keys, (key) => {
      const { transform } = key;
      // Only object keys ask ofKey, with the place that the key holds; keys of other kinds rise by
      // height.
      const by = transform && track.kind === "object" ? ofKey(transform.position) : height;
      return transform ? lifted({ ...key, transform }, by) : key;
    });
    return keys === track.keys ? track : { ...track, keys };
  });
  const animation = tracks === scene.animation.tracks ? scene.animation : { ...scene.animation, tracks };
  const next: SceneDocument = { ...scene, ...lists, animation };
  const isSame = Object.values(itemLists).every((list) => next[list] === scene[list]);
  return isSame && animation === scene.animation ? scene : touchScene(next);
}
