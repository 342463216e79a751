import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../../../tests/page/show.tsx";
import { newScene, newSceneObject, vec3 } from "../../../model/records/index.ts";
import { EditorScope } from "../context.ts";
import { createEditor } from "../create-editor.ts";
import { PlacementSection } from "./placement-section.tsx";

test("a thing that is turned by more than half a turn goes on from where it is", async () => {
  const crate = newSceneObject("Crate", "", "prop");
  const turned = { ...crate, transform: { ...crate.transform, rotation: vec3(0, 200, 0) } };
  const editor = createEditor({ scene: { ...newScene(), objects: [turned] }, isSaved: true });
  onTestFinished(editor.dispose);
  show(
    <EditorScope value={editor}>
      <PlacementSection item={{ kind: "object", id: crate.id }} />
    </EditorScope>,
  );
  named("Turn Turn").focus();
  await userEvent.keyboard("{ArrowUp}");
  expect(editor.history.doc.objects[0]!.transform.rotation.y).toBe(-159);
});
