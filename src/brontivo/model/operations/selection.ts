import { filterChanged, mapChanged } from "../../../base/changed-list.ts";
import { patchRecord } from "../../../base/patch-record.ts";
import { pruneSceneTracks } from "../animation/tracks.ts";
import { add, vec3 } from "../mesh/vectors.ts";
import { newSceneId, type SceneDocument, type SelectionKind, type SelectionRef } from "../records/index.ts";
import { findSceneItem, isPlaced, itemLists, numberedName, type PlacedItem } from "./items.ts";
import { touchScene } from "./touch.ts";

/**
 * Whatever hangs on a deleted object goes along: its effects, the paths that move it and its keys. Lights that followed
 * it stay.
 */
export function deleteSceneSelection(
  scene: SceneDocument,
  selection: readonly SelectionRef[],
): SceneDocument {
  const chosen = (kind: SelectionKind, id: string | undefined): boolean =>
    selection.some((ref) => ref.kind === kind && ref.id === id);
  const cameras = filterChanged(scene.cameras, ({ id }) => !chosen("camera", id));
  const left: SceneDocument = {
    ...scene,
    objects: filterChanged(scene.objects, ({ id }) => !chosen("object", id)),
    lights: mapChanged(
      filterChanged(scene.lights, ({ id }) => !chosen("light", id)),
      (light) => (chosen("object", light.targetID) ? patchRecord(light, { targetID: undefined }) : light),
    ),
    notes: filterChanged(scene.notes, ({ id }) => !chosen("note", id)),
    effects: filterChanged(
      scene.effects,
      ({ id, attachment }) => !chosen("effect", id) && !chosen("object", attachment.objectID),
    ),
    paths: filterChanged(
      scene.paths,
      ({ id, subjectID }) => !chosen("path", id) && !chosen("object", subjectID),
    ),
    cameras,
    activeCameraID: chosen("camera", scene.activeCameraID) ? cameras[0]?.id : scene.activeCameraID,
  };
  const isSame = Object.values(itemLists).every((list) => left[list] === scene[list]);
  return isSame ? scene : touchScene(pruneSceneTracks(left));
}

/**
 * `shown` is the scene as it stands at the playhead: copies of what moves begin where one sees it. Magic that is copied
 * with its bearer is borne by the copy, and a light that is copied with whom it follows follows the copy.
 */
export function duplicateSceneSelection(
  scene: SceneDocument,
  selection: readonly SelectionRef[],
  offset = vec3(0.6, 0, 0.6),
  shown = scene,
): { readonly scene: SceneDocument; readonly selection: readonly SelectionRef[] } {
  const copies: SelectionRef[] = [];
  const newIDs = new Map(selection.map(({ id }) => [id, newSceneId()]));
  let grown = scene;
  for (const ref of selection) {
    const item = isPlaced(ref) && (findSceneItem(shown, ref) as PlacedItem | undefined);
    if (!item) continue;
    const bearer = "attachment" in item ? newIDs.get(item.attachment.objectID ?? "") : undefined;
    const target = "targetID" in item ? newIDs.get(item.targetID ?? "") : undefined;
    const { position } = item.transform;
    const copy = {
      ...item,
      id: newIDs.get(ref.id)!,
      name: numberedName(item.name),
      transform: { ...item.transform, position: bearer ? position : add(position, offset) },
      locked: ref.kind === "object" ? false : item.locked,
      ...("attachment" in item && bearer && { attachment: { ...item.attachment, objectID: bearer } }),
      ...(target && { targetID: target }),
    };
    const list = itemLists[ref.kind];
    grown = { ...grown, [list]: [...grown[list], copy] };
    copies.push({ kind: ref.kind, id: copy.id });
  }
  return { scene: copies.length ? touchScene(grown) : scene, selection: copies };
}
