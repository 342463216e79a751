import { newID } from "../../base/id.ts";
import { originsOf, withOrigins } from "../art-origins.ts";
import type { AssetOrigin, Design, Layer, LayerPatch, PictureRef } from "../records/index.ts";
import { updateLayers } from "./layers.ts";

export interface PaintedAsset {
  readonly src: PictureRef;
  readonly width: number;
  readonly height: number;
  /** Whose works were added to what the layer showed before */
  readonly origins?: readonly AssetOrigin[];
}

/** Gives a pixel layer its new picture. The old one leaves the design with the last layer that showed it. */
export function withPaintedPicture(
  design: Design,
  boardID: string,
  layer: Layer,
  { src, width, height, origins: added = [] }: PaintedAsset,
  fields: LayerPatch = {},
): Design {
  const kind = kindOf(layer);
  const assetID = `${kind}${newID()}`;
  const metadata = {
    provider: "upload",
    assetID,
    name: layer.name || "Layer",
    assetType: "image",
    width,
    height,
  } as const;
  const before = originsOf(design, [layer]);
  const origins = [...before, ...added.filter(({ id }) => !before.some((known) => known.id === id))];
  const painted = withOrigins({ id: assetID, src, metadata }, origins);
  const assets = { ...design.assets, [assetID]: painted };
  const next = updateLayers({ ...design, assets }, boardID, [layer.id], {
    ...fields,
    assetID,
    fit: "fill",
    processedSrc: undefined,
  });
  return withoutUnseen(next, layer.assetID, kind);
}

/** Layers of the paint bucket's colour stay known as such. */
const kindOf = ({ assetID }: Layer): string => (assetID?.startsWith("fill:") ? "fill:" : "paint:");

function withoutUnseen(design: Design, assetID: string | undefined, prefix: string): Design {
  const isShown = design.artboards.some(({ layers }) => layers.some((layer) => layer.assetID === assetID));
  if (!assetID?.startsWith(prefix) || isShown) return design;
  const { [assetID]: _unused, ...kept } = design.assets;
  return { ...design, assets: kept };
}

/** Gives a pixel layer back the picture and the box that it had in an earlier design. */
export function withEarlierPicture(
  design: Design,
  boardID: string,
  layer: Layer,
  earlier: Layer,
  { assets }: Design,
): Design {
  const { assetID } = earlier;
  const shown = assetID && assets[assetID] ? { [assetID]: assets[assetID] } : {};
  const restored = { ...design, assets: { ...design.assets, ...shown } };
  const next = updateLayers(restored, boardID, [layer.id], { ...earlier, assetID });
  return withoutUnseen(next, layer.assetID, kindOf(layer));
}

const longestName = 80;

/**
 * Gives a picture layer the picture that was made of its own. The first one stays in the design, those between leave
 * it. `tag`: what was done, for the name. `fields`: what has gone into the pixels.
 */
export function withEditedPicture(
  design: Design,
  boardID: string,
  layer: Layer,
  { src, width, height }: PaintedAsset,
  tag: string,
  fields: LayerPatch = {},
): Design {
  const assetID = `edit:${newID()}`;
  const before = layer.assetID ? design.assets[layer.assetID]?.metadata?.name : "";
  const name = `${before || layer.name || "Picture"} (${tag})`.slice(0, longestName);
  const metadata = { provider: "upload", assetID, name, assetType: "image", width, height } as const;
  const edited = withOrigins({ id: assetID, src, metadata }, originsOf(design, [layer]));
  const next = updateLayers(
    { ...design, assets: { ...design.assets, [assetID]: edited } },
    boardID,
    [layer.id],
    // A book's cover would be shown in its place.
    { ...fields, assetID, src: undefined, processedSrc: undefined, bind: undefined },
  );
  return withoutUnseen(next, layer.assetID, "edit:");
}
