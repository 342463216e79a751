/*
 * Turns a picture, its mask and painted marks into a matte with matching pixels, inside a worker.
 * The estimate is looked up by the task's key or worked out once, and the finish is applied anew
 * for each task. Cleaning changes the colours of partly covered band pixels, and those of the
 * whole picture as patches if one is given. Kept estimates serve later tasks, so results are
 * written to copies.
 */
import { answerRequests } from "../../base/worker-pool.ts";
import type { PixelPicture, Rect } from "../../design/records/index.ts";
import type { Patch } from "../../render/paint/patch.ts";
import { canvasFrom, type PictureForWorker } from "../../store/picture-for-worker.ts";
import {
  cleaned,
  type EdgeEstimate,
  type EdgeSettings,
  edgeMarks,
  estimateEdge,
  finishEdge,
  isMixed,
} from "./refine-edge.ts";

export interface EdgeTask {
  /** The picture without its mask, and with it */
  readonly colour: ImageBitmap;
  readonly masked: ImageBitmap;
  /** What was painted, on a grid over the picture */
  readonly marks: { readonly data: Uint8Array; readonly w: number; readonly h: number };
  readonly settings: EdgeSettings;
  /** Equal for tasks that differ only in the finish */
  readonly key: string;
  /** The whole picture, and where the others lie in it, when its colours are to be cleaned */
  readonly whole?: { readonly picture: PictureForWorker; readonly frame: Rect } | undefined;
}

export interface RefinedEdge {
  readonly width: number;
  readonly height: number;
  /** Colours as they are seen, with the matte as alpha */
  readonly pixels: Uint8ClampedArray<ArrayBuffer>;
  readonly band: Uint8Array<ArrayBuffer>;
  /** Pixels of the whole picture that have changed */
  readonly patches: readonly Patch[];
}

/** The last few, for as long as only the finish changes */
const estimates = new Map<string, { found: EdgeEstimate; picture: PixelPicture }>();
const kept = 2;

answerRequests<EdgeTask, RefinedEdge>(
  async ({ colour, masked, marks, settings, key, whole }) => {
    const { width, height } = colour;
    // A hit skips the reading of bitmaps and marks altogether, so whatever changes the estimate
    // has to change the key.
    let known = estimates.get(key);
    if (!known) {
      const picture = pixelsOf(colour);
      const { data } = pixelsOf(masked);
      const alpha = new Float32Array(width * height);
      // Only alpha is taken from the masked picture; a fully transparent pixel there has no colour
      // left to read.
      for (let i = 0; i < alpha.length; i++) alpha[i] = data[4 * i + 3] / 255;
      known = { picture, found: estimateEdge(picture, alpha, enlarged(marks, width, height), settings) };
    }
    colour.close();
    masked.close();
    // A Map keeps the order of insertion, so deleting and setting again makes this key the newest.
    // With A and B kept, using A and then adding C drops B.
    estimates.delete(key);
    estimates.set(key, known);
    for (const old of [...estimates.keys()].slice(0, -kept)) estimates.delete(old);

    const { picture, found } = known;
    const alpha = finishEdge(found, settings);
    const strength = settings.decontaminate / 100;
    const pixels = new Uint8ClampedArray(picture.data);
    for (let i = 0; i < alpha.length; i++) {
      if (strength && found.band[i] && isMixed(alpha[i]))
        for (let channel = 0; channel < 3; channel++) {
          // These are the colours estimated for this very pixel, so the cleaning needs no look at
          // its neighbours.
          const [front, back] = [found.front[channel][i], found.back[channel][i]];
          pixels[4 * i + channel] =
            255 * cleaned(pixels[4 * i + channel] / 255, alpha[i], front, back, strength);
        }
      pixels[4 * i + 3] = 255 * alpha[i];
    }
    const patches =
      whole && strength ? cleanWhole(canvasFrom(whole.picture), whole.frame, found, alpha, strength) : [];
    // Closed after the cleaning has read it, and also when strength is 0 and nobody did.
    whole?.picture.close();
    // The band is copied because its buffer is listed for transfer below, and a transferred buffer
    // would leave the kept estimate with an empty one.
    return { width, height, pixels, band: found.band.slice(), patches };
  },
  ({ pixels, band, patches }) => [pixels.buffer, band.buffer, ...patches.map(({ data }) => data.buffer)],
);

function pixelsOf(picture: ImageBitmap): ImageData {
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, picture.width, picture.height);
}

function enlarged({ data, w, h }: EdgeTask["marks"], width: number, height: number): Uint8Array | null {
  // Without any mark the answer is null, and the estimate then relies on the band it finds by
  // itself.
  if (!data.some((mark) => mark === edgeMarks.refine || mark === edgeMarks.keep)) return null;
  const marks = new Uint8Array(width * height);
  for (let y = 0, i = 0; y < height; y++) {
    // The nearest mark is taken, without blending, as marks are kinds and not amounts. With 100
    // rows of marks for 250 of the picture, rows 0 to 2 read row 0 and row 3 reads row 1.
    const row = Math.min(h - 1, Math.floor((y / height) * h)) * w;
    for (let x = 0; x < width; x++, i++) marks[i] = data[row + Math.min(w - 1, Math.floor((x / width) * w))];
  }
  return marks;
}

/** Pixels on a side of the squares in which a large picture is read */
const side = 512;

/** Cleans the edge at the picture's own size; all else stays as it is. */
function cleanWhole(
  picture: OffscreenCanvas,
  frame: Rect,
  { w, h, band, front, back }: EdgeEstimate,
  alpha: Float32Array,
  strength: number,
): Patch[] {
  const context = new OffscreenCanvas(side, side).getContext("2d", { willReadFrequently: true })!;
  const patches: Patch[] = [];
  for (let top = 0; top < picture.height; top += side)
    for (let left = 0; left < picture.width; left += side) {
      const wide = Math.min(side, picture.width - left);
      const high = Math.min(side, picture.height - top);
      // Stays null until a pixel needs cleaning, so squares without any are neither read nor
      // returned.
      let data: Uint8ClampedArray<ArrayBuffer> | null = null;
      for (let y = 0; y < high; y++) {
        // The pixel's centre is carried over into the matte's grid. With frame.y = 100, frame.h =
        // 2000 and h = 1000, row 301 gives 201.5 / 2000 * 1000 = 100.75, thus row 100.
        const row = Math.floor(((top + y + 0.5 - frame.y) / frame.h) * h);
        if (row < 0 || row >= h) continue;
        for (let x = 0; x < wide; x++) {
          const column = Math.floor(((left + x + 0.5 - frame.x) / frame.w) * w);
          const place = row * w + column;
          // The column is tested before place is used: column -1 would otherwise name the last
          // pixel of the row above.
          if (column < 0 || column >= w || !band[place] || !isMixed(alpha[place])) continue;
          if (!data) {
            // The canvas is shared by all squares; without clearing, the last one would show
            // through transparent parts.
            context.clearRect(0, 0, side, side);
            context.drawImage(picture, -left, -top);
            ({ data } = context.getImageData(0, 0, wide, high));
          }
          // Rows are wide pixels long, not side, because at the right edge a narrower piece is
          // read.
          const at = 4 * (y * wide + x);
          for (let channel = 0; channel < 3; channel++)
            data[at + channel] =
              255 *
              cleaned(
                data[at + channel] / 255,
                alpha[place],
                front[channel][place],
                back[channel][place],
                strength,
              );
        }
      }
      if (data) patches.push({ x: left, y: top, w: wide, h: high, data });
    }
  return patches;
}
