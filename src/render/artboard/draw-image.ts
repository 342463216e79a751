import { type Quad, quadIn, quadSize } from "../../design/homography.ts";
import { hasActiveMask } from "../../design/layer-effects.ts";
import type { Layer, PictureRef } from "../../design/records/index.ts";
import type { PartDrawn } from "../../store/part-drawn.ts";
import { type DecodedPicture, pictures, sizeBeforeCopying } from "../../store/pictures.ts";
import { context2D, contextScale, pictureSize, releaseScratchCanvas, takeScratchCanvas } from "../canvas.ts";
import { objectStamp } from "../object-stamp.ts";
import { restingLook } from "../paint/painted-canvas.ts";
import { PhotoSquares } from "../paint/photo-squares.ts";
import { drawReduced, lastChange } from "../painted-picture.ts";
import { gradedPicture, needsGrade } from "../photo/graded-picture.ts";
import { drawImageInQuad } from "../quad.ts";
import { closeSheet, layDown, openSheet } from "../sheet.ts";
import { adjustMargin, developInPlace } from "./adjust-layer.ts";
import { type Drawing, reportProblem } from "./drawing.ts";
import { drawnAhead } from "./drawn-ahead.ts";
import { maskCanvas } from "./layer-mask.ts";
import {
  imageDrawRect,
  layerArtSource,
  layerPictureSource,
  partDrawn,
  pictureRadius,
} from "./layer-picture.ts";
import { drawFloatingPixels, hasFloatingPixels, liveLayerCanvas, paintedPhoto } from "./live-canvas.ts";
import { drawPlaceholder } from "./placeholder.ts";
import { drawSharpCrop } from "./sharp-crop.ts";
import { smartObjectPicture } from "./smart-object.ts";

type Context = CanvasRenderingContext2D;

/** Draws a picture layer into its box, from 0, 0 to its width and height. */
export function drawImageLayer(context: Context, layer: Layer, w: number, h: number, drawing: Drawing): void {
  const radius = pictureRadius(layer, w, h);
  context.beginPath();
  if (radius) context.roundRect(0, 0, w, h, radius);
  else context.rect(0, 0, w, h);
  context.clip();
  if (!layer.quad && drawAhead(context, layer, w, h, drawing)) return;
  const painted =
    (layer.quad && !layer.paint ? null : liveLayerCanvas(layer.id)) ?? paintedPhoto(layer, drawing);
  if (painted instanceof PhotoSquares) {
    const { look } = painted;
    const place = imageDrawRect({ w: painted.width, h: painted.height }, w, h, layer);
    if (look) drawing.progress.unfinished = true;
    const draw = (inner: Context) => {
      if (look) return inner.drawImage(look, place.x, place.y, place.w, place.h);
      drawPlaced(inner, layer, painted.photo, w, h, drawing);
      painted.drawOver(inner, place);
      drawFloatingPixels(inner, layer.id, painted, place);
    };
    masked(context, layer, w, h, drawing, draw, painted.hasHoles);
    return;
  }
  if (painted) {
    const place = { x: 0, y: 0, w, h };
    const draw = (inner: Context) =>
      developed(inner, layer, w, h, (target) => {
        if (!drawReduced(target, painted, place)) target.drawImage(painted, 0, 0, w, h);
        drawFloatingPixels(target, layer.id, painted, place);
      });
    masked(context, layer, w, h, drawing, draw, hasFloatingPixels(layer.id));
    return;
  }
  const source = layer.smart ? undefined : layerPictureSource(layer, drawing.doc);
  const part = partOf(layer, context, w, h);
  const picture = layer.smart
    ? smartObjectPicture(layer, drawing, w * contextScale(context), h * contextScale(context))
    : settledPicture(source, drawing, part);
  if (!picture) {
    drawMissing(context, layer, w, h, drawing);
    return;
  }
  if (layer.quad?.length === 4) {
    const quad = quadIn(layer.quad, w, h);
    masked(context, layer, w, h, drawing, (inner) => drawInPerspective(inner, layer, picture, quad, drawing));
    return;
  }
  masked(context, layer, w, h, drawing, (inner) => drawPlaced(inner, layer, picture, w, h, drawing));
}

/** Draws what is known ahead of the layer and leaves the rest of its box to be drawn; true when there is none. */
function drawAhead(context: Context, layer: Layer, w: number, h: number, drawing: Drawing): boolean {
  const ahead = drawnAhead(layer.id, drawing);
  if (!ahead) return false;
  const { part, canvas } = ahead;
  const place = [part.x * w, part.y * h, part.w * w, part.h * h] as const;
  masked(context, layer, w, h, drawing, (inner) =>
    developed(inner, layer, w, h, (target) => target.drawImage(canvas, ...place)),
  );
  context.beginPath();
  context.rect(0, 0, w, h);
  context.rect(...place);
  context.clip("evenodd");
  return part.w >= 1 && part.h >= 1;
}

/** Pixels that are being changed are developed as large as the screen shows them: all of them would take too long. */
function developed(
  context: Context,
  layer: Layer,
  w: number,
  h: number,
  draw: (context: Context) => void,
): void {
  const box = { x: 0, y: 0, w, h };
  const sheet = needsGrade(layer)
    ? openSheet(context, box, adjustMargin(layer, box, contextScale(context)))
    : null;
  if (!sheet) {
    draw(context);
    return;
  }
  draw(sheet.context);
  developInPlace(sheet.context, layer, box);
  layDown(context, sheet, 1, context.globalCompositeOperation);
  closeSheet(sheet);
}

/** Corners may draw one side of the picture much larger than the other, so they get all of it. */
const partOf = (layer: Layer, context: Context, w: number, h: number): PartDrawn | undefined =>
  layer.quad ? undefined : partDrawn(w * contextScale(context), h * contextScale(context), layer);

/** A copy of a layer that is being painted on shows none of it until the stroke is done. */
function settledPicture(
  source: PictureRef | undefined,
  { images, asyncGrade, progress }: Drawing,
  drawn: PartDrawn | undefined,
): DecodedPicture | null {
  const picture = images.get(source, drawn, asyncGrade);
  const painted = picture && !lastChange(picture) ? null : pictures.paintedPicture(source ?? "");
  if (picture) return painted?.settled() ?? picture;
  // Until a changed photo is put together again, the screen shows a small copy, or else the photo as it was.
  if (!asyncGrade || !painted?.source) return null;
  progress.unfinished = true;
  return restingLook(source) ?? images.get(painted.source, drawn);
}

function drawMissing(context: Context, layer: Layer, w: number, h: number, drawing: Drawing): void {
  const source = layerPictureSource(layer, drawing.doc);
  const missing = layer.smart ? true : !source || drawing.images.isMissing(source);
  if (!missing) drawing.progress.unfinished = true;
  drawPlaceholder(context, w, h, missing);
  if (missing) reportProblem(drawing, layer, "missing-picture", "A picture of this design is missing.");
}

/** Cuts what is drawn to the layer's mask. `alone`: it must not be drawn straight over what lies there. */
function masked(
  context: Context,
  layer: Layer,
  w: number,
  h: number,
  drawing: Drawing,
  draw: (context: Context) => void,
  alone = false,
): void {
  const isMasked = hasActiveMask(layer);
  if (!isMasked && !alone) {
    draw(context);
    return;
  }
  const sheet = openSheet(context, { x: 0, y: 0, w, h });
  if (!sheet) return;
  draw(sheet.context);
  if (isMasked) {
    const scale = contextScale(context);
    sheet.context.globalCompositeOperation = "destination-in";
    sheet.context.drawImage(maskCanvas(layer, w * scale, h * scale, drawing), 0, 0, w, h);
  }
  layDown(context, sheet, 1, context.globalCompositeOperation);
  closeSheet(sheet);
}

function drawPlaced(
  context: Context,
  layer: Layer,
  picture: DecodedPicture,
  w: number,
  h: number,
  drawing: Drawing,
): void {
  const scale = contextScale(context);
  const size = sizeBeforeCopying(picture) ?? pictureSize(picture);
  const usual = imageDrawRect(size, w, h, layer);
  const sharp = drawing.images.sharp(layerArtSource(layer, drawing.doc), (usual.w * scale) / size.w);
  const rect = sharp ? imageDrawRect(pictureSize(sharp), w, h, layer) : usual;
  // What was painted looks the same before and after the pen is lifted.
  if (drawing.asyncGrade && !needsGrade(layer) && drawReduced(context, picture, rect)) return;
  const shown = finished(layer, sharp ?? picture, rect.w * scale, rect.h * scale, rect.w, drawing);
  const shrunk = shown !== picture && !sharp && !layer.smart && !needsGrade(layer);
  if (shrunk && drawSharpCrop(context, picture, rect, drawing)) return;
  context.drawImage(shown, rect.x, rect.y, rect.w, rect.h);
}

/** The picture as its layer wants it: developed, filtered, retouched, and not larger than needed. */
function finished(
  layer: Layer,
  picture: DecodedPicture,
  width: number,
  height: number,
  boardPixels: number,
  drawing: Drawing,
): DecodedPicture {
  const { images } = drawing;
  const source = layer.smart ? `smart${objectStamp(picture)}` : images.idFor(picture);
  return gradedPicture(layer, picture, source, width, height, drawing, boardPixels);
}

/** A picture warped into four corners: all of it with `fit` "fill", as painted ones are, else in its own proportions. */
function drawInPerspective(
  context: Context,
  layer: Layer,
  picture: DecodedPicture,
  quad: Quad,
  drawing: Drawing,
): void {
  const { width, height } = quadSize(quad);
  const scale = contextScale(context) * Math.max(1, layer.crop?.zoom ?? 1);
  const shown = finished(layer, picture, width * scale, height * scale, width, drawing);
  const stretched = layer.fit === "fill" || layer.paint;
  const fitted = stretched ? shown : fitToAspect(shown, width / Math.max(1, height), layer);
  drawImageInQuad(context, fitted, quad);
  if (fitted !== shown) releaseScratchCanvas(fitted as HTMLCanvasElement);
}

/** The picture as its layer lays it into a box of that shape. */
function fitToAspect(
  picture: DecodedPicture,
  aspect: number,
  { fit, position, crop }: Pick<Layer, "fit" | "position" | "crop">,
): DecodedPicture {
  const { w, h } = pictureSize(picture);
  if (Math.abs(w / h - aspect) <= 0.01 && !crop) return picture;
  const whole = fit === "contain" ? Math.max(w, h * aspect) : Math.min(w, h * aspect);
  const width = whole / Math.max(1, crop?.zoom ?? 1);
  const canvas = takeScratchCanvas(Math.round(width), Math.round(width / aspect));
  const context = context2D(canvas);
  context.imageSmoothingQuality = "high";
  const rect = imageDrawRect({ w, h }, canvas.width, canvas.height, { fit, position, crop });
  context.drawImage(picture, rect.x, rect.y, rect.w, rect.h);
  return canvas;
}
