import { newID } from "../../base/id.ts";
import { originsOf, withOrigins } from "../art-origins.ts";
import type { Design, Layer, LayerPatch, PictureRef } from "../records/index.ts";
import { updateLayers } from "./layers.ts";

export interface PaintedAsset {
  readonly src: PictureRef;
  readonly width: number;
  readonly height: number;
}

/** Gives a pixel layer its new picture. The old one leaves the design with the last layer that showed it. */
export function withPaintedPicture(
  design: Design,
  boardID: string,
  layer: Layer,
  { src, width, height }: PaintedAsset,
  fields: LayerPatch = {},
): Design {
  const assetID = `paint:${newID()}`;
  const metadata = {
    provider: "upload",
    assetID,
    name: layer.name || "Layer",
    assetType: "image",
    width,
    height,
  } as const;
  const painted = withOrigins({ id: assetID, src, metadata }, originsOf(design, [layer]));
  const assets = { ...design.assets, [assetID]: painted };
  const next = updateLayers({ ...design, assets }, boardID, [layer.id], {
    ...fields,
    assetID,
    fit: "fill",
    processedSrc: undefined,
  });
  const before = layer.assetID;
  const isShown = next.artboards.some(({ layers }) => layers.some((other) => other.assetID === before));
  if (!before?.startsWith("paint:") || isShown) return next;
  const { [before]: _unused, ...kept } = next.assets;
  return { ...next, assets: kept };
}
