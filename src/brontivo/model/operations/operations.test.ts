/*
 * Checks adding, copying, deleting, renaming and flagging on one shared scene. Each operation
 * returns a new scene, so the tests can all start from the same one. Many checks use toBe, because
 * handing back the identical scene is how an operation says that nothing changed.
 */
import { expect, test } from "vitest";
import { insertSceneKeyframe } from "../animation/tracks.ts";
import { vec3 } from "../mesh/vectors.ts";
import {
  defaultCharacter,
  defaultEffect,
  identityTransform,
  keyframeRecord,
  newScene,
  newSceneObject,
  pathRecord,
  placedEffectRecord,
  type SceneDocument,
  type SelectionRef,
} from "../records/index.ts";
import { addSceneCamera, addSceneLight, addSceneObjects } from "./add.ts";
import { numberedName, renameSceneItem, sceneItemName, toggleItemFlag, updateSceneObject } from "./items.ts";
import { deleteSceneSelection, duplicateSceneSelection } from "./selection.ts";

const mara = newSceneObject("Mara", "bv.character", "character", { character: defaultCharacter("Mara") });
const table = newSceneObject("Table", "bv.starter.table", "furniture", { locked: true });
const person: SelectionRef = { kind: "object", id: mara.id };
/**
 * Mara has something of each dependent sort: an effect attached to her, a path that names her as
 * subject, and a track with one key. The locked table has none.
 */
const scene: SceneDocument = insertSceneKeyframe(
  {
    ...newScene(),
    objects: [mara, table],
    effects: [
      placedEffectRecord.make({
        effect: defaultEffect("Glow", "orb"),
        attachment: { point: "hands", objectID: mara.id },
      }),
    ],
    paths: [pathRecord.make({ subjectID: mara.id })],
  },
  keyframeRecord.make(),
  "object",
  mara.id,
);

// The table must be all that is left. The last check uses Mara's id under the kind "light": kind
// and id must both fit, so nothing is deleted.
test("a deleted person takes her effects, paths and keys along", () => {
  const left = deleteSceneSelection(scene, [person]);
  expect(left.objects).toEqual([table]);
  expect([left.effects, left.paths, left.animation.tracks]).toEqual([[], [], []]);
  expect(deleteSceneSelection(scene, [{ kind: "light", id: mara.id }])).toBe(scene);
});

// The second camera is added to the scene that already holds the first and must not take over as
// the active one. Once both are deleted, activeCameraID is undefined rather than a leftover id.
test("the first camera is the shot camera, and the next one when it goes", () => {
  const one = addSceneCamera(scene, identityTransform());
  const two = addSceneCamera(one.scene, identityTransform());
  expect(two.scene.activeCameraID).toBe(one.id);
  expect(sceneItemName(two.scene, { kind: "camera", id: two.id })).toBe("Camera 2");
  const left = deleteSceneSelection(two.scene, [{ kind: "camera", id: one.id }]);
  expect(left.activeCameraID).toBe(two.id);
  expect(deleteSceneSelection(left, [{ kind: "camera", id: two.id }]).activeCameraID).toBeUndefined();
});

// The last light is the third in the scene but the second spotlight, hence "Spotlight 2". It is
// placed at height 2 and hangs at 4.4, which is 2.4 above the given point.
test("lights are numbered by their kind and hang above the ground", () => {
  const lit = addSceneLight(addSceneLight(scene, "lamp", vec3()).scene, "spotlight", vec3(1, 2, 3));
  const second = addSceneLight(lit.scene, "spotlight", vec3(1, 2, 3)).scene.lights.at(-1)!;
  expect(second).toMatchObject({ name: "Spotlight 2", brightness: 0.8, coneAngle: 40 });
  expect(second.transform).toMatchObject({ position: vec3(1, 4.4, 3), rotation: vec3(-55, 30, 0) });
});

test("copies stand beside their originals, unlocked and numbered; notes and what is missing are skipped", () => {
  const selection: SelectionRef[] = [{ kind: "object", id: table.id }, person, { kind: "note", id: "x" }];
  const { scene: grown, selection: copies } = duplicateSceneSelection(scene, selection);
  // Copies are appended after the two originals, here in the order of the selection: the table's
  // at index 2, Mara's at 3. The note yields no copy and no entry in the new selection.
  expect(copies.map(({ id }) => id)).toEqual(grown.objects.slice(2).map(({ id }) => id));
  expect(grown.objects[2]).toMatchObject({ name: "Table 2", locked: false });
  expect(grown.objects[2]!.transform.position).toEqual(vec3(0.6, 0, 0.6));
  expect(grown.objects[3]!.character).toBe(mara.character);
  expect(duplicateSceneSelection(scene, []).scene).toBe(scene);
});

test("what follows somebody follows the copy when it is copied along, and stays when she is deleted", () => {
  const [flame] = scene.effects;
  const lit = addSceneLight(scene, "spotlight", vec3());
  const following = { ...lit.scene, lights: [{ ...lit.scene.lights[0]!, targetID: mara.id }] };
  const light: SelectionRef = { kind: "light", id: lit.id };
  const magic: SelectionRef = { kind: "effect", id: flame!.id };
  // Mara is selected last, yet the copies of the effect and the light before her must already
  // point to her copy. The links therefore cannot depend on the order of the selection.
  const { scene: grown, selection } = duplicateSceneSelection(following, [magic, light, person]);
  const copyID = selection.at(-1)!.id;
  expect(grown.lights.map(({ targetID }) => targetID)).toEqual([mara.id, copyID]);
  // The copied effect keeps its transform without the 0.6 shift that a copied object gets.
  expect(grown.effects[1]).toMatchObject({
    attachment: { point: "hands", objectID: copyID },
    transform: flame!.transform,
  });
  // Copied alone, the light goes on following the original Mara. When she is deleted the light
  // stays and only loses its target, unlike her attached effect, which goes with her.
  expect(duplicateSceneSelection(following, [light]).scene.lights[1]!.targetID).toBe(mara.id);
  expect(deleteSceneSelection(following, [person]).lights[0]!.targetID).toBeUndefined();
});

test("what changes nothing gives the same scene, date included", () => {
  expect(updateSceneObject(scene, table.id, { name: "Table" })).toBe(scene);
  expect(updateSceneObject(scene, "gone", { name: "Table" })).toBe(scene);
  expect(renameSceneItem(scene, person, "Mara")).toBe(scene);
  expect(addSceneObjects(scene, [])).toBe(scene);
  const hidden = toggleItemFlag(scene, person, "hidden");
  expect(hidden.objects[0]).toMatchObject({ hidden: true });
  // Items that were not changed are shared between the old and the new scene, not copied.
  expect(hidden.objects[1]).toBe(table);
});

test.each([
  ["Table", "Table 2"],
  ["Lamp 2", "Lamp 3"],
  ["Torch L", "Torch L 2"],
  ["Room 9", "Room 10"],
])("a copy of %s is called %s", (name, copy) => {
  expect(numberedName(name)).toBe(copy);
});
