import { expect, test } from "vitest";
import { addLibraryPhoto } from "../../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../../photo/library/photo-record.ts";
import { samplePhoto } from "../../../photo/library/sample-photo.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D } from "../../../render/canvas.ts";
import { testWorkspace } from "../test-workspace.ts";
import { placeLibraryPhoto } from "./place-library-photo.ts";

/** Draws the page with that photo on it; answers with the pixel at a share of the photo's width, halfway down. */
async function placed(photo: PhotoRecord, paint: (context: OffscreenCanvasRenderingContext2D) => void) {
  const canvas = new OffscreenCanvas(photo.width, photo.height);
  paint(canvas.getContext("2d")!);
  await addLibraryPhoto(photo, await canvas.convertToBlob({ type: "image/png" }));
  const { workspace, editor } = testWorkspace();
  await placeLibraryPhoto(workspace, photo);
  const { doc } = editor.history;
  const [page] = doc.artboards;
  const [{ x, y, w, h }] = page.layers;
  const drawn = await renderArtboard(doc, { ...page, transparent: true }, editor.images);
  return (across: number): number[] => {
    const at = [((x + w * across) / 100) * drawn.width, ((y + h / 2) / 100) * drawn.height] as const;
    return [...context2D(drawn).getImageData(...at, 1, 1).data];
  };
}

test("a cut-out that was cropped in the Darkroom lies on the page without a white box", async () => {
  const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 1, angle: 0 };
  const photo = samplePhoto({ id: "cut-out", name: "Vase.png", width: 40, height: 20, edits: { crop } });
  const pixel = await placed(photo, (context) => {
    context.fillStyle = "#ff0000";
    context.fillRect(20, 0, 10, 20);
  });
  expect([pixel(0.25), pixel(0.75)]).toEqual([
    [0, 0, 0, 0],
    [255, 0, 0, 255],
  ]);
});

test("a photo that was blurred a little is no softer on a page than in the Darkroom", async () => {
  const edits = { adjustments: { blur: 8 } };
  const photo = samplePhoto({ id: "soft", name: "Soft.png", width: 4000, height: 2000, edits });
  const pixel = await placed(photo, (context) => {
    context.fillRect(0, 0, 2000, 2000);
    context.fillStyle = "#ffffff";
    context.fillRect(2000, 0, 2000, 2000);
  });
  expect([pixel(0.48)[0], pixel(0.52)[0]]).toEqual([0, 255]);
});

test("the corners of a cropped photo are as dark on the page as in the Darkroom", async () => {
  const crop = { cx: 0.25, cy: 0.5, w: 0.5, h: 1, angle: 0 };
  const edits = { adjustments: { look: "noir", vignette: 60, grain: -18 }, crop };
  const photo = samplePhoto({ id: "corners", name: "Snow.png", width: 400, height: 200, edits });
  const pixel = await placed(photo, (context) => {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, 400, 200);
  });
  expect(pixel(0.03)[0]).toBeLessThan(150);
  // The middle of the whole photo
  expect(pixel(0.97)[0]).toBe(255);
});
