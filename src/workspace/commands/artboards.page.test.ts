import { expect, test } from "vitest";
import { layoutArtboardsStrip } from "../../design/artboard-layout.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { duplicateArtboard } from "../../design/operations/artboards.ts";
import type { Design } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";

test("a copied slide looks like the first one, and changes none when it is joined to them", async () => {
  const sea = createLayer("shape", { x: -10, y: 30, w: 290, h: 40, background: "#0000ff" });
  const words = createLayer("shape", { x: 20, y: 40, w: 30, h: 10, background: "#ffff00" });
  const slides = [[sea], [words], [words]].map((layers) => ({
    ...{ name: "Slide", width: 100, height: 100, background: "#ffffff", layers },
  }));
  const strip = designFromArtboards(slides, { seamless: true });
  const images = new ImageCache();
  const look = async ({ artboards, ...design }: Design, place: number) =>
    (await renderArtboard({ ...design, artboards }, artboards[place]!, images)).toDataURL();
  const before = await Promise.all([0, 1, 2].map((place) => look(strip, place)));
  const { doc } = duplicateArtboard(strip, strip.artboards[1]!.id);
  expect(await look(doc, 3)).toBe(before[1]);
  const joined = { ...doc, artboards: layoutArtboardsStrip(doc.artboards) };
  const after = await Promise.all([0, 1, 2, 3].map((place) => look(joined, place)));
  expect(after).toEqual([...before, before[1]]);
});
