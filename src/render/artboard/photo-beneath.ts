import type { Layer, PictureRef, Rect } from "../../design/records/index.ts";
import { type DecodedPicture, type PartDrawn, pictures, sizeBeforeCopying } from "../../store/pictures.ts";
import { context2D, contextScale, createCanvas, pictureSize } from "../canvas.ts";
import { PatchedPhoto, type Piece } from "../paint/patched-photo.ts";
import { lastChange } from "../painted-picture.ts";
import { gradedPicture, needsGrade } from "../photo/graded-picture.ts";
import type { Drawing } from "./drawing.ts";
import { imageDrawRect } from "./layer-picture.ts";

/** What shows a changed photo without making the whole of it smaller again */
interface PhotoBeneath {
  readonly photo: DecodedPicture;
  readonly pieces: readonly Piece[];
}

/** On the screen the changes of a large photo are drawn over it, wherever it is shown as it is. */
export function photoBeneath(
  layer: Layer,
  source: PictureRef | undefined,
  { asyncGrade, images }: Drawing,
  drawn: PartDrawn | undefined,
): PhotoBeneath | null {
  if (!asyncGrade || !source || layer.quad || needsGrade(layer)) return null;
  const changed = pictures.changedPhoto(source);
  if (!(changed instanceof PatchedPhoto)) return null;
  const photo = pictures.peek(changed.of.source, drawn) && images.get(changed.of.source, drawn);
  // A small copy or a stand-in would be coarser than the changed photo itself, and a painted one is drawn otherwise.
  if (!photo || sizeBeforeCopying(photo) || lastChange(photo)) return null;
  return { photo, pieces: changed.pieces };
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
  const shown = gradedPicture(layer, photo, images.idFor(photo), ...wanted, drawing, rect.w);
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
 * The piece as it would be in the small copy of the photo: that copy, and the difference that the change makes. Browsers
 * round each kind of picture in its own way when they make it smaller, so that a small piece by itself would be seen.
 */
function smallPiece(piece: Piece, place: Rect, photo: DecodedPicture, shown: DecodedPicture) {
  const canvas = createCanvas(piece.w, piece.h);
  context2D(canvas).drawImage(photo, -piece.x, -piece.y);
  const [before, after] = [canvas, piece.canvas].map(
    (each) => context2D(each).getImageData(0, 0, piece.w, piece.h).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  const [old, now] = [new Uint32Array(before.buffer), new Uint32Array(after.buffer)];
  const [size, small] = [pictureSize(photo), pictureSize(shown)];
  const [fx, fy] = [small.w / size.w, small.h / size.h];
  const change = new Float32Array(4 * place.w * place.h);
  for (let y = 0, i = 0; y < piece.h; y++) {
    const row = (Math.floor((piece.y + y) * fy) - place.y) * place.w;
    for (let x = 0; x < piece.w; x++, i++) {
      if (old[i] === now[i]) continue;
      const to = 4 * (row + Math.floor((piece.x + x) * fx) - place.x);
      for (let channel = 0; channel < 3; channel++)
        change[to + channel]! += (after[4 * i + channel]! - before[4 * i + channel]!) * fx * fy;
    }
  }
  const context = context2D(createCanvas(place.w, place.h));
  context.drawImage(shown, -place.x, -place.y);
  const pixels = context.getImageData(0, 0, place.w, place.h);
  for (let at = 0; at < change.length; at++) pixels.data[at]! += change[at]!;
  context.putImageData(pixels, 0, 0);
  return context.canvas;
}
