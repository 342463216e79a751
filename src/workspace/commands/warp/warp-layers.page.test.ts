import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { square, testWorkspace } from "../test-workspace.ts";
import { warpLayers } from "./warp-layers.ts";

test("shapes stay paths and pictures are redrawn once, with all that is laid over them", async () => {
  const canvas = paintedCanvas(400, 200, "#ff0000");
  const photo = createLayer("image", {
    ...{ id: "photo", assetID: "red", x: 0, y: 50, w: 50, h: 50 },
    ...{ opacity: 0.5, fillOpacity: 0.5, clip: true, rotation: 180 },
  });
  const layers = [square("box", { x: 0, y: 0, w: 100, h: 50 }), photo];
  const { workspace, editor, layer } = testWorkspace(layers, {
    assets: { red: { id: "red", src: pictures.addCanvas(canvas) } },
  });
  const before = editor.history.doc;
  const corners = [
    { x: 0, y: 0 },
    { x: 0.5, y: 0 },
    { x: 0.5, y: 1 },
    { x: 0, y: 1 },
  ] as const;
  const page = { x: 0, y: 0, w: 200, h: 100 };
  await warpLayers(workspace, "page", ["box", "photo"], page, { mode: "corners", corners });

  const [box, warped] = [layer("box")!, layer("photo")!];
  const [board] = editor.history.doc.artboards;
  expect(box).toMatchObject({ kind: "vector", w: expect.closeTo(50), fill: expect.any(String) });
  expect(box.path?.contours[0].nodes).toHaveLength(4);
  expect(warped).toMatchObject({ kind: "image", opacity: 0.5, clip: true, rotation: 0 });
  expect(layerRectPx(board, warped)).toMatchObject({ x: 0, y: 50, w: 50, h: 50 });
  const source = editor.history.doc.assets[warped.assetID!].src;
  const drawn = (await pictures.decode(source)) as HTMLCanvasElement;
  const middle = context2D(drawn).getImageData(drawn.width / 2, drawn.height / 2, 1, 1).data;
  expect([...middle]).toEqual([255, 0, 0, 255]);
  editor.history.undo();
  expect(editor.history.doc).toBe(before);
});

test.each([false, true])("a photo goes along with its frame, in four corners: %s", async (keepsCorners) => {
  const canvas = createCanvas(300, 100);
  const context = context2D(canvas);
  for (const [place, colour] of ["#ff0000", "#00ff00", "#0000ff"].entries()) {
    context.fillStyle = colour;
    context.fillRect(100 * place, 0, 100, 100);
  }
  // Its green third lies in the frame.
  const photo = createLayer("image", {
    id: "photo",
    assetID: "flag",
    x: -20,
    y: 40,
    w: 60,
    h: 40,
    clip: true,
    z: 20,
  });
  const { workspace, editor } = testWorkspace([square("frame", { x: 0, y: 40, w: 20, h: 40 }), photo], {
    assets: { flag: { id: "flag", src: pictures.addCanvas(canvas) } },
  });
  // The far side is so short that the horizon crosses the photo.
  const corners = [
    { x: 0, y: 0 },
    { x: 3, y: 0.4 },
    { x: 3, y: 0.6 },
    { x: 0, y: 1 },
  ] as const;
  const box = { x: 0, y: 40, w: 40, h: 40 };
  await warpLayers(workspace, "page", ["frame"], box, { mode: "corners", corners }, { keepsCorners });
  const { doc } = editor.history;
  const drawn = context2D(await renderArtboard(doc, doc.artboards[0]!, editor.images));
  for (const x of [12, 60, 110]) expect([...drawn.getImageData(x, 60, 1, 1).data]).toEqual([0, 255, 0, 255]);
  expect([...drawn.getImageData(60, 44, 1, 1).data]).toEqual([255, 255, 255, 255]);
});
