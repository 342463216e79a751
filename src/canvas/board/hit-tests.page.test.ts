import { expect, test } from "vitest";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { PaintStroke } from "../../render/paint/paint-stroke.ts";
import { pictures } from "../../store/pictures.ts";
import { hitTestBoard } from "./hit-tests.ts";

test("a photo is hit in its frame, and not where the frame hides it", () => {
  const doc = sampleDesign([
    createLayer("shape", { id: "frame", x: 40, y: 40, w: 20, h: 20, z: 10 }),
    createLayer("image", { id: "photo", x: 0, y: 0, w: 100, h: 100, clip: true, z: 20 }),
  ]);
  const hit = (x: number, y: number) =>
    hitTestBoard(doc.artboards[0]!, { x, y }, { doc, images: new ImageCache(), zoom: 1 }, null)?.leaf.id;
  expect([hit(200, 200), hit(50, 50)]).toEqual(["photo", undefined]);
});

test("a large photo is hit as soon as it was painted on, but not where it was erased", async () => {
  const [width, height] = [2600, 1800];
  const drawn = new OffscreenCanvas(width, height);
  drawn.getContext("2d")!.fillRect(0, 0, width, height);
  const src = await pictures.add(await drawn.convertToBlob({ type: "image/jpeg" }));
  const fields = { id: "photo", x: 0, y: 0, w: 100, h: 100, fit: "fill", paint: true, src } as const;
  const images = new ImageCache();
  await images.load(src);
  let doc = sampleDesign([createLayer("image", fields)], { width, height });
  const hit = (x: number, y: number) =>
    hitTestBoard(doc.artboards[0]!, { x, y }, { doc, images, zoom: 1 }, null)?.leaf.id;
  for (const [erase, seen] of [
    [false, ["photo", "photo"]],
    [true, [undefined, "photo"]],
  ] as const) {
    const [page] = doc.artboards;
    const settings = {
      preset: brushPresetById("b-ink")!,
      colour: "#ff0000",
      size: 300,
      opacity: 1,
      selection: null,
    };
    const stroke = PaintStroke.begin(page!, page!.layers[0]!, doc, images, { ...settings, erase })!;
    for (const x of [900, 1000, 1100]) stroke.add({ x, y: 900, pressure: 1 });
    doc = stroke.end(doc);
    expect([hit(1000, 900), hit(2000, 900)]).toEqual(seen);
  }
});
