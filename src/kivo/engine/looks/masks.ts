/*
 * Turns a clip's masks into one texture that tells how much of the picture stays at each place.
 * maskOf takes the keyframed values at the frame, fits them into the picture and asks the kept
 * textures for a drawing of them. drawMasks lays the masks over each other in list order, each
 * drawn alone by drawMask, and turns the sum upside down for the GPU. Order matters, as
 * subtracting and intersecting act on what earlier masks left.
 */
import { clamp, radians } from "../../../base/maths.ts";
import { clipValueAt } from "../../model/evaluation/keyframes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { maskPath } from "../../model/records/keyframe.ts";
import type { ClipMask, MaskMode } from "../../model/records/look.ts";
import type { LookWork } from "./look-work.ts";

/**
 * Only these are looked up in keyframes; mode, points, inversion and corner radius stay as the
 * mask has them.
 */
const animated = ["x", "y", "w", "h", "feather", "opacity", "rot", "expand"] as const;

/**
 * Works on alpha: subtracting erases where the new mask is, intersecting erases where it isn't.
 */
const laidBy: { readonly [mode in MaskMode]: GlobalCompositeOperation } = {
  add: "source-over",
  subtract: "destination-out",
  intersect: "destination-in",
};

/** The masks with what their keyframes say at a frame of the timeline */
const masksAt = (clip: KivoClip, frame: number): ClipMask[] =>
  clip.masks.map((mask) => ({
    ...mask,
    ...Object.fromEntries(
      animated.map((field) => [field, clipValueAt(clip, maskPath(mask.id, field), mask[field], frame)]),
    ),
  }));

/** The mask in fractions of the whole picture, of whose middle it covers these shares */
function inPicture(mask: ClipMask, [across, down]: readonly [number, number]): ClipMask {
  // Shrinks around the middle: where the layer fills half the width, x of 0 becomes 0.25 and 1
  // becomes 0.75.
  const place = (x: number, y: number) => [0.5 + (x - 0.5) * across, 0.5 + (y - 0.5) * down] as const;
  const [x, y] = place(mask.x, mask.y);
  const points = mask.points.map((point) => place(...point));
  return { ...mask, x, y, w: mask.w * across, h: mask.h * down, points };
}

/** Where a clip's masks let its picture through, in the red channel; null for a clip without masks */
export function maskOf({ context, kept, subject }: LookWork, w: number, h: number): WebGLTexture | null {
  const { clip, frame, width, height, own } = subject;
  // drawMasks reads the first mask, so an empty list must end here.
  if (!clip.masks.length) return null;
  const shares = own ? ([own.w / width, own.h / height] as const) : ([1, 1] as const);
  const masks = masksAt(clip, frame).map((mask) => inPicture(mask, shares));
  // The second string holds the size and the masks as they are at this frame, so masks that stand
  // still give the same one from frame to frame.
  return kept.get(`mask:${clip.id}`, `${w}x${h}:${JSON.stringify(masks)}`, () => {
    const { gl } = context;
    const texture = context.texture();
    const canvas = drawMasks(masks, w, h, w / width, h / height);
    // drawMasks has turned the rows already; flipping here too would undo that.
    gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, false);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.R8, gl.RED, gl.UNSIGNED_BYTE, canvas);
    return texture;
  });
}

function newCanvas(w: number, h: number): [OffscreenCanvas, OffscreenCanvasRenderingContext2D] {
  const canvas = new OffscreenCanvas(w, h);
  return [canvas, canvas.getContext("2d") as OffscreenCanvasRenderingContext2D];
}

/** White where the picture stays, the lowest row first; `sx` and `sy` are pixels for each one of the layer. */
function drawMasks(
  masks: readonly ClipMask[],
  w: number,
  h: number,
  sx: number,
  sy: number,
): OffscreenCanvas {
  const [sum, together] = newCanvas(w, h);
  // A first mask that takes away, or keeps a part, begins with a full picture.
  together.fillStyle = "#fff";
  if (masks[0].mode !== "add") together.fillRect(0, 0, w, h);
  for (const mask of masks) {
    // A canvas ignores an alpha outside 0 to 1 and would keep the previous mask's.
    together.globalAlpha = clamp(mask.opacity, 0, 1);
    together.globalCompositeOperation = laidBy[mask.mode];
    together.drawImage(drawMask(mask, w, h, sx, sy), 0, 0);
  }
  const [canvas, context] = newCanvas(w, h);
  // A black ground turns alpha into brightness, as the texture takes only red: white at half alpha
  // becomes mid grey.
  context.fillRect(0, 0, w, h);
  // Puts row y at h - y, so the top of the layer ends up last.
  context.setTransform(1, 0, 0, -1, 0, h);
  context.drawImage(sum, 0, 0);
  return canvas;
}

function drawMask(mask: ClipMask, w: number, h: number, sx: number, sy: number): OffscreenCanvas {
  const [canvas, context] = newCanvas(w, h);
  const scale = Math.min(sx, sy);
  context.fillStyle = "#fff";
  // The feather is in pixels of the layer, so it is scaled like the picture, by the smaller of the
  // two factors.
  if (mask.feather > 0) context.filter = `blur(${(mask.feather * scale).toFixed(1)}px)`;
  context.fill(mask.type === "bezier" ? penPath(mask, w, h) : boxPath(mask, w, h, sx, sy));
  if (mask.invert) {
    // Otherwise the full rectangle would be blurred too, and fade at the picture's borders.
    context.filter = "none";
    // With a full rectangle, xor turns an alpha of a into 1 - a, soft edges included.
    context.globalCompositeOperation = "xor";
    context.fillRect(0, 0, w, h);
  }
  return canvas;
}

function penPath({ points }: ClipMask, w: number, h: number): Path2D {
  const path = new Path2D();
  // On an empty path the first lineTo only sets the starting point.
  for (const [x, y] of points) path.lineTo(x * w, y * h);
  path.closePath();
  return path;
}

function boxPath(mask: ClipMask, w: number, h: number, sx: number, sy: number): Path2D {
  // Expansion counts on both sides: a tenth of 320 pixels with 160 more at a scale of 1 is 32 +
  // 320 = 352. A negative one shrinks the box, down to one pixel.
  const across = mask.w * w + 2 * mask.expand * sx;
  const down = mask.h * h + 2 * mask.expand * sy;
  const shape = new Path2D();
  if (mask.type === "ellipse")
    shape.ellipse(0, 0, Math.max(1, across / 2), Math.max(1, down / 2), 0, 0, 2 * Math.PI);
  else
    shape.roundRect(
      -across / 2,
      -down / 2,
      Math.max(1, across),
      Math.max(1, down),
      Math.max(0, mask.radius * Math.min(sx, sy)),
    );
  // The shape is built around 0, 0, so it turns about its own middle before it is moved into
  // place.
  const placed = new Path2D();
  const turn = radians(mask.rot);
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  placed.addPath(shape, { a: cos, b: sin, c: -sin, d: cos, e: mask.x * w, f: mask.y * h });
  return placed;
}
