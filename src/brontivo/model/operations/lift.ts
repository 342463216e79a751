import { mapChanged } from "../../../base/changed-list.ts";
import { add, vec3 } from "../mesh/vectors.ts";
import type { SceneDocument, SceneTransform } from "../records/index.ts";
import { itemLists, type PlacedRef } from "./items.ts";
import { touchScene } from "./touch.ts";

/** Everything a piece higher, at all times: the keys go up as well. */
export function liftSceneItems(
  scene: SceneDocument,
  items: readonly PlacedRef[],
  height: number,
): SceneDocument {
  const names = new Set(items.map(({ kind, id }) => `${kind} ${id}`));
  const lifted = <Item extends { readonly transform: SceneTransform }>(item: Item): Item => ({
    ...item,
    transform: { ...item.transform, position: add(item.transform.position, vec3(0, height)) },
  });
  const lists = Object.fromEntries(
    [...new Set(items.map(({ kind }) => kind))].map((kind) => [
      itemLists[kind],
      mapChanged(scene[itemLists[kind]] as readonly { id: string; transform: SceneTransform }[], (item) =>
        names.has(`${kind} ${item.id}`) ? lifted(item) : item,
      ),
    ]),
  );
  const tracks = mapChanged(scene.animation.tracks, (track) =>
    names.has(`${track.kind} ${track.targetID}`)
      ? {
          ...track,
          keys: track.keys.map((key) => (key.transform ? lifted({ ...key, transform: key.transform }) : key)),
        }
      : track,
  );
  return touchScene({ ...scene, ...lists, animation: { ...scene.animation, tracks } });
}
