import { newID } from "../../base/id.ts";
import { idle, shortPauses } from "../../base/idle.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { isLargePhoto } from "../../store/picture-for-worker.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas, pictureSize } from "../canvas.ts";
import { changeLarge } from "./large-change.ts";
import { PaintedCanvas, Version } from "./painted-canvas.ts";
import { isSolid, type Patch } from "./patch.ts";
import { PatchedPhoto, piecesOf, withPieces } from "./patched-photo.ts";

/** A picture whose pixels can be read and sent as they are */
export type Pixels = ImageBitmap | HTMLCanvasElement;

/** The pixels that a change starts from */
export interface Changeable {
  readonly picture: Pixels;
  /** The same as one version of many on a canvas */
  readonly version: () => Promise<Version>;
  /** The same as a large photo that nobody has painted on: its changes lie over it. */
  readonly photo?: PatchedPhoto;
}

/** Rows of a large picture that are copied at a time */
const bandPixels = 1_000_000;

/** A picture of the store, without what is just being painted on it */
export async function changeable(source: PictureRef): Promise<Changeable> {
  const version = () => pictureVersion(source);
  const painted = pictures.paintedPicture(source);
  const picture = painted ? (painted.settled() ?? (await painted.restore())) : await pictures.decode(source);
  if (isLargePhoto(picture) && picture.width * picture.height > quickPixels) {
    const changed = pictures.changedPhoto(source);
    const photo = changed instanceof PatchedPhoto ? changed : new PatchedPhoto({ source }, []);
    return { picture, version, photo };
  }
  if (picture instanceof ImageBitmap || picture instanceof HTMLCanvasElement) return { picture, version };
  const begun = await version();
  return { picture: begun.settled() ?? (await begun.restore()), version };
}

/**
 * The picture as one version of many on a canvas, so that a change costs only what it touches. A photo is copied onto
 * one first, without holding up the page.
 */
async function pictureVersion(source: PictureRef): Promise<Version> {
  const known = pictures.paintedPicture(source);
  if (known instanceof Version) {
    if (!known.show()) await known.restore();
    return known;
  }
  const canvas = await copyOf(await pictures.decode(source));
  // Somebody else may have been quicker.
  const begun = pictures.paintedPicture(source);
  if (begun instanceof Version) return begun;
  const { version } = new PaintedCanvas(canvas, false, true);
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

/** Changes of more pixels than this would hold up the page: a worker makes a picture of its own for them. */
const quickPixels = 4_000_000;

/** For whoever knows early how many pixels will change: gives the id of the change, whose picture is readied meanwhile. */
export function expectChange({ picture, photo }: Changeable, pixels: number): string {
  const id = newID();
  if (pixels > quickPixels || photo) changeLarge(picture, { id }).catch(() => undefined);
  return id;
}

/** Prepares the next version, which differs by these pixels: the returned call makes it. */
export async function nextVersion(
  from: Changeable,
  patches: readonly Patch[],
  id = newID(),
): Promise<() => PictureRef> {
  const { picture, photo } = from;
  if (patches.reduce((sum, { w, h }) => sum + w * h, 0) > quickPixels) {
    const changed = (await changeLarge(picture, { id, patches }))!;
    return () => pictures.addPhoto(changed);
  }
  if (photo && patches.every(isSolid)) {
    // Taking the patches in was a long enough task by itself.
    await idle();
    const pieces = await piecesOf(photo, patches, shortPauses());
    const changed = await withPieces(picture, pieces, id);
    return () => pictures.addChanged(changed, photo.with(pieces));
  }
  const version = await from.version();
  for (const patch of patches) await version.keepAhead(patch);
  if (!version.show()) await version.restore();
  return () => patchedVersion(version, patches);
}

function putPatch(context: CanvasRenderingContext2D, { x, y, w, h, data }: Patch): void {
  const { e, f } = context.getTransform();
  context.putImageData(new ImageData(data, w, h), x + e, y + f);
}

function patchedVersion(version: Version, patches: readonly Patch[]): PictureRef {
  const { of: canvas } = version;
  canvas.begin(version);
  for (const patch of patches) canvas.repaint(patch, (context) => putPatch(context, patch));
  return canvas.end();
}
