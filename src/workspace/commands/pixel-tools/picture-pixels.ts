import { patchRecord } from "../../../base/patch-record.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { hasActiveMask } from "../../../design/layer-effects.ts";
import { localsInPart } from "../../../design/local-adjustments.ts";
import { findLayers } from "../../../design/operations/find.ts";
import type {
  Artboard,
  Design,
  Layer,
  LayerPatch,
  PixelSelection,
  Point,
  Rect,
} from "../../../design/records/index.ts";
import { layerBox, layerBoxMatrix } from "../../../render/artboard/layer-box.ts";
import { imageDrawRect, layerPictureSource } from "../../../render/artboard/layer-picture.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { pictureSize } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { PaintedCanvas } from "../../../render/paint/painted-canvas.ts";
import { type Changeable, changeable } from "../../../render/paint/picture-versions.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { pictures } from "../../../store/pictures.ts";

/** The pixels of a picture layer, to be worked on */
export interface PicturePixels extends Changeable {
  /** Where the picture lies, in pixels from the corner of the layer's unturned box */
  readonly drawn: Rect;
  /** For the layer as it is by then: what has gone into the pixels leaves it with them. */
  readonly fields: (layer: Layer) => LayerPatch;
}

/** Taken as they stand in their frame, pictures are as fine as before, within these limits. */
const finest = { scale: 4, side: 6000 };
const coarsest = 0.25;

/** What of a layer changes its pixels; what else is done to it meanwhile keeps them as they are. */
export const pixelFields = (layer: Layer): string => {
  const { src, assetID, processedSrc, bind, retouch, mask, quad, fit, position, crop, smart } = layer;
  return JSON.stringify([src, assetID, processedSrc, bind, retouch, mask, quad, fit, position, crop, smart]);
};

/**
 * The whole picture where it can be, clone and heal strokes painted in. One with a mask or in perspective is taken as
 * its frame shows it, since both are laid over what the frame shows.
 */
export async function picturePixels(
  design: Design,
  board: Artboard,
  layer: Layer,
  images: ImageCache,
): Promise<PicturePixels> {
  const source = layerPictureSource(layer, design);
  const isPhoto = !layer.paint;
  if (!source) throw new Error("This layer holds no picture.");
  const box = layerRectPx(board, layer);
  const natural = pictureSize(await pictures.decode(source));
  const drawn = imageDrawRect(natural, box.w, box.h, layer);
  if (!hasActiveMask(layer) && !layer.quad) {
    if (!layer.retouch?.length) return { ...(await changeable(source, isPhoto)), drawn, fields: () => ({}) };
    const whole = patchRecord(layer, { crop: undefined, fit: "fill", mask: undefined });
    const canvas = await drawnAlone(design, board, whole, natural, natural, images);
    return { ...onCanvas(canvas, isPhoto), drawn, fields: () => ({ retouch: undefined }) };
  }
  const canvas = await framedPicture(design, board, layer, images);
  const part = {
    ...{ x: -drawn.x / drawn.w, y: -drawn.y / drawn.h },
    ...{ w: box.w / drawn.w, h: box.h / drawn.h },
  };
  const fields = ({ adjustments }: Layer): LayerPatch => ({
    fit: "fill",
    position: "center",
    crop: undefined,
    mask: undefined,
    retouch: undefined,
    backgroundRemoval: undefined,
    quad: undefined,
    ...(adjustments?.locals && {
      adjustments: { ...adjustments, locals: localsInPart(adjustments.locals, part) },
      // In the library the photo is whole, and its masks lie elsewhere.
      libraryID: undefined,
    }),
  });
  return { ...onCanvas(canvas, isPhoto), drawn: { x: 0, y: 0, w: box.w, h: box.h }, fields };
}

/** The selected part of a region of the picture, in its pixels */
export function selectionOnPicture(
  selection: PixelSelection,
  board: Artboard,
  layer: Layer,
  { picture, drawn }: Pick<PicturePixels, "picture" | "drawn">,
  { x, y, w, h }: Rect,
): HTMLCanvasElement {
  const matrix = new DOMMatrix()
    .translate(-x, -y)
    .scale(picture.width / drawn.w, picture.height / drawn.h)
    .translate(-drawn.x, -drawn.y)
    .multiply(layerBoxMatrix(layer, layerBox(layer, board)).inverse());
  return pixelSelectionMask(selection, w, h, matrix);
}

/** The picture as its frame shows it, upright, without photo edits and effects; `longest`: pixels on its long side */
export async function framedPicture(
  design: Design,
  board: Artboard,
  layer: Layer,
  images: ImageCache,
  longest = finest.side,
): Promise<HTMLCanvasElement> {
  const { w, h } = layerRectPx(board, layer);
  const natural = pictureSize(await pictures.decode(layerPictureSource(layer, design)!));
  const width = layer.quad ? widthOf(layer.quad, w, h) : imageDrawRect(natural, w, h, layer).w;
  const fine = Math.min(finest.scale, natural.w / Math.max(1, width), longest / Math.max(w, h));
  const scale = Math.max(Math.min(coarsest, longest / Math.max(w, h)), fine);
  return drawnAlone(design, board, layer, { w, h }, { w: w * scale, h: h * scale }, images);
}

/** How wide a picture in perspective is where it is widest */
function widthOf([a, b, c, d]: readonly Point[], w: number, h: number): number {
  const length = (from: Point, to: Point) =>
    Math.hypot(((to.x - from.x) / 100) * w, ((to.y - from.y) / 100) * h);
  return Math.max(length(a, b), length(d, c));
}

interface Size {
  readonly w: number;
  readonly h: number;
}

function drawnAlone(
  design: Design,
  board: Artboard,
  layer: Layer,
  box: Size,
  size: Size,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const alone = patchRecord(layer, {
    ...{ x: 0, y: 0, w: 100, h: 100, rotation: 0, opacity: 1, parent: null, radius: 0, hidden: undefined },
    ...{ flipX: undefined, flipY: undefined, clip: undefined, maskOnly: undefined, blendMode: undefined },
    ...{
      fillOpacity: undefined,
      blendIf: undefined,
      effects: undefined,
      adjustments: undefined,
      filters: undefined,
    },
  });
  const page = {
    ...board,
    x: 0,
    y: 0,
    width: Math.max(1, box.w),
    height: Math.max(1, box.h),
    layers: [alone],
  };
  return renderArtboard(design, page, images, {
    size: { width: Math.max(1, Math.round(size.w)), height: Math.max(1, Math.round(size.h)) },
    only: new Set([layer.id]),
    transparent: true,
    spill: false,
  });
}

const onCanvas = (picture: HTMLCanvasElement, isPhoto: boolean): Changeable => ({
  picture,
  isPhoto,
  version: async () => new PaintedCanvas(picture, false, isPhoto).version,
});

export const layerOn = (board: Artboard, layerID: string): Layer | undefined =>
  findLayers(board.layers, [layerID])[0];
