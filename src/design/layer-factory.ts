import { newID } from "../base/id.ts";
import type { Asset, Design, Layer, LayerKind, LayerPatch } from "./records/index.ts";

/** A layer of that kind; the given fields win over the defaults, `id` and `z` included. */
export function createLayer(kind: LayerKind, fields: LayerPatch = {}): Layer {
  const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
  return {
    id: newID(),
    kind,
    x: 12,
    y: 12,
    w: 50,
    h: 16,
    rotation: 0,
    opacity: 1,
    locked: false,
    z: Date.now(),
    ...given,
  };
}

/** One transparent pixel; short enough to stand in a record until the first stroke replaces it. */
const blankPicture =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAAC0lEQVR4nGNgAAIAAAUAAXpeqz8AAAAASUVORK5CYII=";

/** Whether nothing was ever painted on the layer: such a picture needs no loading. */
export const isBlankPaintLayer = (layer: Layer, { assets }: Pick<Design, "assets">): boolean => {
  const asset = assets[layer.assetID ?? ""];
  return asset?.src === blankPicture || (asset?.metadata?.width === 1 && asset.metadata.height === 1);
};

/** A pixel layer over the whole artboard, and the design's assets with its picture; the caller stores both. */
export function createPaintLayer(
  design: Pick<Design, "assets">,
  name: string,
): { layer: Layer; assets: Design["assets"] } {
  const assetID = `paint:${newID()}`;
  const asset: Asset = {
    id: assetID,
    src: blankPicture,
    metadata: { provider: "upload", assetID, name, assetType: "image", width: 1, height: 1 },
  };
  const layer = createLayer("image", {
    name,
    x: 0,
    y: 0,
    w: 100,
    h: 100,
    assetID,
    fit: "fill",
    position: "center",
    paint: true,
  });
  return { layer, assets: { ...design.assets, [assetID]: asset } };
}
