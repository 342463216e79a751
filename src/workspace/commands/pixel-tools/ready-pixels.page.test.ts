import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { testWorkspace } from "../test-workspace.ts";
import { readyPixels } from "./ready-pixels.ts";

const [width, height] = [2600, 1600];

/** A large photo on the page, as a file, all green */
async function withPhoto() {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#20a040";
  context.fillRect(0, 0, width, height);
  const file = await canvas.convertToBlob({ type: "image/png" });
  const src = await pictures.add(file);
  const layer = createLayer("image", { id: "photo", assetID: "photo", x: 0, y: 0, w: 100, h: 100 });
  return { ...testWorkspace([layer], { assets: { photo: { id: "photo", src } } }), src, file };
}

test("taking up the Remove brush readies the selected photo and changes nothing", async () => {
  const { workspace, editor, select, src, file } = await withPhoto();
  const before = editor.history.doc;
  const end = readyPixels(workspace);
  select("photo");
  editor.setTool("remove");
  await expect.poll(() => pictures.paintedPicture(src)?.isShown).toBe(true);
  end();

  const seen = context2D(createCanvas(1, 1));
  seen.drawImage((await pictures.decode(src)) as HTMLCanvasElement, 1 - width, 1 - height);
  expect([...seen.getImageData(0, 0, 1, 1).data]).toEqual([32, 160, 64, 255]);
  expect((await pictures.blob(src)).size).toBe(file.size);
  expect(editor.history.doc).toBe(before);
});
