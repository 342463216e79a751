import { expect, test, vi } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { pictures } from "../../store/pictures.ts";
import { readVembleProject, writeVembleProject } from "./index.ts";

const pixels = async (reference: string) => {
  const picture = await pictures.decode(reference);
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, canvas.width, canvas.height).data;
};

test("a painted layer is the same after saving and opening, and its design can be saved again", async () => {
  const canvas = new OffscreenCanvas(60, 40);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.fillStyle = "rgb(200 30 90 / .6)";
  context.fillRect(5, 5, 30, 30);
  const before = context.getImageData(0, 0, 60, 40).data;
  const layers = [createLayer("image", { src: pictures.addCanvas(canvas) })];
  const design = designFromArtboards([
    { name: "Page", width: 60, height: 40, background: "#ffffff", layers },
  ]);

  // A deleted layer leaves its picture to undo, not to the file.
  const assets = { gone: { src: pictures.addCanvas(new OffscreenCanvas(9, 9)) } };
  const file = await writeVembleProject({ ...design, assets }, "Paint");
  const opened = await readVembleProject("Paint.vemble", file);
  const source = opened.doc.artboards[0].layers[0].src!;
  expect(await pixels(source)).toEqual(before);
  expect(opened.doc.assets).toEqual({});

  const again = await readVembleProject("x", await writeVembleProject(opened.doc, opened.title));
  expect(again.doc).toEqual(opened.doc);
});

test("a picture that was damaged before it was saved is told of when its design opens", async () => {
  const canvas = new OffscreenCanvas(60, 40);
  canvas.getContext("2d")!.fillRect(5, 5, 30, 30);
  const whole = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const data = new TextDecoder("latin1").decode(whole).indexOf("IDAT") + 4;
  const warningsOf = async (bytes: Uint8Array<ArrayBuffer>) => {
    const src = await pictures.add(new Blob([bytes], { type: "image/png" }));
    const layers = [createLayer("image", { src })];
    const page = { name: "Page", width: 60, height: 40, background: "#ffffff", layers };
    return (await readVembleProject("x", await writeVembleProject(designFromArtboards([page]), "x")))
      .warnings;
  };
  expect(await warningsOf(whole)).toEqual([]);
  expect(await warningsOf(whole.slice().fill(0, data, data + 6))).toEqual([
    expect.stringContaining("is damaged. Its layer was kept"),
  ]);
});

test("a picture that can't be had right now keeps the older file from being replaced", async () => {
  const canvas = new OffscreenCanvas(9, 9);
  canvas.getContext("2d")!.fillRect(0, 0, 5, 5);
  const layers = [createLayer("image", { src: pictures.addCanvas(canvas) })];
  const design = designFromArtboards([
    { name: "Page", width: 60, height: 40, background: "#ffffff", layers },
  ]);
  vi.spyOn(pictures, "blob").mockRejectedValue(new Error("Out of memory"));
  await expect(writeVembleProject(design, "Paint")).rejects.toThrow("nothing was saved");
  const rest = await readVembleProject("x", await writeVembleProject(design, "Paint", {}, true));
  expect(rest.warnings.join()).toContain("Its layer was kept");
});
