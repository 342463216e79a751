import { shortPauses } from "../../base/idle.ts";
import type { PictureRef, Rect } from "../../design/records/index.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas, pictureSize } from "../canvas.ts";
import { PaintedCanvas, Version } from "./painted-canvas.ts";

/** New pixels for a rectangle of a picture */
export interface Patch extends Rect {
  readonly data: Uint8ClampedArray<ArrayBuffer>;
}

/** Rows of a large picture that are copied at a time */
const bandPixels = 1_000_000;

/**
 * The picture as one version of many on a canvas, so that a change costs only what it touches. A photo is copied onto
 * one first, without holding up the page.
 */
export async function pictureVersion(source: PictureRef): Promise<Version> {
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

/** Changes of more pixels than this would hold up the page. */
const quickPixels = 4_000_000;

/** The canvas for a next version in which so many pixels differ, to be readied while they are worked out */
export async function readyCanvas(version: Version, pixels: number): Promise<HTMLCanvasElement | null> {
  return pixels > quickPixels ? copyOf(version.settled() ?? (await version.restore())) : null;
}

/**
 * Prepares the next version, which differs by these pixels: the returned call makes it. Where much changes it gets a
 * canvas of its own, as little would be shared.
 */
export async function nextVersion(
  version: Version,
  patches: readonly Patch[],
  ready: HTMLCanvasElement | null = null,
): Promise<() => PictureRef> {
  const changed = patches.reduce((sum, { w, h }) => sum + w * h, 0);
  if (!ready && changed <= quickPixels) {
    for (const patch of patches) await version.keepAhead(patch);
    if (!version.show()) await version.restore();
    return () => patchedVersion(version, patches);
  }
  const { width, height } = version.of;
  const canvas =
    ready ??
    (changed < width * height ? (await readyCanvas(version, changed))! : createCanvas(width, height));
  const pause = shortPauses();
  for (const patch of patches) {
    putPatch(context2D(canvas), patch);
    await pause();
  }
  const next = new PaintedCanvas(canvas, false, true).version;
  return () => pictures.addPainted(next);
}

const putPatch = (context: CanvasRenderingContext2D, { x, y, w, h, data }: Patch): void =>
  context.putImageData(new ImageData(data, w, h), x, y);

function patchedVersion(version: Version, patches: readonly Patch[]): PictureRef {
  const { of: canvas } = version;
  canvas.begin(version);
  for (const patch of patches) canvas.repaint(patch, (context) => putPatch(context, patch));
  return canvas.end();
}
