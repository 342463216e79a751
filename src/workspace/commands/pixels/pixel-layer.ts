import { newID } from "../../../base/id.ts";
import { withOrigins } from "../../../design/art-origins.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { ancestorGroups } from "../../../design/layer-tree.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import { insertAbove, insertLayers } from "../../../design/operations/layers.ts";
import type { Asset, AssetOrigin, Design, Layer, LayerPatch, Rect } from "../../../design/records/index.ts";
import { pictures } from "../../../store/pictures.ts";

/**
 * The picture of a painted layer, with whose works went into it. It can be drawn at once; its file is written unseen.
 */
export function paintedAsset(
  canvas: HTMLCanvasElement,
  name: string,
  origins: readonly AssetOrigin[] = [],
  prefix = "paint",
): Asset & { id: string } {
  const id = `${prefix}:${newID()}`;
  const { width, height } = canvas;
  const metadata = { provider: "upload", assetID: id, name, assetType: "image", width, height } as const;
  return withOrigins({ id, src: pictures.addCanvas(canvas), metadata }, origins);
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

/**
 * Inserts the layer directly above the other one, else above everything. In a group that is locked or hidden it could
 * neither be moved nor seen, so it lies above that.
 */
export function placedAbove(design: Design, boardID: string, layer: Layer, below: Layer | undefined): Design {
  if (!below) return insertLayers(design, boardID, [layer]);
  const groups = ancestorGroups(findArtboard(design, boardID)?.layers ?? [], below);
  const shut = groups.findLast(({ locked, hidden }) => locked || hidden);
  return insertAbove(design, boardID, [layer], shut ?? below);
}
