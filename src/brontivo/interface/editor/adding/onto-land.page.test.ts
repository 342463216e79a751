import { beforeEach, expect, onTestFinished, test } from "vitest";
import { evaluateScenePlaces } from "../../../model/animation/evaluate.ts";
import { updateSceneObject } from "../../../model/operations/items.ts";
import {
  defaultCharacter,
  defaultLight,
  defaultTerrain,
  identityTransform,
  newScene,
  newSceneObject,
  vec3,
} from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { redo, undo } from "../commands.ts";
import { createEditor, type LivingEditor } from "../create-editor.ts";
import { changeLand, holdLand } from "./onto-land.ts";

const hero = newSceneObject("Hero", "bv.character", "character", { character: defaultCharacter() });
const land = newSceneObject("Land", "bv.terrain", "terrain", {
  terrain: { ...defaultTerrain("hills"), height: 0 },
});
const lamp = {
  ...defaultLight("Lamp", "lamp"),
  transform: { ...identityTransform(), position: vec3(0, 2) },
};

let editor: LivingEditor;
/** Calls of those who wait until the land has been made */
let waiting: (() => void)[];
beforeEach(() => {
  editor = createEditor({ scene: { ...newScene(), objects: [hero, land], lights: [lamp] }, isSaved: true });
  onTestFinished(editor.dispose);
  waiting = [];
  // A table-land, as high as its record says
  const field = { height: () => editor.history.doc.objects[1]!.terrain!.height };
  editor.viewport.set({
    places: evaluateScenePlaces,
    lookingThrough: "a camera",
    complete: () => new Promise<void>((resolve) => waiting.push(resolve)),
    land: (id: string) => (id === land.id ? { field } : undefined),
  } as unknown as SceneViewport);
});

const raise = (height: number) =>
  changeLand(editor, () =>
    editor.change((scene) =>
      updateSceneObject(scene, land.id, ({ terrain, ...rest }) => ({
        ...rest,
        terrain: { ...terrain!, height },
      })),
    ),
  );
const isMade = async () => {
  for (const resolve of waiting.splice(0)) resolve();
  await new Promise((resolve) => setTimeout(resolve));
};
const heights = () => {
  const { objects, lights } = editor.history.doc;
  return [objects[0]!, lights[0]!].map(({ transform }) => transform.position.y);
};

test("Undo leads to people and lamps on the land, however soon something else was done", async () => {
  raise(3);
  editor.change((scene) => ({ ...scene, title: "Hill" }));
  await isMade();
  expect(heights()).toEqual([3, 5]);
  void undo.run(editor);
  await isMade();
  expect(heights()).toEqual([3, 5]);
  void undo.run(editor);
  await isMade();
  expect(heights()).toEqual([0, 2]);
  void redo.run(editor);
  await isMade();
  expect(heights()).toEqual([3, 5]);
});

test("who stands on a landscape still does when that was moved or enlarged", async () => {
  raise(3);
  await isMade();
  const hand = holdLand(editor);
  hand.gesture.onStart();
  hand.change(() =>
    editor.change((scene) =>
      updateSceneObject(scene, land.id, {
        transform: { ...identityTransform(), position: vec3(0, 1), scale: vec3(2, 2, 2) },
      }),
    ),
  );
  hand.gesture.onEnd();
  await isMade();
  expect(heights()).toEqual([7, 9]);
  void undo.run(editor);
  await isMade();
  expect(heights()).toEqual([3, 5]);
});

test("who goes back two steps before the land has been made finds all where it was", async () => {
  const first = editor.history.doc;
  raise(3);
  await isMade();
  raise(5);
  void undo.run(editor);
  void undo.run(editor);
  await isMade();
  expect(editor.history.doc).toBe(first);
});
