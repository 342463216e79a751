import { expect, onTestFinished, test, vi } from "vitest";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { evaluateScenePlaces } from "../../model/animation/evaluate.ts";
import { newScene } from "../../model/records/index.ts";
import type { SceneViewport } from "../../stage/viewport.ts";
import { createEditor } from "./create-editor.ts";
import { captureFrame } from "./storyboard.ts";

test("a frame that is ready in the middle of a drag is kept, as a step of its own", async () => {
  const writeAsset = vi.fn(async () => undefined);
  globalThis.vembleDesktop = {
    ...createBrowserFallback(),
    brontivo: { writeAsset },
  } as unknown as VembleDesktop;
  const editor = createEditor({ scene: newScene("First"), isSaved: true });
  onTestFinished(editor.dispose);
  editor.viewport.set({
    places: evaluateScenePlaces,
    tier: "low",
  } as Partial<SceneViewport> as SceneViewport);
  const picture = new OffscreenCanvas(16, 9);
  picture.getContext("2d");
  const take = () => picture.convertToBlob();
  const captured = captureFrame({ ...editor, photographer: () => ({ take, dispose() {} }) });
  // Who closes the window now waits for it.
  expect(editor.isCurrent()).toBe(false);
  const rename = (title: string) => editor.change((scene) => ({ ...scene, title }));
  editor.gesture.onStart();
  rename("Second");
  await expect.poll(() => writeAsset.mock.calls.length).toBe(2);
  rename("Third");
  editor.gesture.onEnd();
  await captured;
  const { history } = editor;
  expect([history.doc.title, history.doc.storyboard.length]).toEqual(["Third", 1]);
  history.undo();
  expect([history.doc.title, history.doc.storyboard.length]).toEqual(["Third", 0]);
});
