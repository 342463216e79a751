import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { testWorkspace } from "../test-workspace.ts";
import { readyPixels } from "./ready-pixels.ts";

const [width, height] = [2600, 1600];

/** A large photo on the page, as a file, whose pixels are all of that colour */
async function withPhoto(colour: string, paint: boolean) {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  const file = await canvas.convertToBlob({ type: "image/png" });
  const src = await pictures.add(file);
  const layer = createLayer("image", { id: "photo", assetID: "photo", x: 0, y: 0, w: 100, h: 100, paint });
  return { ...testWorkspace([layer], { assets: { photo: { id: "photo", src } } }), src, file };
}

test.each([
  ["remove", "#20a040", false],
  ["brush", "#a02040", true],
] as const)(
  "taking up the tool %s readies the selected photo and changes nothing",
  async (tool, colour, paint) => {
    const { workspace, editor, select, src, file } = await withPhoto(colour, paint);
    const before = editor.history.doc;
    const end = readyPixels(workspace);
    select("photo");
    editor.setTool(tool);
    await expect.poll(() => pictures.paintedPicture(src)?.isShown).toBe(true);
    end();

    const seen = context2D(createCanvas(1, 1));
    seen.drawImage((await pictures.decode(src)) as HTMLCanvasElement, 1 - width, 1 - height);
    const wanted = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
    expect([...seen.getImageData(0, 0, 1, 1).data]).toEqual([...wanted, 255]);
    expect((await pictures.blob(src)).size).toBe(file.size);
    expect(editor.history.doc).toBe(before);
  },
);
