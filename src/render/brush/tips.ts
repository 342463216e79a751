/*
 * Builds the white masks that a brush presses onto the canvas, and coloured copies of them. A mask
 * passes through up to three stages: `brushTipFor` draws or loads it at full size, `tipForSize`
 * swaps it for a shrunken one when the dab is small, and `tintedTip` colours the result. Each
 * stage extends the key of the one before, so a key must name everything that shaped its pixels.
 * The masks share one cache and the tinted copies have another; both are filled through
 * `cacheCanvas`, and their canvases are shared, so nobody may paint on one after it is stored.
 */
import { clamp } from "../../base/maths.ts";
import { createPassingMap, type PassingMap } from "../../base/passing-map.ts";
import type { BrushPreset, BrushTipShape } from "../../design/records/index.ts";
import { context2D, createCanvas, pictureSize } from "../canvas.ts";
import { watchCanvasContextLoss } from "../context-loss.ts";
import type { ImageCache } from "../image-cache.ts";
import { cellHash } from "../photo/colour.ts";

type Context = CanvasRenderingContext2D;

export interface BrushTipPicture {
  /**
   * Later stages append to it: "star 80 0" becomes "star 80 0 /3 4" once shrunk, then gets the
   * colour for its tinted copy.
   */
  readonly key: string;
  readonly canvas: HTMLCanvasElement;
  /** Has one clean outline, no texture */
  readonly even: boolean;
  /** False while a picture tip is on its way and a round one stands in */
  readonly ready: boolean;
}

/** How many canvases are kept, and for how many milliseconds after the last stroke with them */
const count = 200;
const patience = 10_000;

/**
 * Full-size, shrunken and picture masks together; the many colours of a jittering brush fill only
 * the other map.
 */
const tipCache = createPassingMap<HTMLCanvasElement>(count, patience);
const tintedTipCache = createPassingMap<HTMLCanvasElement>(count, patience);

const side = 128;
const centre = side / 2;
/**
 * Two pixels short of the border, so that the outline has room to fade.
 */
const radius = 62;

/** White on nothing: what the brush leaves where it touches. */
export function brushTipFor(
  { tip, spacing, followStroke }: BrushPreset,
  images: ImageCache,
): BrushTipPicture {
  // Steps of five keep the number of distinct tips low: 83 becomes 85.
  const hardness = Math.round(tip.hardness / 5) * 5;
  // A hair that is drawn along leaves a line: it has to reach from one dab to the next.
  const reach = tip.shape === "bristle" && followStroke ? Math.min(radius / 2, (spacing / 100) * side) : 0;
  const drawn = (shape: BrushTipShape) => {
    // `reach` is part of the key because it changes the hairs: a spacing of 10 gives 12.8 pixels.
    // For other shapes it is 0.
    const key = `${shape} ${hardness} ${reach}`;
    const canvas = tipCache.get(key) ?? cacheCanvas(tipCache, key, drawTipShape(shape, hardness, reach));
    return { key, canvas, even: shape !== "chalk" };
  };
  // An image tip without a source has nothing to wait for: it is drawn round and counts as ready.
  if (tip.shape !== "image" || !tip.src) return { ...drawn(tip.shape), ready: true };
  const picture = images.get(tip.src);
  // Nothing is stored under the picture's own key yet, so a later call finds the picture once it
  // has loaded.
  if (!picture) return { ...drawn("round"), ready: false };
  const key = `image ${tip.src}`;
  return {
    key,
    canvas: tipCache.get(key) ?? cacheCanvas(tipCache, key, pictureTipMask(picture)),
    even: false,
    ready: true,
  };
}

/**
 * The tip made for small dabs, so that their outlines are smooth. `side` is the dab's in pixels, `overlap` how many
 * dabs of the stroke cover a place at its edge: each gives only its share there, or their sum would be jagged.
 */
export function tipForSize(tip: BrushTipPicture, side: number, overlap: number): BrushTipPicture {
  // Half octaves, with `side` the dab's, not the constant above. A dab of 40 pixels gives floor(2
  // * log2(128 / 40)) = 3 and a tip 46 wide: never smaller than the dab, so it is not blown up.
  // Above about 90 pixels the full tip serves.
  const steps = Math.floor(2 * Math.log2(tip.canvas.width / side));
  if (!tip.even || steps <= 0) return tip;
  // Powers of two from 1 to 32 keep the variants few: an overlap of 5 counts as 4, anything below
  // 1 as 1.
  const share = 2 ** clamp(Math.round(Math.log2(overlap)), 0, 5);
  const key = `${tip.key} /${steps} ${share}`;
  const width = Math.ceil(tip.canvas.width / 2 ** (steps / 2));
  const canvas = tipCache.get(key) ?? cacheCanvas(tipCache, key, shrunkTip(tip.canvas, width, share));
  return { ...tip, key, canvas };
}

/** The mean of what lies in each pixel once so many dabs have covered it, shared among them. */
function shrunkTip(from: HTMLCanvasElement, width: number, overlap: number): HTMLCanvasElement {
  // What counts is the paint after `overlap` dabs. Each source pixel's final cover is spread by
  // area over the smaller pixels, then turned back into the alpha of one dab.
  const { data } = context2D(from).getImageData(0, 0, from.width, from.width);
  const covered = new Float32Array(width * width);
  const scale = width / from.width;
  for (let y = 0; y < from.width; y++) {
    for (let x = 0; x < from.width; x++) {
      const left = 1 - data[4 * (y * from.width + x) + 3] / 255;
      if (left === 1) continue;
      const cover = (1 - left ** overlap) * scale * scale;
      // At a scale of at most 1 a source pixel touches no more than two columns and two rows. At
      // width 91, pixel 1 spans 0.71 to 1.42, so 59% of it goes to the next column.
      const [column, row] = [Math.floor(x * scale), Math.floor(y * scale)];
      // The part of it that reaches into the next column or row
      const across = Math.max(0, (x + 1) * scale - column - 1) / scale;
      const down = Math.max(0, (y + 1) * scale - row - 1) / scale;
      const at = row * width + column;
      covered[at] += cover * (1 - across) * (1 - down);
      if (across) covered[at + 1] += cover * across * (1 - down);
      if (down) covered[at + width] += cover * (1 - across) * down;
      if (across && down) covered[at + width + 1] += cover * across * down;
    }
  }
  const canvas = createCanvas(width, width);
  const pixels = new ImageData(width, width);
  covered.forEach((cover, at) => {
    // Undoes the stacking: a pixel half covered after 4 dabs gets 1 - 0.5 ** (1 / 4) = 0.16 for
    // each. Without the cap, a sum rounded to just above 1 would give the root of a negative
    // number, NaN.
    const alpha = 1 - (1 - Math.min(1, cover)) ** (1 / overlap);
    pixels.data.set([255, 255, 255, Math.round(255 * alpha)], 4 * at);
  });
  context2D(canvas).putImageData(pixels, 0, 0);
  return canvas;
}

/** The tip in one colour. */
export function tintedTip({ key, canvas }: BrushTipPicture, colour: string): HTMLCanvasElement {
  const tintedKey = `${key} ${colour}`;
  const known = tintedTipCache.get(tintedKey);
  if (known) return known;
  const tinted = createCanvas(canvas.width, canvas.height);
  const context = context2D(tinted);
  context.drawImage(canvas, 0, 0);
  // Keeps the mask's alpha and replaces its colour, so only the alpha of a tip ever matters.
  context.globalCompositeOperation = "source-in";
  context.fillStyle = colour;
  context.fillRect(0, 0, canvas.width, canvas.height);
  return cacheCanvas(tintedTipCache, tintedKey, tinted);
}

/** Keeps the canvas until its content is lost. */
export function cacheCanvas(
  map: PassingMap<HTMLCanvasElement>,
  key: string,
  canvas: HTMLCanvasElement,
): HTMLCanvasElement {
  map.set(key, canvas);
  watchCanvasContextLoss(canvas, () => {
    // The key may hold a newer canvas by now, which must stay.
    if (map.get(key) === canvas) map.delete(key);
  });
  return canvas;
}

function drawTipShape(shape: BrushTipShape, hardness: number, reach: number): HTMLCanvasElement {
  const canvas = createCanvas(side, side);
  const context = context2D(canvas);
  context.fillStyle = "white";
  // 1 is the hardest, 0 the softest. Below 0.98 a white shadow blurs the outline, by 28 pixels at
  // hardness 50; shapes that soften in their own way switch it off.
  const softness = hardness / 100;
  if (softness < 0.98) {
    context.shadowColor = "white";
    context.shadowBlur = radius * (1 - softness) * 0.9;
  }
  switch (shape) {
    case "square": {
      // Draws the square in to make room for the blur: 15.5 pixels on each side at hardness 50.
      const inset = radius * (1 - softness) * 0.5;
      context.fillRect(2 + inset, 2 + inset, side - 4 - 2 * inset, side - 4 - 2 * inset);
      break;
    }
    case "chalk":
      drawChalk(context, softness);
      break;
    case "spatter":
      drawSpatter(context);
      break;
    case "bristle":
      drawBristles(context, reach);
      break;
    case "star":
      fillStar(context, 5, 0.42);
      break;
    case "sparkle":
      fillStar(context, 4, 0.16);
      break;
    case "heart":
      drawHeart(context);
      break;
    case "leaf":
      drawLeaf(context);
      break;
    default:
      drawRound(context, softness);
  }
  return canvas;
}

function drawRound(context: Context, softness: number): void {
  const gradient = context.createRadialGradient(centre, centre, 0, centre, centre, radius);
  gradient.addColorStop(0, "white");
  // Solid up to this share of the radius, then fading; kept off both ends so that the rim always
  // has a fade.
  gradient.addColorStop(Math.min(0.99, Math.max(0.01, softness)), "white");
  gradient.addColorStop(1, "transparent");
  context.shadowColor = "transparent";
  context.fillStyle = gradient;
  context.beginPath();
  context.arc(centre, centre, radius, 0, 2 * Math.PI);
  context.fill();
}

function drawChalk(context: Context, softness: number): void {
  const picture = context.createImageData(side, side);
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      const away = Math.hypot(x - centre, y - centre) / radius;
      if (away > 1) continue;
      const firm = 0.7 * softness;
      const cover = away < firm ? 1 : 1 - (away - firm) / (1 - firm + 0.001);
      // Fine grain for each pixel mixed with blocks of 4 by 4, so that the grains clump.
      const noise = 0.7 * cellHash(x, y, 5) + 0.3 * cellHash(x >> 2, y >> 2, 6);
      // Thinner cover lets fewer grains through, and fainter ones. At hardness 50 and 0.675 of the
      // radius, cover is 0.5: noise below 0.48 stays, with alpha 179.
      if (noise < 0.95 * cover)
        picture.data.set([255, 255, 255, 255 * Math.min(1, 1.4 * cover)], (y * side + x) * 4);
    }
  }
  context.putImageData(picture, 0, 0);
}

function drawSpatter(context: Context): void {
  context.shadowColor = "transparent";
  for (let dot = 0; dot < 34; dot++) {
    // The hashes take the dot's number, not the stroke's seed, so one cached tip serves all
    // strokes.
    const angle = cellHash(dot, 1, 9) * 2 * Math.PI;
    const distance = cellHash(dot, 2, 9) ** 0.7 * 0.92 * radius;
    context.beginPath();
    context.arc(
      centre + Math.cos(angle) * distance,
      centre + Math.sin(angle) * distance,
      1.5 + cellHash(dot, 3, 9) ** 3 * 0.32 * radius,
      0,
      2 * Math.PI,
    );
    context.fill();
  }
}

function drawBristles(context: Context, reach: number): void {
  context.shadowColor = "transparent";
  const hairs = 22;
  for (let hair = 0; hair < hairs; hair++) {
    const x = centre + (cellHash(hair, 7, 3) - 0.5) * 10;
    // Hairs lie along x, the stroke's direction when the tip follows it, and are stacked about 5.5
    // pixels apart.
    const y = 6 + (hair / (hairs - 1)) * 116 + (cellHash(hair, 4, 3) - 0.5) * 4;
    const thickness = 1.4 + 3.6 * cellHash(hair, 5, 3);
    context.globalAlpha = 0.45 + 0.55 * cellHash(hair, 6, 3);
    context.beginPath();
    context.ellipse(x, y, Math.max(reach, 1.6 * thickness), thickness, 0, 0, 2 * Math.PI);
    context.fill();
  }
}

function fillStar(context: Context, points: number, inner: number): void {
  context.beginPath();
  for (let corner = 0; corner < 2 * points; corner++) {
    // Starts at the top; odd corners fall on the inner radius.
    const angle = -Math.PI / 2 + (corner * Math.PI) / points;
    const reach = corner % 2 ? inner * radius : radius;
    context.lineTo(centre + Math.cos(angle) * reach, centre + Math.sin(angle) * reach);
  }
  context.fill();
}

function drawHeart(context: Context): void {
  const at = (fraction: number) => fraction * side;
  context.beginPath();
  // From the lower point up the left side to the notch, and back down the mirrored right side.
  context.moveTo(centre, at(0.86));
  context.bezierCurveTo(at(0.06), at(0.52), at(0.2), at(0.1), centre, at(0.3));
  context.bezierCurveTo(at(0.8), at(0.1), at(0.94), at(0.52), centre, at(0.86));
  context.fill();
}

function drawLeaf(context: Context): void {
  context.beginPath();
  context.moveTo(centre, 4);
  context.quadraticCurveTo(118, centre, centre, 124);
  context.quadraticCurveTo(10, centre, centre, 4);
  context.fill();
  // The vein is cut out; with the shadow still on, its blur would erase a wider band.
  context.shadowColor = "transparent";
  context.globalCompositeOperation = "destination-out";
  context.lineWidth = 2.4;
  context.beginPath();
  context.moveTo(centre, 12);
  context.lineTo(centre, 116);
  context.stroke();
}

/** A picture with transparency paints with what is there, an opaque one with its dark parts. */
function pictureTipMask(picture: NonNullable<ReturnType<ImageCache["get"]>>): HTMLCanvasElement {
  const edge = 256;
  const canvas = createCanvas(edge, edge);
  const context = context2D(canvas);
  const { w, h } = pictureSize(picture);
  const scale = Math.min(edge / w, edge / h);
  context.drawImage(picture, (edge - w * scale) / 2, (edge - h * scale) / 2, w * scale, h * scale);
  const pixels = context.getImageData(0, 0, edge, edge);
  const { data } = pixels;
  let opaque = true;
  // Looks at every seventh pixel and stops at the first that is clearly see-through.
  for (let at = 3; at < data.length && opaque; at += 28) opaque = data[at] >= 250;
  for (let at = 0; at < data.length; at += 4) {
    // Must read the colours before the next line whitens them: black gives 255, white 0.
    if (opaque) data[at + 3] = 255 - luminance(data, at);
    data[at] = data[at + 1] = data[at + 2] = 255;
  }
  context.putImageData(pixels, 0, 0);
  return canvas;
}

/**
 * `at` is the index of the red byte; the weights add up to 1, so the result stays within 0..255.
 */
export const luminance = (data: Uint8ClampedArray, at: number): number =>
  0.2126 * data[at] + 0.7152 * data[at + 1] + 0.0722 * data[at + 2];
