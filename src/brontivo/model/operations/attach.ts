import { add, mul, type Vector, vec3 } from "../mesh/vectors.ts";
import type { AttachmentPoint, PlacedEffect, SceneDocument, SceneObject } from "../records/index.ts";
import { findSceneItem, updateSceneItem } from "./items.ts";

const ofAnimals: readonly AttachmentPoint[] = ["body", "eyes", "feet"];

/** Animals have no hands. */
export const bearsAt = (bearer: SceneObject | undefined, point: AttachmentPoint): boolean =>
  point !== "world" && (!bearer?.pet || ofAnimals.includes(point));

/**
 * An effect follows somebody, or nobody. Its place is a distance from whom it follows: it begins right there, and when
 * it is taken off it stays where it is seen, `anchor` being the place that it was measured from.
 */
export function attachSceneEffect(
  scene: SceneDocument,
  id: string,
  objectID: string | undefined,
  anchor: Vector,
  shownAt: Vector,
): SceneDocument {
  const effect = findSceneItem(scene, { kind: "effect", id });
  if (!effect) return scene;
  const { attachment } = effect;
  if (!objectID) {
    if (!attachment.objectID) return scene;
    const free = updateSceneItem(scene, { kind: "effect", id }, { attachment: { point: "world" } });
    return shiftEffect(free, id, anchor);
  }
  const bearer = findSceneItem(scene, { kind: "object", id: objectID });
  const usual = bearer?.pet ? "body" : "rightHand";
  const point = bearsAt(bearer, attachment.point) ? attachment.point : usual;
  const held = updateSceneItem(scene, { kind: "effect", id }, { attachment: { point, objectID } });
  return attachment.objectID ? held : shiftEffect(held, id, mul(shownAt, -1));
}

/** Its keys move along. */
function shiftEffect(scene: SceneDocument, id: string, way: Vector): SceneDocument {
  const moved = <Holder extends Partial<Pick<PlacedEffect, "transform">>>(holder: Holder): Holder => {
    if (!holder.transform) return holder;
    const { x, y, z } = add(holder.transform.position, way);
    const position = vec3(rounded(x), rounded(y), rounded(z));
    return { ...holder, transform: { ...holder.transform, position } };
  };
  const { animation } = scene;
  const tracks = animation.tracks.map((track) =>
    track.kind === "effect" && track.targetID === id ? { ...track, keys: track.keys.map(moved) } : track,
  );
  return updateSceneItem({ ...scene, animation: { ...animation, tracks } }, { kind: "effect", id }, moved);
}

const rounded = (value: number): number => Math.round(value * 1000) / 1000 || 0;
