import { newID } from "../../base/id.ts";
import { idle, shortPauses } from "../../base/idle.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas, pictureSize } from "../canvas.ts";
import { changeLarge } from "./large-change.ts";
import { PaintedCanvas, Version } from "./painted-canvas.ts";
import type { Patch } from "./patch.ts";
import { PhotoSquares, quickPixels, wantsSquares } from "./photo-squares.ts";

/** A picture whose pixels can be read and sent as they are */
export type Pixels = ImageBitmap | HTMLCanvasElement;

/** The pixels that a change starts from */
export interface Changeable {
  readonly picture: Pixels;
  /** Nobody paints on it: its files may be JPEGs. What was painted must not be worn down by each save. */
  readonly isPhoto: boolean;
  /** The same as one version of many, so that a change costs only what it touches */
  readonly version: () => Promise<Version>;
}

/** Rows of a large picture that are copied at a time */
const bandPixels = 1_000_000;

/** A picture of the store, without what is just being painted on it */
export async function changeable(source: PictureRef, isPhoto = true): Promise<Changeable> {
  const painted = pictures.paintedPicture(source);
  const picture = painted ? (painted.settled() ?? (await painted.restore())) : await pictures.decode(source);
  const version = () => pictureVersion(source, picture, isPhoto);
  if (picture instanceof ImageBitmap || picture instanceof HTMLCanvasElement)
    return { picture, isPhoto, version };
  const begun = await version();
  return { picture: begun.settled() ?? (await begun.restore()), isPhoto, version };
}

/** A photo is copied onto a canvas first, without holding up the page. Over a large one squares are laid. */
async function pictureVersion(
  source: PictureRef,
  picture: DecodedPicture,
  isPhoto: boolean,
): Promise<Version> {
  const known = pictures.paintedPicture(source);
  if (known instanceof Version) {
    await known.of.wake();
    return known;
  }
  if (wantsSquares(picture))
    return new PaintedCanvas(new PhotoSquares(picture, source), false, isPhoto).version;
  const canvas = await copyOf(picture);
  // Somebody else may have been quicker.
  const begun = pictures.paintedPicture(source);
  if (begun instanceof Version) return begun;
  const { version } = new PaintedCanvas(canvas, false, isPhoto);
  pictures.beginPainting(source, version);
  return version;
}

async function copyOf(picture: DecodedPicture): Promise<HTMLCanvasElement> {
  const { w, h } = pictureSize(picture);
  const canvas = createCanvas(w, h);
  const context = context2D(canvas);
  const pause = shortPauses();
  const rows = Math.max(1, Math.floor(bandPixels / w));
  for (let top = 0; top < h; top += rows) {
    const high = Math.min(rows, h - top);
    context.drawImage(picture, 0, top, w, high, 0, top, w, high);
    await pause();
  }
  return canvas;
}

/** For whoever knows early how many pixels will change: gives the id of the change, whose picture is readied meanwhile. */
export function expectChange({ picture }: Changeable, pixels: number): string {
  const id = newID();
  if (pixels > quickPixels || wantsSquares(picture)) changeLarge(picture, { id }).catch(() => undefined);
  return id;
}

/**
 * Prepares the next version, which differs by these pixels: the returned call makes it. Where most of a large picture
 * changes, that is a picture of its own, made by a worker.
 */
export async function nextVersion(
  from: Changeable,
  patches: readonly Patch[],
  id = newID(),
): Promise<() => PictureRef> {
  const { picture, isPhoto } = from;
  if (patches.reduce((sum, { w, h }) => sum + w * h, 0) > quickPixels) {
    const changed = (await changeLarge(picture, { id, patches, isShown: true }))!;
    return () => pictures.addPhoto(changed, isPhoto);
  }
  const before = await from.version();
  // Taking the patches in was a long enough task by itself.
  await idle();
  const next = await before.changed(patches, isPhoto);
  // Developed photos, exports and the next change need all of it, and the page would stand still while it copies that.
  if (before.of.squares) next.copy = await changeLarge(picture, { id, patches });
  return () => pictures.addPainted(next);
}
