import { clamp } from "../../base/maths.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments, PixelPicture } from "../../design/records/index.ts";
import type { LookEdits } from "../../photo/presets/photo-presets.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import { luminance } from "../../render/photo/colour.ts";
import { applyRecipe, gradeRecipe } from "../../render/photo/grade-recipe.ts";
import type { DecodedPicture } from "../../store/pictures.ts";

/** How many pixels have each value 0..255, of red, green, blue and of lightness */
export interface Tones {
  readonly r: Uint32Array;
  readonly g: Uint32Array;
  readonly b: Uint32Array;
  readonly l: Uint32Array;
}

/** Pixels on the long side of what tones are counted on */
const previewSide = 220;

/** A copy that is no longer than that; never enlarged */
export function scalePictureToFit(picture: DecodedPicture, longest: number): HTMLCanvasElement {
  const { w, h } = pictureSize(picture);
  const scale = Math.min(1, longest / Math.max(w, h));
  const context = context2D(
    createCanvas(Math.max(1, Math.round(w * scale)), Math.max(1, Math.round(h * scale))),
  );
  const { canvas } = context;
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

export function previewPixels(picture: DecodedPicture): PixelPicture {
  const canvas = scalePictureToFit(picture, previewSide);
  return context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
}

/** `width`: artboard pixels that the picture takes across */
export function tonesOf(preview: PixelPicture, edits: LookEdits, width: number): Tones {
  const { width: wide, height } = preview;
  const pixels = { width: wide, height, data: preview.data.slice() };
  applyRecipe(pixels, gradeRecipe(edits, wide / Math.max(1, width)));
  return countTones(pixels);
}

/** Transparent pixels don't count. */
function countTones({ data }: Pick<PixelPicture, "data">): Tones {
  const count = () => new Uint32Array(256);
  const tones = { r: count(), g: count(), b: count(), l: count() };
  for (let at = 0; at < data.length; at += 4) {
    if (!data[at + 3]) continue;
    const [r, g, b] = [data[at]!, data[at + 1]!, data[at + 2]!];
    tones.r[r]! += 1;
    tones.g[g]! += 1;
    tones.b[b]! += 1;
    tones.l[Math.round(luminance(r, g, b))]! += 1;
  }
  return tones;
}

/** What automatic tone sets by itself: it is measured without them, so that a second press changes nothing. */
const withoutTone = (adjustments: Adjustments = {}): Adjustments => {
  const { exposure, contrast, blackPoint, whites, vibrance } = defaultAdjustments();
  return { ...adjustments, ...({ exposure, contrast, blackPoint, whites, vibrance } as Adjustments) };
};

/** From this value on nothing of a sky can be told apart. */
const blown = 245;
/** Of all pixels: what may be lost there to a lighter picture, such as lamps and glints */
const mostLost = 0.01;

/**
 * Brings the middle tone to the middle and spreads the rest, but no further than bright skies bear it. `width` as for
 * `tonesOf`
 */
export function autoTone(preview: PixelPicture, edits: LookEdits, width: number): Adjustments {
  const adjustments = withoutTone(edits.adjustments);
  const tonesWith = (tone: Adjustments) =>
    tonesOf(preview, { ...edits, adjustments: { ...adjustments, ...tone } }, width);
  const tones = tonesWith({});
  const wanted = spreadTone(tones, edits.adjustments?.vibrance);
  const lostNow = brightShare(tones);
  const eased = (strength: number): Adjustments => ({
    ...wanted,
    exposure: Math.round(Math.min(wanted.exposure, wanted.exposure * strength)),
    contrast: Math.round(Math.min(wanted.contrast, 100 + (wanted.contrast - 100) * strength)),
    whites: Math.round(wanted.whites * strength),
  });
  const spares = (strength: number) => brightShare(tonesWith(eased(strength))) <= lostNow + mostLost;
  if (spares(1)) return wanted;
  let [least, most] = [0, 1];
  for (let step = 0; step < 5; step++) {
    const middle = (least + most) / 2;
    if (spares(middle)) least = middle;
    else most = middle;
  }
  return eased(least);
}

const countFrom = (counts: Uint32Array, from: number): number =>
  counts.subarray(from).reduce((sum, count) => sum + count, 0);

const brightShare = ({ l }: Tones): number => countFrom(l, blown) / Math.max(1, countFrom(l, 0));

function spreadTone({ l }: Tones, vibrance = 0) {
  const all = countFrom(l, 0);
  const below = (share: number): number => {
    let sum = 0;
    const found = l.findIndex((count) => (sum += count) >= all * share);
    return found < 0 ? 255 : found;
  };
  const [low, middle, high] = [below(0.005), below(0.5), below(0.995)];
  const within = (value: number, from: number, to: number) => clamp(Math.round(value), from, to);
  return {
    exposure: within(((128 - middle) / 128) * 70, -60, 60),
    contrast: within(100 + (220 - (high - low)) / 4, 90, 140),
    blackPoint: within(low / 3, 0, 30),
    whites: within((255 - high) / 3, 0, 40),
    vibrance: Math.max(vibrance, 12),
  };
}
