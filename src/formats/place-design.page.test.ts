import { expect, test } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { insertLayers } from "../design/operations/layers.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import { context2D } from "../render/canvas.ts";
import { ImageCache } from "../render/image-cache.ts";
import { centreImportedDesign } from "./place-design.ts";

test("a placed page ends at its edges and looks as it did, with what runs across it from the next one", async () => {
  const art = [
    createLayer("shape", { x: -30, y: 20, w: 160, h: 30, background: "#ff0000", z: 1 }),
    createLayer("shape", {
      x: 60,
      y: -20,
      w: 30,
      h: 100,
      background: "#00ffff",
      blendMode: "multiply",
      z: 2,
    }),
  ];
  const across = createLayer("shape", { x: -60, y: 70, w: 90, h: 20, background: "#000080" });
  const slide = { width: 100, height: 100, background: "#ffff00" };
  const slides = [
    { ...slide, name: "Cover", layers: art },
    { ...slide, name: "Next", layers: [across] },
  ];
  const doc = designFromArtboards(slides, { seamless: true });
  const target = designFromArtboards([{ name: "Post", width: 300, height: 300, background: "#ffffff" }]);
  const [page] = target.artboards;
  const { layers } = centreImportedDesign({ doc, title: "Cover" }, page);
  const placed = insertLayers(target, page.id, layers);
  const images = new ImageCache();
  const alone = await renderArtboard(doc, doc.artboards[0], images);
  const expected = await renderArtboard(target, page, images);
  context2D(expected).drawImage(alone, 100, 100);
  const shown = await renderArtboard(placed, placed.artboards[0], images);
  const pixels = (canvas: HTMLCanvasElement) => context2D(canvas).getImageData(0, 0, 300, 300).data;
  const [a, b] = [pixels(shown), pixels(expected)];
  expect(a.filter((value, place) => Math.abs(value - b[place]!) > 2)).toHaveLength(0);
});
