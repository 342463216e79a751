import { expect, test, vi } from "vitest";
import { OpenDialog, showInEditor } from "../../../tests/page/editor.tsx";
import { hand } from "../../../tests/page/hand.ts";
import { named } from "../../../tests/page/show.tsx";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import { designFromArtboards } from "../../design/document.ts";
import { context2D } from "../../render/canvas.ts";
import { brushOf } from "../../store/brush-library.ts";

const inkOn = (pad: HTMLCanvasElement) =>
  context2D(pad)
    .getImageData(0, 0, pad.width, pad.height)
    .data.reduce((sum, value, at) => (at % 4 === 3 ? sum + value : sum), 0);

test("a remix is tried on the pad, saved as a brush of its own, and stays the same one when edited", async () => {
  const doc = designFromArtboards([{ name: "Page", width: 100, height: 100, background: "#fff" }]);
  const { editor, told } = showInEditor(<OpenDialog />, doc);
  const set = (name: string, value: string) => {
    const input = named<HTMLInputElement>(name);
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, value);
    input.dispatchEvent(new Event("input", { bubbles: true }));
  };

  editor.openDialog("brush-maker", brushPresetById("b-ink"));
  const pad = await vi.waitFor(() => named<HTMLCanvasElement>("Test pad"));
  await hand.press(pad);
  await hand.dragBy(60, 20);
  await hand.release();
  await expect.poll(() => inkOn(pad)).toBeGreaterThan(0);
  const scribble = inkOn(pad);
  set("Test size", "90");
  await expect.poll(() => inkOn(pad)).toBeGreaterThan(2 * scribble);
  named("Clear pad").click();
  expect(inkOn(pad)).toBe(0);
  set("Scatter", "120");
  named("Save brush").click();
  await expect.poll(() => editor.state.get().dialog).toBeNull();
  const { brushID } = editor.state.get().options;
  expect(brushOf(brushID)).toMatchObject({ name: "Ink pen remix", scatter: 120 });

  editor.openDialog("brush-maker", brushOf(brushID));
  await vi.waitFor(() => named("Name"));
  set("Name", "  ");
  named("Save brush").click();
  await expect.poll(() => editor.state.get().dialog).toBeNull();
  expect(brushOf(brushID)).toMatchObject({ id: brushID, name: "My brush", scatter: 120 });
  expect(told.at(-1)).toBe("Saved “My brush” — it's on your Brush tool now.");
});
