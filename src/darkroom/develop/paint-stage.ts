import { radians } from "../../base/maths.ts";
import { updateArtboard } from "../../design/document.ts";
import type { Design, LocalAdjustment, PictureRef, PixelPicture } from "../../design/records/index.ts";
import type { PhotoCrop } from "../../photo/edits/crop.ts";
import { photoDesign } from "../../photo/edits/photo-design.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { drawArtboard } from "../../render/artboard/draw-artboard.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { buildMaskField } from "../../render/photo/mask-field.ts";
import type { CropPlace } from "./crop-frame.ts";
import type { StagePlace } from "./stage-place.ts";

/** The photo in its crop, which is not developed yet */
export const croppedDesign = (
  { id, name, width, height }: PhotoRecord,
  source: PictureRef,
  crop: PhotoCrop | undefined,
): Design => photoDesign(name, { source, width, height }, crop && { crop }, id);

/** The same layer however often the edits change: what was drawn of it stands in until the next is done. */
export const developedDesign = (design: Design, { id }: PhotoRecord, edits: PhotoEdits = {}): Design =>
  updateArtboard(design, design.activeArtboardID, (page) => ({
    ...page,
    layers: page.layers.map((layer) => ({
      ...layer,
      id,
      ...(edits.adjustments && { adjustments: edits.adjustments }),
      ...(edits.filters && { filters: edits.filters }),
    })),
  }));

interface Painted {
  readonly design: Design;
  readonly images: ImageCache;
  readonly pixelRatio: number;
  /** Hears that something older or smaller stands in for what is being developed */
  readonly progress: { unfinished: boolean };
}

function drawPhoto(context: CanvasRenderingContext2D, painted: Painted, original = false): void {
  const { design, images, progress } = painted;
  const [page] = design.artboards;
  const bare = { adjustments: undefined, filters: undefined };
  const overrides = original ? new Map(page!.layers.map(({ id }) => [id, bare])) : undefined;
  drawArtboard(context, page!, {
    doc: design,
    images,
    progress,
    asyncGrade: true,
    transparent: true,
    ...(overrides && { overrides }),
  });
}

/** Clears the canvas, which is as large as the stage. */
function begin(canvas: HTMLCanvasElement, pixelRatio: number): CanvasRenderingContext2D {
  const { clientWidth, clientHeight } = canvas;
  const [width, height] = [Math.round(clientWidth * pixelRatio), Math.round(clientHeight * pixelRatio)];
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
  // One that is often read would be copied for the screen with each move of a slider, for longer than developing takes.
  const context = context2D(canvas, false);
  context.reset();
  context.imageSmoothingQuality = "high";
  context.scale(pixelRatio, pixelRatio);
  return context;
}

interface Shown extends Painted {
  readonly place: StagePlace;
  readonly original: boolean;
  readonly split: number | null;
  /** Shows a mask: a picture of the whole photo, and how that lies on its page */
  readonly mask: HTMLCanvasElement | null;
}

export function paintPhoto(canvas: HTMLCanvasElement, shown: Shown): void {
  const { place, original, split, mask, design, pixelRatio } = shown;
  const context = begin(canvas, pixelRatio);
  context.translate(place.x, place.y);
  context.scale(place.scale, place.scale);
  drawPhoto(context, shown, original);
  if (split !== null && !original) {
    context.save();
    context.beginPath();
    context.rect(0, 0, split * place.w, place.h);
    context.clip();
    context.clearRect(0, 0, split * place.w, place.h);
    drawPhoto(context, shown, true);
    context.restore();
  }
  if (!mask) return;
  const [layer] = design.artboards[0]!.layers;
  const { x, y, w, h, rotation = 0 } = layer!;
  const [wide, high] = [(w / 100) * place.w, (h / 100) * place.h];
  context.beginPath();
  context.rect(0, 0, place.w, place.h);
  context.clip();
  context.translate((x / 100) * place.w + wide / 2, (y / 100) * place.h + high / 2);
  context.rotate(radians(rotation));
  context.drawImage(mask, -wide / 2, -high / 2, wide, high);
}

let nowhere: CanvasRenderingContext2D | undefined;

/** Has the photo developed as it will be painted, and paints nothing yet. */
export function developAhead(painted: Painted, scale: number): void {
  nowhere ??= context2D(createCanvas(1, 1));
  nowhere.setTransform(scale, 0, 0, scale, 0, 0);
  drawPhoto(nowhere, painted);
}

/** The whole photo, turned as the crop wants it */
export function paintUncropped(
  canvas: HTMLCanvasElement,
  painted: Painted,
  angle: number,
  { centre, scale }: CropPlace,
): void {
  const { width, height } = painted.design.artboards[0]!;
  const context = begin(canvas, painted.pixelRatio);
  context.translate(centre.x, centre.y);
  context.rotate(radians(angle));
  context.scale(scale, scale);
  context.translate(-width / 2, -height / 2);
  drawPhoto(context, painted);
}

const maskColour = [255, 60, 90] as const;
const maskStrength = 150;

/** Where a mask acts, in red */
export function maskPicture(mask: LocalAdjustment, { data, width, height }: PixelPicture): HTMLCanvasElement {
  const field = buildMaskField(mask, width, height, data);
  const context = context2D(createCanvas(width, height));
  const pixels = context.createImageData(width, height);
  for (const [place, weight] of field.entries())
    pixels.data.set([...maskColour, Math.round(weight * maskStrength)], place * 4);
  context.putImageData(pixels, 0, 0);
  return context.canvas;
}
