import { expect, test } from "vitest";
import { addLibraryPhoto } from "../../../photo/library/library-store.ts";
import { samplePhoto } from "../../../photo/library/sample-photo.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D } from "../../../render/canvas.ts";
import { testWorkspace } from "../test-workspace.ts";
import { placeLibraryPhoto } from "./place-library-photo.ts";

test("a cut-out that was cropped in the Darkroom lies on the page without a white box", async () => {
  const cutOut = new OffscreenCanvas(40, 20);
  const context = cutOut.getContext("2d")!;
  context.fillStyle = "#ff0000";
  context.fillRect(20, 0, 10, 20);
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 1, angle: 0 };
  const photo = samplePhoto({ id: "cut-out", name: "Vase.png", width: 40, height: 20, edits: { crop } });
  await addLibraryPhoto(photo, await cutOut.convertToBlob({ type: "image/png" }));
  const { workspace, editor } = testWorkspace();
  await placeLibraryPhoto(workspace, photo);
  const { doc } = editor.history;
  const [page] = doc.artboards;
  const [{ x, y, w, h }] = page.layers;
  const drawn = await renderArtboard(doc, { ...page, transparent: true }, editor.images);
  const pixel = (across: number) => {
    const at = [((x + w * across) / 100) * drawn.width, ((y + h / 2) / 100) * drawn.height] as const;
    return [...context2D(drawn).getImageData(...at, 1, 1).data];
  };
  expect([pixel(0.25), pixel(0.75)]).toEqual([
    [0, 0, 0, 0],
    [255, 0, 0, 255],
  ]);
});

test("the corners of a cropped photo are as dark on the page as in the Darkroom", async () => {
  const white = new OffscreenCanvas(400, 200);
  const context = white.getContext("2d")!;
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, 400, 200);
  const crop = { cx: 0.25, cy: 0.5, w: 0.5, h: 1, angle: 0 };
  const edits = { adjustments: { look: "noir", vignette: 60, grain: -18 }, crop };
  const photo = samplePhoto({ id: "corners", name: "Snow.png", width: 400, height: 200, edits });
  await addLibraryPhoto(photo, await white.convertToBlob({ type: "image/png" }));
  const { workspace, editor } = testWorkspace();
  await placeLibraryPhoto(workspace, photo);
  const { doc } = editor.history;
  const [page] = doc.artboards;
  const [{ x, y, w, h }] = page.layers;
  const drawn = await renderArtboard(doc, page, editor.images);
  const light = (across: number) => {
    const at = [((x + w * across) / 100) * drawn.width, ((y + h / 2) / 100) * drawn.height] as const;
    return context2D(drawn).getImageData(...at, 1, 1).data[0];
  };
  expect(light(0.03)).toBeLessThan(150);
  // The middle of the whole photo
  expect(light(0.97)).toBe(255);
});
