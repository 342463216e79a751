import { add, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { findSceneItem } from "../../../model/operations/items.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { EditorContext } from "../context.ts";
import { landAbove } from "../stage/landing.ts";

/** Metres; what is higher stands on something. */
const onGround = 0.05;

/**
 * A new landscape rises under what stands there, in the step that brought it: else the hill would bury people and
 * houses. What lies on a table goes up with the table, and what is built goes up as a whole.
 */
export async function liftOntoLand(
  editor: EditorContext,
  landID: string,
  standing: readonly SceneObject[],
): Promise<void> {
  const viewport = editor.viewport.get();
  if (!viewport || !standing.length) return;
  await viewport.complete();
  const { history } = editor;
  if (editor.viewport.get() !== viewport || !findSceneItem(history.doc, { kind: "object", id: landID }))
    return;
  const rise = ({ x, z }: Vector): number => Math.max(0, landAbove(viewport, x, z));
  const grounded = standing.filter(({ transform }) => transform.position.y < onGround);
  const places = (grounded.length ? grounded : standing).map(({ transform }) => transform.position);
  const isBuilt = standing.some(({ category }) => category === "structure");
  const highest = Math.max(...places.map(rise));
  const nearest = (place: Vector): Vector =>
    places.reduce((best, each) =>
      Math.hypot(each.x - place.x, each.z - place.z) < Math.hypot(best.x - place.x, best.z - place.z)
        ? each
        : best,
    );
  const ids = new Set(standing.map(({ id }) => id));
  const objects = history.doc.objects.map((object) => {
    if (!ids.has(object.id)) return object;
    const { position } = object.transform;
    const height = isBuilt ? highest : rise(position.y < onGround ? position : nearest(position));
    return height
      ? { ...object, transform: { ...object.transform, position: add(position, vec3(0, height)) } }
      : object;
  });
  history.live(touchScene({ ...history.doc, objects }));
}
