/*
 * Drives the graph editor in a browser, with pointer and keys, on one clip inside the timeline.
 * Each test starts from a fresh editor with the graph open, then reads the outcome from the
 * project, the undo history, the selection or the playhead rather than from what is drawn. The
 * helpers read the editor that beforeEach has just made, so they are of no use before it.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import type { KivoKeyframe } from "../../model/records/keyframe.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { listenToKivoKeys } from "../commands/keys.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { KivoTimeline } from "../timeline/kivo-timeline.tsx";

let editor: LivingEditor;

const key = (f: number, v: number): KivoKeyframe => ({ f, v, ease: "linear" });
const keysOf = (path: string) => editor.history.doc.clips[0]!.keys[path];
const placesOf = (path: string) => keysOf(path)?.map(({ f, v }) => [f, v]);
const steps = () => editor.history.names().past;

const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

beforeEach(async () => {
  const keys = { x: [key(20, 0), key(60, 100), key(80, 100)], opacity: [key(0, 0), key(40, 1)] };
  // The clip runs from frame 30 up to 131, so its own frames are 0 to 100, and its frame 60 is 90
  // on the timeline.
  const project = sampleFilm([["title", "V1", 30, 131, { keys }]]);
  editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select(["title"]);
  editor.state.patch({ graphOpen: true });
  const place = show(
    <EditorScope value={editor}>
      <KivoTimeline />
    </EditorScope>,
  );
  // The drags below are in pixels, so what they reach in frames and values depends on this size.
  place.style.cssText = "width: 1000px; padding: 0";
  place.querySelector("section")!.style.cssText = "display: flex; flex-direction: column; height: 420px";
  const stop = listenToKivoKeys(editor);
  onTestFinished(() => {
    stop();
    editor.dispose();
  });
  await settled();
});

test("a key follows the hand on the scale of its press, and stops beside its neighbours", async () => {
  await hand.press(named("Position X 100.00 @ 60"));
  await hand.dragBy(0, -180);
  const [, [, far]] = placesOf("x") as [number[], [number, number]];
  expect(far).toBeGreaterThan(150);
  expect(far).toBeLessThan(250);
  // Back where it was pressed, the key has its exact old value: moves count from the press, not
  // from one another.
  await hand.dragBy(0, 180);
  expect(placesOf("x")![1]).toEqual([60, 100]);
  // Far past the next key at 80, so it stops at 79.
  await hand.dragBy(500, 0);
  expect(placesOf("x")![1]).toEqual([79, 100]);
  await hand.release();
  // Three drags under one press make one step.
  expect(steps()).toEqual(["Move keyframe"]);
  expect([...editor.state.get().selectedKeys]).toEqual(["x|79"]);
});

test("a handle shapes the stretch, and keys ease and delete what is selected", async () => {
  await hand.click(named("Position X 100.00 @ 60"));
  await hand.press(named("Position X: handle after 20"));
  await hand.dragBy(60, 0);
  await hand.release();
  const [first] = keysOf("x")!;
  expect(first).toMatchObject({ ease: "bezier", bz: [expect.any(Number), 0.33, 0.67, 0.67] });
  expect(first!.bz![0]).toBeGreaterThan(0.4);

  await hand.click(named("Position X 100.00 @ 80"));
  await userEvent.keyboard("{F9}");
  // The key at 80 has no stretch after it; its easing went to the key at 60, whose stretch leads
  // up to it.
  expect(keysOf("x")!.map(({ bz }) => bz)).toEqual([first!.bz, [0.33, 0, 0.67, 1], undefined]);
  await userEvent.keyboard("{Control>}a{/Control}{Delete}");
  expect(editor.history.doc.clips[0]!.keys).toEqual({});
  expect(steps()).toEqual(["Shape curve", "Easy ease", "Delete keyframes"]);
  // With none left the key is the timeline's again.
  await userEvent.keyboard("{Delete}");
  expect(editor.history.doc.clips).toEqual([]);
});

test("a frame selects, a click seeks, and hidden curves count for nothing", async () => {
  const { left, top, width, height } = named("Curves").getBoundingClientRect();
  const frameAll = async () => {
    await hand.press({ x: left + 2, y: top + 2 });
    await hand.dragBy(width - 4, height - 4);
    await hand.release();
    return editor.state.get().selectedKeys.size;
  };
  // Three keys of x and two of opacity.
  expect(await frameAll()).toBe(5);
  await hand.click(named("Show Opacity"));
  expect(await frameAll()).toBe(3);
  await hand.doubleClick(named("Position X 100.00 @ 60"));
  expect(editor.player.playhead.get()).toBe(90);
  await hand.click(named("Speed"));
  expect(await frameAll()).toBe(3);
  // The margins take 52 pixels on the left and 18 on the right, so this is the middle of the plot:
  // frame 50 of the clip, 80 on the timeline.
  await hand.click({ x: left + 52 + (width - 70) / 2, y: top + 20 });
  expect(editor.player.playhead.get()).toBe(80);
  expect(editor.state.get().selectedKeys.size).toBe(0);
});
