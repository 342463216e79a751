import { expect, onTestFinished, test } from "vitest";
import {
  newScene,
  newSceneObject,
  pathRecord,
  type SceneDocument,
  type SelectionRef,
} from "../../model/records/index.ts";
import { flipSelected, selectAll } from "./actions.ts";
import { duplicate, keyHere, undo } from "./commands.ts";
import { createEditor } from "./create-editor.ts";
import { runPlayback } from "./playback.ts";

function open(scene: SceneDocument) {
  const editor = createEditor({ scene, isSaved: true });
  onTestFinished(editor.dispose);
  return editor;
}

test("Hide and Show make all that is selected like what was selected last", () => {
  const [chair, table] = ["Chair", "Table"].map((name) => newSceneObject(name, "", "furniture"));
  const editor = open({ ...newScene(), objects: [{ ...chair!, hidden: true }, table!] });
  const hidden = () => editor.history.doc.objects.map((object) => object.hidden);
  editor.select([chair!, table!].map(({ id }) => ({ kind: "object", id })));
  flipSelected(editor, "hidden");
  expect(hidden()).toEqual([true, true]);
  flipSelected(editor, "hidden");
  expect(hidden()).toEqual([false, false]);
});

test("Select all takes nothing that is hidden or locked", () => {
  const [chair, table, roof] = ["Chair", "Table", "Roof"].map((name) => newSceneObject(name, "", "prop"));
  const editor = open({
    ...newScene(),
    objects: [chair!, { ...table!, locked: true }, { ...roof!, hidden: true }],
  });
  selectAll(editor);
  expect(editor.state.get().selection).toEqual([{ kind: "object", id: chair!.id }]);
});

test("a path can be neither copied nor keyed, whoever is selected with it can", () => {
  const [hero, path] = [newSceneObject("Hero", "", "character"), pathRecord.make()];
  const editor = open({ ...newScene(), objects: [hero], paths: [path] });
  const refs = { hero: { kind: "object", id: hero.id }, path: { kind: "path", id: path.id } } as const;
  const can = (...selection: SelectionRef[]) => {
    editor.select(selection);
    return [duplicate, keyHere].map(({ enabled }) => enabled!(editor));
  };
  expect(can(refs.path)).toEqual([false, false]);
  expect(can(refs.hero, refs.path)).toEqual([true, false]);
  expect(can(refs.path, refs.hero)).toEqual([true, true]);
});

test("a scene that has played to its end begins again", () => {
  const made = newScene();
  const editor = open({ ...made, animation: { ...made.animation, duration: 2, loop: false } });
  onTestFinished(runPlayback(editor));
  editor.playhead.set(2);
  editor.state.patch({ playing: true });
  expect([editor.playhead.get(), editor.state.get().playing]).toEqual([0, true]);
});

test("Undo in the middle of a drag takes no step along", () => {
  const editor = open({ ...newScene(), title: "First" });
  const rename = (title: string) => editor.change((scene) => ({ ...scene, title }));
  rename("Second");
  editor.gesture.onStart();
  rename("Third");
  void undo.run(editor);
  rename("Fourth");
  editor.gesture.onEnd();
  void undo.run(editor);
  expect(editor.history.doc.title).toBe("Second");
});
