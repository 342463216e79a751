import { unionBounds } from "../../design/geometry.ts";
import type { Layer, PictureRef, Rect } from "../../design/records/index.ts";
import { type DecodedPicture, type PartDrawn, pictures, sizeBeforeCopying } from "../../store/pictures.ts";
import { context2D, contextScale, createCanvas, pictureSize } from "../canvas.ts";
import { PatchedPhoto, type Piece } from "../paint/patched-photo.ts";
import { PhotoSquares } from "../paint/photo-squares.ts";
import { lastChange } from "../painted-picture.ts";
import { gradedPicture, needsGrade } from "../photo/graded-picture.ts";
import type { RenderState } from "../state.ts";
import type { Drawing } from "./drawing.ts";
import { imageDrawRect, layerPictureSource } from "./layer-picture.ts";
import { liveLayerCanvas, paintedPhoto } from "./live-canvas.ts";
import { isClose } from "./sharp-crop.ts";

/** What shows a changed photo without making the whole of it smaller again */
interface PhotoBeneath {
  readonly photo: DecodedPicture;
  readonly pieces: readonly Piece[];
}

/** On the screen the changes of a large photo are drawn over it, wherever it is shown as it is. */
export function photoBeneath(
  layer: Layer,
  source: PictureRef | undefined,
  { asyncGrade, images }: RenderState,
  drawn?: PartDrawn,
): PhotoBeneath | null {
  if (!asyncGrade || !source || layer.quad || needsGrade(layer)) return null;
  const changed = pictures.changedPhoto(source);
  if (!(changed instanceof PatchedPhoto)) return null;
  const photo = pictures.peek(changed.of.source, drawn) && images.get(changed.of.source, drawn);
  // A small copy or a stand-in would be coarser than the changed photo itself, and a painted one is drawn otherwise.
  if (!photo || sizeBeforeCopying(photo) || lastChange(photo)) return null;
  return { photo, pieces: changed.pieces };
}

/** What the screen draws over the layer's photo; null where it draws the picture itself. */
export function changesOver(layer: Layer, state: RenderState): PatchedPhoto | null {
  if (layer.kind !== "image" || layer.smart) return null;
  const source = layerPictureSource(layer, state.doc);
  return photoBeneath(layer, source, state) && (pictures.changedPhoto(source!) as PatchedPhoto);
}

/** Whether something is drawn over the layer's photo, so that opacity and blending belong to both together */
export const liesOverPhoto = (layer: Layer, state: RenderState): boolean =>
  liveLayerCanvas(layer.id) instanceof PhotoSquares ||
  !!paintedPhoto(layer, state) ||
  !!changesOver(layer, state);

/** Where two versions of a layer's photo differ, in fractions of its box */
export function changedPlaces(
  layer: Layer,
  box: { readonly w: number; readonly h: number },
  before: PatchedPhoto | null = null,
  after: PatchedPhoto | null = null,
): Rect | null {
  const [old, now] = [before?.pieces ?? [], after?.pieces ?? []];
  const region = unionBounds([
    ...old.filter((piece) => !now.includes(piece)),
    ...now.filter((piece) => !old.includes(piece)),
  ]);
  if (!region) return null;
  const photo = pictures.peek((before ?? after)!.of.source);
  if (!photo) return { x: 0, y: 0, w: 1, h: 1 };
  const size = pictureSize(photo);
  const { x, y, w, h } = imageDrawRect(size, box.w, box.h, layer);
  const [across, down] = [w / size.w / box.w, h / size.h / box.h];
  return {
    x: x / box.w + region.x * across,
    y: y / box.h + region.y * down,
    w: region.w * across,
    h: region.h * down,
  };
}

export function drawPieces(
  context: CanvasRenderingContext2D,
  layer: Layer,
  { photo, pieces }: PhotoBeneath,
  w: number,
  h: number,
  drawing: Drawing,
): void {
  const { images } = drawing;
  const size = pictureSize(photo);
  const rect = imageDrawRect(size, w, h, layer);
  const scale = contextScale(context);
  const wanted = [rect.w * scale, rect.h * scale] as const;
  // From close by, the photo beneath is drawn from its own pixels, too.
  const shown = isClose(Math.max(wanted[0] / size.w, wanted[1] / size.h), size)
    ? photo
    : gradedPicture(layer, photo, images.idFor(photo), ...wanted, drawing, rect.w);
  const { w: wide, h: high } = pictureSize(shown);
  for (const piece of pieces) {
    const place = shown === photo ? piece : placeIn(piece, wide / size.w, high / size.h);
    const picture =
      shown === photo
        ? piece.canvas
        : images.memo(`piece|${images.idFor(piece.canvas)}|${wide}`, () =>
            smallPiece(piece, place, photo, shown),
          );
    const [across, down] = [rect.w / wide, rect.h / high];
    context.drawImage(
      picture,
      rect.x + place.x * across,
      rect.y + place.y * down,
      place.w * across,
      place.h * down,
    );
  }
}

function placeIn({ x, y, w, h }: Rect, across: number, down: number): Rect {
  const [left, top] = [Math.floor(x * across), Math.floor(y * down)];
  return { x: left, y: top, w: Math.ceil((x + w) * across) - left, h: Math.ceil((y + h) * down) - top };
}

/**
 * The piece as it would be in the small copy of the photo: that copy, and what the change makes of it wherever it can be
 * seen. Browsers round each kind of picture in its own way when they make it smaller, so that all else stays.
 */
function smallPiece(piece: Piece, place: Rect, photo: DecodedPicture, shown: DecodedPicture) {
  const unchanged = createCanvas(piece.w, piece.h);
  context2D(unchanged).drawImage(photo, -piece.x, -piece.y);
  const [size, small] = [pictureSize(photo), pictureSize(shown)];
  const [fx, fy] = [small.w / size.w, small.h / size.h];
  const [before, after] = [unchanged, piece.canvas].map((canvas) => {
    const context = context2D(createCanvas(place.w, place.h));
    context.imageSmoothingQuality = "high";
    context.drawImage(canvas, piece.x * fx - place.x, piece.y * fy - place.y, piece.w * fx, piece.h * fy);
    return new Uint32Array(context.getImageData(0, 0, place.w, place.h).data.buffer);
  }) as [Uint32Array, Uint32Array];
  const context = context2D(createCanvas(place.w, place.h));
  context.drawImage(shown, -place.x, -place.y);
  const pixels = context.getImageData(0, 0, place.w, place.h);
  const result = new Uint32Array(pixels.data.buffer);
  // What the piece covers only in part is left to what lies beneath: an older piece may show there.
  for (let at = 0; at < result.length; at++) if (!isOpaque(after[at]!)) result[at] = 0;
  // The photo as a whole was made smaller on another grid: what is gone may reach a pixel further in it.
  for (let y = 0, at = 0; y < place.h; y++)
    for (let x = 0; x < place.w; x++, at++) {
      if (before[at] === after[at]) continue;
      for (let row = Math.max(0, y - 1); row <= Math.min(place.h - 1, y + 1); row++)
        for (let column = Math.max(0, x - 1); column <= Math.min(place.w - 1, x + 1); column++) {
          const near = row * place.w + column;
          if (isOpaque(after[near]!)) result[near] = after[near]!;
        }
    }
  context.putImageData(pixels, 0, 0);
  return context.canvas;
}

const isOpaque = (pixel: number): boolean => pixel >>> 24 === 255;
