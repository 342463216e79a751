import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { context2D } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { selectionOf } from "../selection.ts";
import { testWorkspace } from "../test-workspace.ts";
import { hideColour } from "./hide-colour.ts";
import { framedPicture } from "./picture-pixels.ts";

test("colours go with edges as fine as the picture's, and quick clicks count in their order", async () => {
  const canvas = paintedCanvas(
    800,
    400,
    "#20a040",
    // A hair of one pixel, a quarter of the page's
    ["#ff0000", 400, 0, 1, 400],
  );
  const photo = createLayer("image", { id: "photo", assetID: "hair", x: 0, y: 0, w: 100, h: 100 });
  const assets = { hair: { id: "hair", src: pictures.addCanvas(canvas) } };
  const { workspace, editor } = testWorkspace([photo], { assets });
  const wand = (x: number, mode: "erase" | "restore" = "erase") =>
    hideColour(workspace, {
      boardID: "page",
      layerID: "photo",
      mode,
      cut: { kind: "wand", at: { x, y: 50 }, tolerance: 10, contiguous: true },
    });
  const shown = async (...columns: number[]) => {
    const { doc, board } = selectionOf(editor);
    const picture = await framedPicture(doc, board, board.layers[0]!, editor.images);
    const { data, width } = context2D(picture).getImageData(0, 200, 800, 1);
    expect(width).toBe(800);
    return columns.map((x) => Math.round(data[4 * x + 3]! / 255));
  };
  await wand(20);
  expect(await shown(200, 398, 400, 402, 600)).toEqual([0, 0, 1, 1, 1]);
  await Promise.all([wand(80), wand(20, "restore")]);
  expect(await shown(200, 398, 400, 402, 600)).toEqual([1, 1, 1, 0, 0]);
  const cut = { kind: "colour", colour: "#ff0000", tolerance: 20, softness: 0, contiguous: false } as const;
  await hideColour(workspace, { boardID: "page", layerID: "photo", mode: "erase", cut });
  expect(await shown(398, 400)).toEqual([1, 0]);
  editor.history.undo();
  expect(await shown(398, 400)).toEqual([1, 1]);

  // The page is a quarter as wide as the picture, and mirrored it lies the other way round.
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { flipX: true, mask: undefined }));
  editor.setPixelSel({ boardID: "page", shapes: [{ kind: "rect", op: "add", x: 0, y: 0, w: 50, h: 100 }] });
  await wand(80);
  expect(await shown(200, 402, 590, 610)).toEqual([1, 1, 1, 0]);
});
