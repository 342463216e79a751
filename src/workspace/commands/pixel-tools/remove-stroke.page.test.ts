import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { LayerPatch } from "../../../design/records/index.ts";
import { layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { context2D } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { testWorkspace } from "../test-workspace.ts";
import { dropRemoval, removeStroke } from "./remove-stroke.ts";

/** A green picture with a red spot at its middle and another one at the right, over the whole page of 200 × 100 */
function withSpots(fields: LayerPatch = {}) {
  const canvas = paintedCanvas(
    400,
    200,
    "#20a040",
    ["#ff0000", 190, 90, 20, 20],
    ["#ff0000", 310, 90, 20, 20],
  );
  const photo = { id: "photo", assetID: "spots", x: 0, y: 0, w: 100, h: 100, ...fields };
  const assets = { spots: { id: "spots", src: pictures.addCanvas(canvas) } };
  const desk = testWorkspace([createLayer("image", photo)], { assets });
  const pixel = async (x: number, y: number) => {
    const picture = await pictures.decode(layerPictureSource(desk.layer("photo")!, desk.editor.history.doc)!);
    return [...context2D(picture as HTMLCanvasElement).getImageData(x, y, 1, 1).data];
  };
  const removeAt = (x: number) =>
    removeStroke(desk.workspace, { boardID: "page", layerID: "photo", points: [{ x, y: 50 }], size: 10 });
  return { ...desk, pixel, removeAt };
}

const corner = [
  { x: 0, y: 0 },
  { x: 10, y: 0 },
  { x: 0, y: 10 },
];
const green = [32, 160, 64, 255];
const red = [255, 0, 0, 255];

test("quick strokes wait for each other, and Undo takes back one at a time", async () => {
  const { editor, pixel, removeAt, layer } = withSpots();
  await Promise.all([removeAt(50), removeAt(80)]);
  expect([await pixel(200, 100), await pixel(320, 100)]).toEqual([green, green]);
  editor.history.undo();
  expect([await pixel(200, 100), await pixel(320, 100)]).toEqual([green, red]);
  editor.history.undo();
  expect([await pixel(200, 100), await pixel(320, 100)]).toEqual([red, red]);
  expect(layer("photo")?.assetID).toBe("spots");
});

test("outside the pixel selection nothing is removed", async () => {
  const { editor, pixel, removeAt } = withSpots({ rotation: 180 });
  editor.setPixelSel({ boardID: "page", shapes: [{ kind: "rect", op: "add", x: 0, y: 0, w: 100, h: 100 }] });
  await removeAt(50);
  expect([await pixel(195, 100), await pixel(205, 100)]).toEqual([red, green]);
});

test("Undo while a spot is being filled leaves it as it is", async () => {
  const { editor, removeAt } = withSpots();
  const before = editor.history.doc;
  const stroke = removeAt(50);
  expect(dropRemoval(editor)).toBe(true);
  await stroke;
  await removeAt(80);
  editor.history.undo();
  expect(editor.history.doc).toBe(before);
});

test("a turned picture in perspective loses the painted spot, its corners and what hides it", async () => {
  const quad = [
    { x: 0, y: 0 },
    { x: 50, y: 0 },
    { x: 50, y: 100 },
    { x: 0, y: 100 },
  ];
  const { pixel, removeAt, layer } = withSpots({ quad, fit: "fill", rotation: 90, fillOpacity: 0.5 });
  await removeAt(25);
  expect(layer("photo")).not.toHaveProperty("quad");
  expect(layer("photo")?.rotation).toBe(90);
  expect(await pixel(200, 200)).toEqual(green);
});

test("a cropped photo that loses its mask is adjusted in the same places as before", async () => {
  const { removeAt, layer } = withSpots({
    crop: { x: 50, y: 50, zoom: 2 },
    libraryID: "holiday",
    mask: { enabled: true, strokes: [], ops: [{ type: "lasso", points: corner, feather: 0, mode: "erase" }] },
    adjustments: {
      locals: [
        { id: "sun", kind: "radial", adj: {}, centre: { x: 0.3, y: 0.5 }, radius: { x: 0.1, y: 0.2 } },
        { id: "shade", kind: "brush", adj: {}, strokes: [{ points: [{ x: 0.5, y: 0.75 }], size: 0.1 }] },
      ],
    },
  });
  await removeAt(100);
  expect(layer("photo")).not.toHaveProperty("mask");
  // Else these places would be written into the whole photo of the library.
  expect(layer("photo")).not.toHaveProperty("libraryID");
  expect(layer("photo")?.adjustments?.locals).toMatchObject([
    { centre: { x: expect.closeTo(0.1), y: 0.5 }, radius: { x: 0.2, y: 0.4 } },
    { strokes: [{ points: [{ x: 0.5, y: 1 }], size: 0.2 }] },
  ]);
});
