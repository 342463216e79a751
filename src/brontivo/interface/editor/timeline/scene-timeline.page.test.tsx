import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../../../tests/page/hand.ts";
import { show } from "../../../../../tests/page/show.tsx";
import "../../../../kit/icons/app-icons.ts";
import { insertSceneKeyframe, sampleSceneKeyframe, sceneKeysOf } from "../../../model/animation/tracks.ts";
import { setSceneItemValues } from "../../../model/operations/placement.ts";
import { newScene, newSceneObject, type SceneDocument } from "../../../model/records/index.ts";
import { EditorScope } from "../context.ts";
import { createEditor } from "../create-editor.ts";
import { SceneTimeline } from "./scene-timeline.tsx";

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** Forty things with a hundred keys each */
function busyScene(): SceneDocument {
  const crate = newSceneObject("Crate", "bv.starter.crate", "furniture");
  const made = { ...newScene(), objects: [crate] };
  const key = sampleSceneKeyframe(made, 0, { kind: "object", id: crate.id })!;
  const [track] = insertSceneKeyframe(made, key, "object", crate.id).animation.tracks;
  const keys = Array.from({ length: 100 }, (_, i) => ({ ...key, id: `key ${i}`, time: i / 10 }));
  const tracks = Array.from({ length: 40 }, (_, i) => ({ ...track!, id: `track ${i}`, keys }));
  return { ...made, animation: { ...made.animation, duration: 10, tracks } };
}

function showTimeline(editor: ReturnType<typeof createEditor>): HTMLElement {
  onTestFinished(editor.dispose);
  const place = show(
    <EditorScope value={editor}>
      <SceneTimeline />
    </EditorScope>,
  );
  place.style.width = "900px";
  return place;
}

test("while a scene with 4,000 keys plays, only the line and the clock change", async () => {
  const editor = createEditor({ scene: busyScene(), path: undefined, isSaved: true });
  show(
    <EditorScope value={editor}>
      <SceneTimeline />
    </EditorScope>,
  );
  expect(document.querySelectorAll(".key[data-key]")).toHaveLength(4000);
  editor.state.patch({ playing: true });
  await nextFrame();
  const touched = new Set<string>();
  const watch = new MutationObserver((changes) => {
    for (const { target } of changes) {
      const element = target instanceof Element ? target : target.parentElement!;
      touched.add(element.closest(".now, output, .lane, .ruler, .bar")!.className || "clock");
    }
  });
  watch.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
  for (let frame = 1; frame <= 30; frame++) {
    editor.playhead.set(frame / 10);
    await nextFrame();
  }
  watch.disconnect();
  editor.dispose();
  expect([...touched].toSorted()).toEqual(["clock", "now"]);
});

test("the playhead goes to where the pointer is, and never beyond the end", async () => {
  const editor = createEditor({ scene: busyScene(), path: undefined, isSaved: true });
  const place = showTimeline(editor);
  const marks = place.querySelectorAll(".ruler i");
  for (const second of [0, 9]) {
    await userEvent.click(marks[second]!, { position: { x: 0, y: 4 }, timeout: 2000 });
    expect(editor.playhead.get()).toBeCloseTo(second, 1);
  }
  editor.change((scene) => ({ ...scene, animation: { ...scene.animation, duration: 4 } }));
  expect(editor.playhead.get()).toBe(4);
});

test("a click on a key leads to it, and only a drag moves it", async () => {
  const crate = newSceneObject("Crate", "bv.starter.crate", "furniture");
  const made = { ...newScene(), objects: [crate] };
  const ref = { kind: "object", id: crate.id } as const;
  const scene = insertSceneKeyframe(made, sampleSceneKeyframe(made, 3.1, ref)!, "object", crate.id);
  const editor = createEditor({ scene, path: undefined, isSaved: true });
  const place = showTimeline(editor);
  const time = () => sceneKeysOf(editor.history.doc, ref)[0]!.time;
  const { left, top, width, height } = place.querySelector(".key[data-key]")!.getBoundingClientRect();
  await hand.press({ x: left + width / 2 + 3, y: top + height / 2 });
  await hand.dragBy(1, 0);
  await hand.release();
  expect([time(), editor.playhead.get(), editor.history.canUndo]).toEqual([3.1, 3.1, false]);
  await hand.press();
  await hand.dragBy(100, 0);
  await hand.release();
  expect(time()).toBeGreaterThan(4);
  expect(editor.playhead.get()).toBe(time());
});

test("K after a change keeps the key that the change made or moved, and takes it away when pressed again", () => {
  const crate = newSceneObject("Crate", "bv.starter.crate", "furniture");
  const scene = { ...newScene(), objects: [crate] };
  const editor = createEditor({ scene, path: undefined, isSaved: true });
  const ref = { kind: "object", id: crate.id } as const;
  const times = () => sceneKeysOf(editor.history.doc, ref).map(({ time }) => time);
  editor.keyHere(ref);
  editor.playhead.set(2);
  for (const x of [1, 2]) {
    const transform = { ...crate.transform, position: { x, y: 0, z: 0 } };
    editor.change((doc) => setSceneItemValues(doc, ref, { transform }, 2));
    editor.keyHere(ref);
    expect(times()).toEqual([0, 2]);
  }
  editor.keyHere(ref);
  expect(times()).toEqual([0]);
  editor.dispose();
});
