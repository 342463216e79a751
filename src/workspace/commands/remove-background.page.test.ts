import { expect, test } from "vitest";
import { paintedCanvas } from "../../../tests/page/painted-canvas.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { hasBackgroundRemoval, withoutBackgroundRemovalMask } from "../../photo/cut-out/background-mask.ts";
import { backgroundRefineDefaults } from "../../photo/cut-out/matte.ts";
import { pictures } from "../../store/pictures.ts";
import { removeBackground } from "./remove-background.ts";
import { testWorkspace } from "./test-workspace.ts";

test("a cut-out joins what was painted on the mask meanwhile, and of two settings the newer one lasts", async () => {
  const photo = paintedCanvas(120, 80, "#c8d8e0", ["#a02818", 40, 20, 40, 40]);
  const src = pictures.addCanvas(photo);
  const fields = { id: "photo", src, x: 0, y: 0, w: 100, h: 100 };
  const { workspace, editor, select, layer } = testWorkspace([createLayer("image", fields)]);
  await editor.images.load(src);
  select("photo");

  const first = removeBackground(workspace);
  const second = removeBackground(workspace, { ...backgroundRefineDefaults, shift: 40 });
  const { doc, sel } = editor.state.get();
  const dab = {
    type: "stroke",
    mode: "restore",
    points: [{ x: 5, y: 5 }],
    size: 4,
    opacity: 1,
    hardness: 60,
  } as const;
  const mask = { enabled: true, strokes: [], ops: [dab] };
  editor.commit(updateLayers(doc, sel.boardID, ["photo"], { mask }));
  expect(await Promise.all([first, second])).toEqual([false, true]);
  expect(layer("photo")!.mask!.ops).toHaveLength(2);
  expect(hasBackgroundRemoval(layer("photo")!)).toBe(true);
  expect(editor.history.doc.artboards[0]!.transparent).toBe(true);

  const again = removeBackground(workspace);
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], withoutBackgroundRemovalMask));
  await again;
  expect(hasBackgroundRemoval(layer("photo")!)).toBe(false);
  editor.history.undo();
  editor.history.undo();
  expect(layer("photo")!.mask!.ops).toHaveLength(1);
});
