import { expect, test } from "vitest";
import { createLayer } from "../../design/layer-factory.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { ImageCache } from "../../render/image-cache.ts";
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
