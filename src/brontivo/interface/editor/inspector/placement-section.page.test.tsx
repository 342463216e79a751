import { flushSync } from "react-dom";
import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../../../tests/page/show.tsx";
import {
  newScene,
  newSceneObject,
  pathRecord,
  type SceneDocument,
  vec3,
} from "../../../model/records/index.ts";
import { EditorScope } from "../context.ts";
import { createEditor } from "../create-editor.ts";
import { PlacementSection } from "./placement-section.tsx";

const crate = newSceneObject("Crate", "", "prop");

function open(scene: Partial<SceneDocument>) {
  const editor = createEditor({ scene: { ...newScene(), ...scene }, isSaved: true });
  onTestFinished(editor.dispose);
  show(
    <EditorScope value={editor}>
      <PlacementSection item={{ kind: "object", id: crate.id }} />
    </EditorScope>,
  );
  return editor;
}

test("a thing that is turned by more than half a turn goes on from where it is", async () => {
  const turned = { ...crate, transform: { ...crate.transform, rotation: vec3(0, 200, 0) } };
  const editor = open({ objects: [turned] });
  named("Turn Turn").focus();
  await userEvent.keyboard("{ArrowUp}");
  expect(editor.history.doc.objects[0]!.transform.rotation.y).toBe(-159);
});

test("what a path turns to where it goes can't be turned by hand, unless that is switched off", () => {
  const path = pathRecord.make({ subjectID: crate.id, points: [vec3(), vec3(4)] });
  const editor = open({ objects: [crate], paths: [path] });
  const isOff = () => named<HTMLInputElement>("Turn Turn").disabled;
  expect(isOff()).toBe(true);
  flushSync(() => editor.change((scene) => ({ ...scene, paths: [{ ...path, faceAlong: false }] })));
  expect(isOff()).toBe(false);
});
