import { newID } from "../../../base/id.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Asset, Design, Layer, LayerPatch, Rect } from "../../../design/records/index.ts";
import { pictures } from "../../../store/pictures.ts";

/** The picture of a painted layer. It can be drawn at once; its file is written unseen. */
export function paintedAsset(
  canvas: HTMLCanvasElement,
  name: string,
  prefix = "paint",
): Asset & { id: string } {
  const id = `${prefix}:${newID()}`;
  const { width, height } = canvas;
  return {
    id,
    src: pictures.addCanvas(canvas),
    metadata: { provider: "upload", assetID: id, name, assetType: "image", width, height },
  };
}

export const withAsset = (design: Design, asset: Asset & { id: string }): Design => ({
  ...design,
  assets: { ...design.assets, [asset.id]: asset },
});

/** A new pixel layer that shows the asset in the box, in pixels of an artboard of that size. */
export const pixelLayer = (
  asset: Asset & { id: string },
  { x, y, w, h }: Rect,
  { width, height }: { readonly width: number; readonly height: number },
  fields: LayerPatch,
): Layer =>
  createLayer("image", {
    x: (x / width) * 100,
    y: (y / height) * 100,
    w: (w / width) * 100,
    h: (h / height) * 100,
    assetID: asset.id,
    fit: "fill",
    position: "center",
    paint: true,
    ...fields,
  });

/** Gives a pixel layer a new picture. The old one leaves the design with the last layer that showed it. */
export function withLayerPixels(
  design: Design,
  boardID: string,
  layer: Layer,
  canvas: HTMLCanvasElement,
): Design {
  const asset = paintedAsset(canvas, layer.name || "Layer");
  const { id } = asset;
  const next = updateLayers(withAsset(design, asset), boardID, [layer.id], {
    assetID: id,
    fit: "fill",
    processedSrc: undefined,
    paint: true,
  });
  const before = layer.assetID;
  const isShown = next.artboards.some(({ layers }) => layers.some((other) => other.assetID === before));
  if (!before?.startsWith("paint:") || isShown) return next;
  const { [before]: _old, ...assets } = next.assets;
  return { ...next, assets };
}
