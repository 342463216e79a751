import { clamp, lerp, radians } from "../../base/maths.ts";

/**
 * The frame that is kept, in fractions 0..1 of the unturned photo's width and height: a frame with `w` = `h` on a 3:2
 * photo is not square. The photo shows turned by `angle` degrees, so the frame lies at minus `angle` on it; quarter
 * turns are part of the angle, and of a photo on its side one measure may be above 1.
 */
export interface PhotoCrop {
  readonly cx: number;
  readonly cy: number;
  readonly w: number;
  readonly h: number;
  readonly angle: number;
}

/** Pixels, upright and unturned */
export interface PhotoSize {
  readonly width: number;
  readonly height: number;
}

export const identityCrop: PhotoCrop = { cx: 0.5, cy: 0.5, w: 1, h: 1, angle: 0 };

export function isCropped(crop?: PhotoCrop | null): crop is PhotoCrop {
  if (!crop) return false;
  const { cx, cy, w, h, angle } = crop;
  const frame = [w - 1, h - 1, cx - 0.5, cy - 0.5];
  return frame.some((difference) => Math.abs(difference) > 0.0001) || Math.abs(angle) > 0.001;
}

/** Whether all corners of the turned frame lie on the photo; tolerance in pixels */
export function cropInsidePhoto(crop: PhotoCrop, photo: PhotoSize, tolerance = 0.5): boolean {
  const { width, height } = photo;
  const cos = Math.cos(radians(-crop.angle));
  const sin = Math.sin(radians(-crop.angle));
  const halfWidth = (crop.w * width) / 2;
  const halfHeight = (crop.h * height) / 2;
  // The opposite corners reach equally far to the other side.
  const reachX = Math.max(
    Math.abs(halfWidth * cos - halfHeight * sin),
    Math.abs(halfWidth * cos + halfHeight * sin),
  );
  const reachY = Math.max(
    Math.abs(halfWidth * sin + halfHeight * cos),
    Math.abs(halfWidth * sin - halfHeight * cos),
  );
  return (
    crop.cx * width - reachX >= -tolerance &&
    crop.cx * width + reachX <= width + tolerance &&
    crop.cy * height - reachY >= -tolerance &&
    crop.cy * height + reachY <= height + tolerance
  );
}

/** The largest `w` and `h` of any frame: those of the whole photo, also when it lies on its side */
function largestFrame({ angle }: PhotoCrop, { width, height }: PhotoSize): { w: number; h: number } {
  const isOnItsSide = Math.round(angle / 90) % 2 !== 0;
  return isOnItsSide ? { w: height / width, h: width / height } : { w: 1, h: 1 };
}

/** The crop moved towards the middle of the photo and made smaller until it lies on it. */
export function fitCropInImage(crop: PhotoCrop, photo: PhotoSize): PhotoCrop {
  const largest = largestFrame(crop, photo);
  const excess = Math.max(1, crop.w / largest.w, crop.h / largest.h);
  const whole: PhotoCrop = {
    cx: clamp(crop.cx, 0, 1),
    cy: clamp(crop.cy, 0, 1),
    w: Math.max(0.01, crop.w / excess),
    h: Math.max(0.01, crop.h / excess),
    angle: crop.angle,
  };
  if (cropInsidePhoto(whole, photo)) return whole;
  for (const shift of [0, 0.25, 0.5, 0.75, 1]) {
    const moved = { ...whole, cx: lerp(whole.cx, 0.5, shift), cy: lerp(whole.cy, 0.5, shift) };
    const scaled = (scale: number): PhotoCrop => ({ ...moved, w: whole.w * scale, h: whole.h * scale });
    let inside = 0;
    let outside = 1;
    for (let round = 0; round < 24; round++) {
      const middle = (inside + outside) / 2;
      if (cropInsidePhoto(scaled(middle), photo)) inside = middle;
      else outside = middle;
    }
    // A frame that would all but vanish at its place is better off nearer the middle.
    if (inside > 0.2 || shift === 1) return scaled(inside);
  }
  return whole;
}

/**
 * A crop that was made on another photo, with the same share of this one. A frame of the photo's own shape, such as a
 * straightened one, takes on the shape of this photo; any other keeps its own, or a square would be none here.
 */
export function cropForPhoto(crop: PhotoCrop, from: PhotoSize, photo: PhotoSize): PhotoCrop {
  const proportion = photo.width / photo.height;
  if (Math.abs((from.height / from.width) * proportion - 1) < sameShape) return fitCropInImage(crop, photo);
  const [before, now] = [largestFrame(crop, from), largestFrame(crop, photo)];
  const [wide, high] = [crop.w / before.w, crop.h / before.h];
  if (Math.abs(wide / high - 1) < sameShape)
    return fitCropInImage({ ...crop, w: wide * now.w, h: high * now.h }, photo);
  const ratio = (crop.w * from.width) / (crop.h * from.height);
  const h = Math.sqrt((crop.w * crop.h * proportion) / ratio);
  return fitCropInImage({ ...crop, w: (crop.w * crop.h) / h, h }, photo);
}

/** Cameras differ by a few pixels, and drawn frames are rounded. */
const sameShape = 0.01;

/** The largest frame of that ratio (width by height, as it will show) about the crop's centre */
export function cropToRatio(crop: PhotoCrop, photo: PhotoSize, ratio: number): PhotoCrop {
  const w = ratio / photo.width;
  const h = 1 / photo.height;
  const largest = largestFrame(crop, photo);
  const beyond = 4 / Math.max(w / largest.w, h / largest.h);
  return fitCropInImage({ ...crop, w: w * beyond, h: h * beyond }, photo);
}

/** Pixels of the cropped photo */
export function cropBoardSize(crop: PhotoCrop, { width, height }: PhotoSize): { w: number; h: number } {
  return {
    w: Math.max(1, Math.round(crop.w * width)),
    h: Math.max(1, Math.round(crop.h * height)),
  };
}

/** The box of the whole photo, in percent of a page of the frame's size, which cuts off the rest */
export function cropPlacement(crop: PhotoCrop, photo: PhotoSize) {
  const { width, height } = photo;
  const board = cropBoardSize(crop, photo);
  const cos = Math.cos(radians(crop.angle));
  const sin = Math.sin(radians(crop.angle));
  const dx = (crop.cx - 0.5) * width;
  const dy = (crop.cy - 0.5) * height;
  const centreX = board.w / 2 - (dx * cos - dy * sin);
  const centreY = board.h / 2 - (dx * sin + dy * cos);
  return {
    board,
    x: ((centreX - width / 2) / board.w) * 100,
    y: ((centreY - height / 2) / board.h) * 100,
    w: (width / board.w) * 100,
    h: (height / board.h) * 100,
    rotation: crop.angle,
  };
}
