import { expect, test } from "vitest";
import { OpenDialog, showInEditor } from "../../../tests/page/editor.tsx";
import { hand } from "../../../tests/page/hand.ts";
import { named } from "../../../tests/page/show.tsx";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import { designFromArtboards } from "../../design/document.ts";
import { context2D } from "../../render/canvas.ts";
import { brushOf } from "../../store/brush-library.ts";

const pause = (time = 60) => new Promise((resolve) => setTimeout(resolve, time));

const inkOn = (pad: HTMLCanvasElement) =>
  context2D(pad)
    .getImageData(0, 0, pad.width, pad.height)
    .data.reduce((sum, value, at) => (at % 4 === 3 ? sum + value : sum), 0);

test("a remix is tried on the pad, saved as a brush of its own, and stays the same one when edited", async () => {
  const doc = designFromArtboards([{ name: "Page", width: 100, height: 100, background: "#fff" }]);
  const { editor, told } = showInEditor(<OpenDialog />, doc);
  const set = async (name: string, value: string) => {
    const input = named<HTMLInputElement>(name);
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, value);
    input.dispatchEvent(new Event("input", { bubbles: true }));
    await pause();
  };

  editor.openDialog("brush-maker", brushPresetById("b-ink"));
  await pause();
  const pad = named<HTMLCanvasElement>("Test pad");
  await hand.press(pad);
  await hand.dragBy(60, 20);
  await hand.release();
  const scribble = inkOn(pad);
  expect(scribble).toBeGreaterThan(0);
  await set("Test size", "90");
  expect(inkOn(pad)).toBeGreaterThan(2 * scribble);
  named("Clear pad").click();
  expect(inkOn(pad)).toBe(0);
  await set("Scatter", "120");
  named("Save brush").click();
  await expect.poll(() => editor.state.get().dialog).toBeNull();
  const { brushID } = editor.state.get().options;
  expect(brushOf(brushID)).toMatchObject({ name: "Ink pen remix", scatter: 120 });

  editor.openDialog("brush-maker", brushOf(brushID));
  await pause();
  await set("Name", "  ");
  named("Save brush").click();
  await expect.poll(() => editor.state.get().dialog).toBeNull();
  expect(brushOf(brushID)).toMatchObject({ id: brushID, name: "My brush", scatter: 120 });
  expect(told.at(-1)).toBe("Saved “My brush” — it's on your Brush tool now.");
});
