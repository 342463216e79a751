/*
 * Works out the crop frame's geometry and keeps no state. A crop has its centre in fractions of
 * the unturned photo, its size along the frame's own sides, and an angle in degrees; on the stage
 * the frame stays upright and the photo turns under it. For a drag, gripAt names what was pressed,
 * then draggedCrop takes the crop to stage pixels, changes it there and brings it back. Changes of
 * shape and angle work on the crop directly, with no stage.
 */
import { degrees, radians } from "../../base/maths.ts";
import type { Point } from "../../design/records/index.ts";
import {
  cropInsidePhoto,
  cropToRatio,
  fitCropInImage,
  type PhotoCrop,
  type PhotoSize,
} from "../../photo/edits/crop.ts";

export interface CropAspect {
  readonly id: string;
  readonly label: string;
  /** Width by height, as it shows; absent: free, or the photo's own */
  readonly ratio?: number;
}

const aspect = (w: number, h: number): CropAspect => ({
  id: `${w}:${h}`,
  label: `${w} : ${h}`,
  ratio: w / h,
});

/**
 * Neither of the first two rows has a ratio: "free" has none to keep, and that of "original"
 * depends on the photo and its turn, so aspectRatioFor works it out.
 */
export const cropAspects: readonly CropAspect[] = [
  { id: "free", label: "Free" },
  { id: "original", label: "Original" },
  aspect(1, 1),
  aspect(4, 5),
  aspect(5, 4),
  aspect(3, 2),
  aspect(2, 3),
  aspect(16, 9),
  aspect(9, 16),
];

/** The frame that is being set, and the row of `cropAspects` that holds it in shape */
export interface CropWork {
  readonly crop: PhotoCrop;
  readonly aspect: string;
}

/**
 * The nearest number of quarter turns: -93° gives -1, and the -3° left over count as
 * straightening.
 */
const quarters = (angle: number): number => Math.round(angle / 90);

/**
 * Undefined means that nothing holds the shape, as for "free" or an id that isn't in the list.
 * After an odd quarter turn the original's sides change places: 3000 by 2000 at 90° gives 2/3.
 */
export function aspectRatioFor(id: string, { angle }: PhotoCrop, photo: PhotoSize): number | undefined {
  if (id !== "original") return cropAspects.find((each) => each.id === id)?.ratio;
  return quarters(angle) % 2 ? photo.height / photo.width : photo.width / photo.height;
}

/**
 * w and h are fractions of different lengths, so w / h alone isn't the shape: half of each on 3000
 * by 2000 is 1.5, not 1.
 */
const pixelRatio = ({ w, h }: PhotoCrop, { width, height }: PhotoSize): number => (w * width) / (h * height);

export function withAspect({ crop }: CropWork, id: string, photo: PhotoSize): CropWork {
  const ratio = aspectRatioFor(id, crop, photo);
  return { aspect: id, crop: ratio ? cropToRatio(crop, photo, ratio) : crop };
}

/** The list follows a frame that was put on its side, else the next drag of a corner would snap it back. */
function followed(before: CropWork, crop: PhotoCrop, photo: PhotoSize): CropWork {
  if (before.aspect === "free") return { crop, aspect: "free" };
  const ratio = pixelRatio(crop, photo);
  // Half a percent is let through, since the ratio has been through several divisions. An id
  // without a ratio counts as 0 and never fits.
  const fits = (id: string) => Math.abs((aspectRatioFor(id, crop, photo) ?? 0) - ratio) < 0.005 * ratio;
  const named = cropAspects.filter((each) => each.ratio).map(({ id }) => id);
  // The row chosen before is tried first, so "original" stays chosen on a 3:2 photo although "3:2"
  // fits as well. A frame that fits no row becomes free.
  const found = [before.aspect, ...named, "original"].find(fits);
  return { crop, aspect: found ?? "free" };
}

/** Upright in place of lying, or the other way round */
export function swapped(work: CropWork, photo: PhotoSize): CropWork {
  return followed(work, cropToRatio(work.crop, photo, 1 / pixelRatio(work.crop, photo)), photo);
}

/** The same part of the photo, turned by a quarter */
export function turned(work: CropWork, photo: PhotoSize, way: 1 | -1): CropWork {
  const { cx, cy, w, h, angle } = work.crop;
  const { width, height } = photo;
  // Keeps the angle from -180 up to, but not including, 180: 170 and a quarter more gives 800 %
  // 360 - 180 = -100. The 540 keeps the left side of % from going negative.
  const next = ((angle + way * 90 + 540) % 360) - 180;
  // The sides change places in pixels, then become fractions again. The whole of a 3000 by 2000
  // photo gets w 2/3 and h 1.5; h may pass 1 because it now lies along the photo's width.
  const crop = { cx, cy, w: (h * height) / width, h: (w * width) / height, angle: next };
  return followed(work, fitCropInImage(crop, photo), photo);
}

/**
 * The tilt beyond the nearest quarter turn, in the slider's steps of 0.1: -87.5° shows as 2.5.
 */
export const straightenValue = ({ angle }: PhotoCrop): number =>
  Math.round((angle - quarters(angle) * 90) * 10) / 10;

/**
 * The value replaces the old tilt and isn't added to it: from 92°, a value of 5 gives 95°, not
 * 97°.
 */
export const straightened = (start: PhotoCrop, value: number, photo: PhotoSize): PhotoCrop =>
  fitCropInImage({ ...start, angle: quarters(start.angle) * 90 + value }, photo);

/** How the turned photo lies on the stage: its middle there, and stage pixels for one of its own */
export interface CropPlace {
  readonly centre: Point;
  readonly scale: number;
}

/** Free on either side of the turned photo */
const air = 45;

/**
 * Fits the box around the turned photo, not the photo itself. At 90° a 3000 by 2000 photo needs
 * 2000 by 3000, so on a stage of 1090 by 890 the scale is 800 / 3000.
 */
export function cropPlace({ angle }: PhotoCrop, photo: PhotoSize, stage: PhotoSize): CropPlace {
  const [cos, sin] = [Math.abs(Math.cos(radians(angle))), Math.abs(Math.sin(radians(angle)))];
  const wide = photo.width * cos + photo.height * sin;
  const high = photo.width * sin + photo.height * cos;
  const scale = Math.min((stage.width - 2 * air) / wide, (stage.height - 2 * air) / high);
  // A stage of 90 pixels or less would give a scale of zero or below, and the way back to the crop
  // divides by it.
  return { centre: { x: stage.width / 2, y: stage.height / 2 }, scale: Math.max(scale, 1e-6) };
}

export interface Frame {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/**
 * Turns about the origin. With y pointing down, a positive angle goes clockwise: (1, 0) by 90°
 * becomes (0, 1).
 */
const rotate = ({ x, y }: Point, angle: number): Point => {
  const [cos, sin] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
  return { x: x * cos - y * sin, y: x * sin + y * cos };
};

/** The upright frame on the stage */
export function frameOnStage(crop: PhotoCrop, { width, height }: PhotoSize, place: CropPlace): Frame {
  // Only the centre is turned along with the photo; the frame's sides stay level.
  const middle = rotate({ x: (crop.cx - 0.5) * width, y: (crop.cy - 0.5) * height }, crop.angle);
  const { centre, scale } = place;
  const [x, y] = [centre.x + middle.x * scale, centre.y + middle.y * scale];
  const [halfWidth, halfHeight] = [(crop.w * width * scale) / 2, (crop.h * height * scale) / 2];
  return { left: x - halfWidth, right: x + halfWidth, top: y - halfHeight, bottom: y + halfHeight };
}

/** "n", "se" and so on, or what a press beside the edges does */
export type CropGrip = string;

/** Pixels on either side of an edge's whole line */
const reach = 12;
/**
 * In stage pixels. It also stops an edge from passing the opposite one.
 */
const smallest = 20;

/**
 * The letters can be joined, as "n" and "w" to "nw", and sized looks for each of them. On a frame
 * so small that both edges are near, top and left win.
 */
export function gripAt({ x, y }: Point, { left, top, right, bottom }: Frame): CropGrip {
  const near = (at: number, edge: number) => Math.abs(at - edge) <= reach;
  const vertical = near(y, top) ? "n" : near(y, bottom) ? "s" : "";
  const horizontal = near(x, left) ? "w" : near(x, right) ? "e" : "";
  if (vertical || horizontal) return vertical + horizontal;
  return x > left && x < right && y > top && y < bottom ? "move" : "rotate";
}

/**
 * What held when the pointer went down. It has to stay the same through the drag, since the new
 * frame is measured from it and not from the last move.
 */
export interface CropPress {
  readonly grip: CropGrip;
  readonly at: Point;
  readonly crop: PhotoCrop;
  readonly place: CropPlace;
  readonly ratio: number | undefined;
}

/** The frame as the pointer drags it, always from that of the press; null where it would leave the photo. */
export function draggedCrop(press: CropPress, to: Point, photo: PhotoSize): PhotoCrop | null {
  const { grip, at, crop, place, ratio } = press;
  const frame = frameOnStage(crop, photo, place);
  if (grip === "rotate") {
    const middle = { x: (frame.left + frame.right) / 2, y: (frame.top + frame.bottom) / 2 };
    const bearing = (point: Point) => degrees(Math.atan2(point.y - middle.y, point.x - middle.x));
    // Takes the short way round: from 179° to -179° is a turn of 2°, not of -358°.
    const turn = ((bearing(to) - bearing(at) + 540) % 360) - 180;
    // A turn shrinks the frame to fit, where other grips give null.
    return fitCropInImage({ ...crop, angle: Math.round((crop.angle + turn) * 10) / 10 }, photo);
  }
  const next =
    grip === "move" ? movedCrop(press, to, photo) : placedCrop(press, sized(frame, grip, to, ratio), photo);
  return cropInsidePhoto(next, photo) ? next : null;
}

function movedCrop({ at, crop, place }: CropPress, to: Point, { width, height }: PhotoSize): PhotoCrop {
  // The shift is turned back by the crop's angle because cx and cy run along the photo's own
  // sides: at 90°, a drag to the right lowers cy.
  const way = rotate({ x: (to.x - at.x) / place.scale, y: (to.y - at.y) / place.scale }, -crop.angle);
  return { ...crop, cx: crop.cx + way.x / width, cy: crop.cy + way.y / height };
}

/**
 * The way back from frameOnStage, with its steps undone in reverse order. Both need the same
 * place, or the frame would jump.
 */
function placedCrop({ crop, place }: CropPress, frame: Frame, { width, height }: PhotoSize): PhotoCrop {
  const { centre, scale } = place;
  const middle = rotate(
    {
      x: ((frame.left + frame.right) / 2 - centre.x) / scale,
      y: ((frame.top + frame.bottom) / 2 - centre.y) / scale,
    },
    -crop.angle,
  );
  return {
    cx: 0.5 + middle.x / width,
    cy: 0.5 + middle.y / height,
    w: (frame.right - frame.left) / scale / width,
    h: (frame.bottom - frame.top) / scale / height,
    angle: crop.angle,
  };
}

/**
 * Moves the gripped edges, then mends the other side if a ratio holds. The corner or edge opposite
 * the grip stays put.
 */
function sized(frame: Frame, grip: CropGrip, to: Point, ratio: number | undefined): Frame {
  let { left, top, right, bottom } = frame;
  if (grip.includes("w")) left = Math.min(to.x, right - smallest);
  if (grip.includes("e")) right = Math.max(to.x, left + smallest);
  if (grip.includes("n")) top = Math.min(to.y, bottom - smallest);
  if (grip.includes("s")) bottom = Math.max(to.y, top + smallest);
  if (!ratio) return { left, top, right, bottom };
  const [width, height] = [right - left, bottom - top];
  const isCorner = grip.length === 2;
  // A corner follows whichever side asks for the larger frame. A single edge decides by itself:
  // dragged by "n" to a height of 200 at ratio 1.5, the frame becomes 300 wide.
  const followsHeight = isCorner ? height * ratio > width : grip === "n" || grip === "s";
  if (followsHeight) {
    const wide = height * ratio;
    // With an edge gripped, the other side grows or shrinks evenly about its middle.
    if (!isCorner) left = (left + right - wide) / 2;
    else if (grip.includes("w")) left = right - wide;
    return { left, top, right: left + wide, bottom };
  }
  const high = width / ratio;
  if (!isCorner) top = (top + bottom - high) / 2;
  else if (grip.includes("n")) top = bottom - high;
  return { left, top, right, bottom: top + high };
}
