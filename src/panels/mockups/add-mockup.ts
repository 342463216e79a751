import { newID } from "../../base/id.ts";
import { originsOnPage, withOrigins } from "../../design/art-origins.ts";
import { activeArtboard, updateArtboardLayers } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { addArtboard } from "../../design/operations/artboards.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";

/** The mockup of an artboard as an artboard beside the active one, which it follows as such. The canvas is kept: never draw into it. */
export function addMockupArtboard(
  design: Design,
  canvas: HTMLCanvasElement,
  name: string,
  shown: Artboard,
): { doc: Design; artboard: Artboard } {
  const { width, height } = canvas;
  const assetID = `mockup:${newID()}`;
  const metadata = { provider: "upload", assetID, name, assetType: "image", width, height } as const;
  const src = pictures.addCanvas(canvas, () => encodePicture(canvas, { type: "image/jpeg" }));
  const asset = withOrigins({ id: assetID, src, metadata }, originsOnPage(design, shown.id));
  const { doc, id } = addArtboard(design, activeArtboard(design), { width, height, name });
  const picture = createLayer("image", { name, x: 0, y: 0, w: 100, h: 100, assetID, fit: "cover" });
  const filled = updateArtboardLayers(doc, id, () => [picture]);
  return {
    doc: { ...filled, assets: { ...filled.assets, [assetID]: asset } },
    artboard: activeArtboard(filled),
  };
}
