import type { Rect } from "../../design/records/index.ts";

/** Pixels that are read at a time, so that they are still at hand when they are worked on */
const stripPixels = 100_000;

const canvas = new OffscreenCanvas(1, 1);
const context = canvas.getContext("2d", { willReadFrequently: true })!;
let strip = new Uint8Array(4 * stripPixels);

/**
 * Gives a part of the picture to `look`, some rows at a time, each with the first one's place in the picture. They are
 * RGBA, with colours multiplied by their alpha, and gone when it has returned. For workers: one picture at a time.
 */
export async function readRows(
  picture: ImageBitmap,
  { x, y: top, w: width, h }: Rect,
  look: (pixels: Uint8Array, top: number, rows: number) => void,
): Promise<void> {
  const most = Math.min(h, Math.max(1, Math.floor(stripPixels / width)));
  if (!h || !width) return;
  if (canvas.width !== width || canvas.height < most) {
    canvas.width = width;
    canvas.height = most;
  }
  if (strip.length < 4 * width) strip = new Uint8Array(4 * width);
  context.globalCompositeOperation = "copy";
  for (let y = top; y < top + h; y += most) {
    const height = Math.min(most, top + h - y);
    // Frames of the picture itself hold plain colours where the graphics card has it, and multiplied ones elsewhere.
    context.drawImage(picture, -x, -y);
    const frame = new VideoFrame(canvas, { timestamp: 0 });
    await frame.copyTo(strip, { format: "RGBA", rect: { x: 0, y: 0, width, height } });
    frame.close();
    look(strip.subarray(0, 4 * width * height), y, height);
  }
}

/** A colour as it was before it was multiplied by its alpha, found under both: the alpha is the upper byte. */
export const plainColours = Uint8Array.from({ length: 65_536 }, (_, both) => {
  const alpha = both >> 8;
  return alpha ? Math.min(255, Math.round((255 * (both & 255)) / alpha)) : 0;
});
