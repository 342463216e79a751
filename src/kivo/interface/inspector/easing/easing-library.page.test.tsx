/*
 * Drives the curve panel in a real page, through a living editor that holds one clip of 90 frames.
 * The setup renders the inspector on its motion tab, and the tests reach its controls by their
 * accessible names. Results are read from three places: the clip's keys, the names in the undo
 * history and the saved curves.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { closedDoors } from "../../../../../tests/page/closed-doors.ts";
import { hand } from "../../../../../tests/page/hand.ts";
import { named, show } from "../../../../../tests/page/show.tsx";
import "../../../../kit/icons/app-icons.ts";
import { Overlays } from "../../../../kit/index.ts";
import { loadSavedCurves } from "../../../model/evaluation/easing-library.ts";
import { sampleFilm } from "../../../model/sample-film.ts";
import { EditorScope } from "../../editor/context.ts";
import { createEditor, type LivingEditor } from "../../editor/create-editor.ts";
import { ClipInspector } from "../clip-inspector.tsx";

let editor: LivingEditor;
const keys = () => editor.history.doc.clips[0]!.keys;
const press = (name: string) => userEvent.click(named(name));

beforeEach(async () => {
  localStorage.clear();
  const project = sampleFilm([["title", "V1", 0, 90]]);
  editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select(["title"]);
  editor.state.patch({ inspectorTab: "motion" });
  show(
    <EditorScope value={editor}>
      <ClipInspector />
      <Overlays />
    </EditorScope>,
  );
  onTestFinished(() => editor.dispose());
  // The curves come a moment after the presets.
  await expect.poll(() => named("Save this curve").isConnected).toBe(true);
});

test("a curve is shaped, given to the keyframes that a preset wrote, and picked up again", async () => {
  await press("Easy ease");
  expect(document.body.textContent).toContain("Add keyframes first");
  // With no keyframes the panel only shows a notice and leaves before it changes the project, so
  // there is no step to undo.
  expect(editor.history.canUndo).toBe(false);
  await press("Pop in");
  expect(Object.keys(keys())).toEqual(["scale", "opacity"]);

  // The label holds the handle's values, so this name fits only the starting curve. The element is
  // looked up once, before the drag changes its label.
  const handle = named("First handle 0.33, 0");
  handle.scrollIntoView({ block: "center" });
  await hand.press(handle);
  // Far above the pad: the curve overshoots, and comes back to no more than 1.8.
  await hand.dragBy(0, -400);
  await hand.release();
  await press("Apply to all 4 keyframes");
  // The drag went straight up, so x stays at 0.33, and the second handle is left as it was.
  expect(keys()["scale"]![0]).toMatchObject({ ease: "bezier", bz: [0.33, 1.8, 0.67, 1] });
  await press("Linear");
  await press("Pick up the curve from a keyframe");
  // Applying Linear changes the keyframes but not the pad; only the pick-up brings these numbers
  // into it.
  expect(document.body.textContent).toContain("0.00, 0.00, 1.00, 1.00");
  await press("Clear all keyframes");
  expect(keys()).toEqual({});
  // Picking up a curve is no step of its own.
  expect(editor.history.names().past).toEqual(["Pop in", "Apply easing", "Apply easing", "Clear animation"]);
});

test("own curves are kept by name, and only a yes deletes one", async () => {
  // Enter accepts the suggested name, so both calls save under "My curve" and one entry is
  // expected.
  const save = async () => {
    await press("Save this curve");
    await userEvent.keyboard("{Enter}");
    await expect.poll(() => loadSavedCurves().length).toBe(1);
  };
  await save();
  await save();
  const curve = () => named("My curve");
  await userEvent.click(curve(), { button: "right" });
  await press("Cancel");
  expect(loadSavedCurves().length).toBe(1);
  await userEvent.click(curve(), { button: "right" });
  await press("Delete");
  await expect.poll(loadSavedCurves).toEqual([]);
  expect(document.body.textContent).toContain("Shape a curve above and press save.");
});
