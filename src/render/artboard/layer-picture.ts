import { clamp } from "../../base/maths.ts";
import type { Artboard, Design, Layer, PictureRef, Rect } from "../../design/records/index.ts";
import type { PartDrawn } from "../../store/part-drawn.ts";

type Pictures = Pick<Design, "assets" | "books">;

/** What a picture layer holds: a bound book's cover, else its asset, else its own source. */
export function layerImageSource(layer: Layer, design: Pictures): PictureRef | undefined {
  return boundCover(layer, design) ?? ownSource(layer, design);
}

/** What a picture layer shows; whoever reads its pixels reads these. */
export function layerPictureSource(layer: Layer, design: Pictures): PictureRef | undefined {
  return boundCover(layer, design) ?? (layer.processedSrc || ownSource(layer, design));
}

/** By what name a finer version of the shown picture may be found: see `sharpArtURL`. */
export function layerArtSource(layer: Layer, design: Pictures): string | undefined {
  if (boundCover(layer, design) || layer.processedSrc) return undefined;
  const source = ownSource(layer, design);
  return source && layer.assetID?.startsWith("vemble:") ? `${layer.assetID} ${source}` : source;
}

const ownSource = ({ assetID, src }: Layer, { assets }: Pictures): PictureRef | undefined =>
  (assetID && assets[assetID]?.src) || src || undefined;

function boundCover({ bind }: Layer, { books }: Pictures): PictureRef | undefined {
  return (bind?.field === "cover" && bind.bookID && books?.[bind.bookID]?.cover) || undefined;
}

/** The artboard that a picture layer shows, when the design still has it. */
export function smartObjectBoard(layer: Layer, design: Pick<Design, "artboards">): Artboard | null {
  return design.artboards.find((board) => board.id === layer.smart?.boardID) ?? null;
}

/** Where a picture of that size is drawn inside the layer's box. */
export function imageDrawRect(
  picture: { readonly w: number; readonly h: number },
  boxWidth: number,
  boxHeight: number,
  { fit, crop, position = "center", paint }: Pick<Layer, "fit" | "crop" | "position" | "paint">,
): Rect {
  if (paint) return { x: 0, y: 0, w: boxWidth, h: boxHeight };
  const choose = fit === "contain" ? Math.min : Math.max;
  const zoom = Math.max(0.05, crop?.zoom || 1);
  const scale = choose(boxWidth / picture.w, boxHeight / picture.h) * zoom;
  const w = picture.w * scale;
  const h = picture.h * scale;
  const anchor = (at: number | undefined, low: string, high: string) => {
    if (at !== undefined) return at / 100;
    return position.includes(low) ? 0 : position.includes(high) ? 1 : 0.5;
  };
  return {
    x: (boxWidth - w) * anchor(crop?.x, "left", "right"),
    y: (boxHeight - h) * anchor(crop?.y, "top", "bottom"),
    w,
    h,
  };
}

/** At what part of its own size the layer shows a picture in a box of that many device pixels */
export const partDrawn =
  (boxWidth: number, boxHeight: number, layer: Layer): PartDrawn =>
  (size) =>
    imageDrawRect(size, boxWidth, boxHeight, layer).w / size.w;

/** The radius of a picture's rounded corners in pixels. */
export const pictureRadius = (layer: Layer, w: number, h: number): number =>
  (clamp(layer.radius ?? 0, 0, 100) / 100) * (Math.min(w, h) / 2);
