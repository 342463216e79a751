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
