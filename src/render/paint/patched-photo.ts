import { newID } from "../../base/id.ts";
import type { Rect } from "../../design/records/index.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { type ChangedPhoto, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { changeLarge } from "./large-change.ts";
import type { Patch } from "./patch.ts";

/** A place of the photo as it is now */
export interface Piece extends Rect {
  readonly canvas: HTMLCanvasElement;
}

/** Pixels around a change that its piece shows as well: drawn smaller, pieces would else have edges. */
const rim = 16;

/** Rows of a large patch that become a piece of their own */
const piecePixels = 250_000;

/**
 * A large photo with a few places changed. It needs no canvas as large as itself, for whose memory the page would stand
 * still: the pieces lie over the photo, the newest on top, and a step back only takes some of them away.
 */
export class PatchedPhoto implements ChangedPhoto {
  readonly of: ChangedPhoto["of"];
  readonly pieces: readonly Piece[];

  constructor(of: ChangedPhoto["of"], pieces: readonly Piece[]) {
    this.of = of;
    this.pieces = pieces;
  }

  get bytes(): number {
    return this.pieces.reduce((sum, { w, h }) => sum + 4 * w * h, 0);
  }

  make = async (): Promise<ImageBitmap> => withPieces(await this.beneath(), this.pieces);

  /** The photo without the changes */
  async beneath(): Promise<ImageBitmap | HTMLCanvasElement> {
    const { source } = this.of;
    // Somebody may have painted on it since, and be at it just now.
    const photo = pictures.paintedPicture(source)?.settled() ?? (await pictures.decode(source));
    if (photo instanceof ImageBitmap || photo instanceof HTMLCanvasElement) return photo;
    throw new Error("The photo beneath these changes can't be read.");
  }

  /** With more pieces, which hide older ones that lie under them. */
  with(newer: readonly Piece[]): PatchedPhoto {
    const kept = this.pieces.filter((piece) => !newer.some((other) => contains(other, piece)));
    return new PatchedPhoto(this.of, [...kept, ...newer]);
  }
}

/** The whole picture, made by a worker; `id`: of the change that it has been readied for */
export async function withPieces(
  picture: ImageBitmap | HTMLCanvasElement,
  pieces: readonly Piece[],
  id = newID(),
): Promise<ImageBitmap> {
  return (await changeLarge(picture, { id, pieces: await sent(pieces) }))!;
}

/** The same as a file */
export const writeWithPieces = async (picture: ImageBitmap, pieces: readonly Piece[]): Promise<Blob> =>
  encodePicture(picture, {}, await sent(pieces));

/** As they are at this moment */
const sent = (pieces: readonly Piece[]) =>
  Promise.all(pieces.map(async ({ x, y, canvas }) => ({ x, y, picture: await createImageBitmap(canvas) })));

/**
 * What the patches change, as pieces. The changed photo itself, which a worker has made, isn't asked: the page would
 * stand still while it reads one pixel of it.
 */
export async function piecesOf(
  photo: PatchedPhoto,
  patches: readonly Patch[],
  pause: () => Promise<void> | undefined,
): Promise<readonly Piece[]> {
  const beneath = await photo.beneath();
  await pause();
  const pieces: Piece[] = [];
  for (const { x, y, w, h } of patches) {
    const rows = Math.max(1, Math.floor(piecePixels / w));
    for (let top = y; top < y + h; top += rows) {
      const place = grown({ x, y: top, w, h: Math.min(rows, y + h - top) }, beneath);
      const canvas = createCanvas(place.w, place.h);
      const context = context2D(canvas);
      context.drawImage(beneath, -place.x, -place.y);
      for (const older of photo.pieces) context.drawImage(older.canvas, older.x - place.x, older.y - place.y);
      for (const patch of patches) {
        const pixels = new ImageData(patch.data, patch.w, patch.h);
        context.putImageData(pixels, patch.x - place.x, patch.y - place.y);
      }
      // Browsers only draw once somebody looks: better here, between pauses, than all at once on the page.
      context.getImageData(0, 0, 1, 1);
      pieces.push({ ...place, canvas });
      await pause();
    }
  }
  return pieces;
}

function grown({ x, y, w, h }: Rect, { width, height }: { width: number; height: number }): Rect {
  const [left, top] = [Math.max(0, x - rim), Math.max(0, y - rim)];
  return {
    x: left,
    y: top,
    w: Math.min(width, x + w + rim) - left,
    h: Math.min(height, y + h + rim) - top,
  };
}

const contains = (outer: Rect, inner: Rect): boolean =>
  inner.x >= outer.x &&
  inner.y >= outer.y &&
  inner.x + inner.w <= outer.x + outer.w &&
  inner.y + inner.h <= outer.y + outer.h;
