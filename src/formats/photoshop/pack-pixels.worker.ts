import { giveMemory, takeMemory } from "../../base/spare-memory.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import { mostPacked, packBits, packedAsRuns } from "./unpack.ts";

export interface PackTask {
  readonly picture: ImageBitmap;
  /** Rows of the flattened picture, whose lengths stand in front of them all; else it is a layer without its empty edges. */
  readonly rows?: { readonly top: number; readonly height: number };
}

export interface PackedPixels {
  /** Within the picture that was given; all 0 when it is empty */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** Bytes of each channel, for a layer how solid it is first and with the lengths of its rows */
  readonly lengths: readonly number[];
  readonly data: Blob;
}

/** One for all pictures: fresh memory costs more than the work done in it. */
const canvas = new OffscreenCanvas(1, 1);
const context = canvas.getContext("2d", { willReadFrequently: true })!;

function pixelsOf({ picture, rows }: PackTask): ImageData {
  const { width } = picture;
  const { top, height } = rows ?? { top: 0, height: picture.height };
  if (width > canvas.width) canvas.width = width;
  if (height > canvas.height) canvas.height = height;
  context.clearRect(0, 0, width, height);
  context.drawImage(picture, 0, -top);
  picture.close();
  return context.getImageData(0, 0, width, height);
}

answerRequests((task: PackTask): PackedPixels => {
  const isLayer = !task.rows;
  const { data: pixels, width, height } = pixelsOf(task);
  const whole = { left: 0, top: 0, right: width, bottom: height };
  const words = new Uint32Array(pixels.buffer);
  const box = isLayer ? filledBox(words, width, height) : whole;
  const size = { width: box.right - box.left, height: box.bottom - box.top };
  if (!size.width)
    return { left: 0, top: 0, ...size, lengths: [2, 2, 2, 2], data: new Blob([new Uint8Array(8)]) };
  const channels = isLayer ? [3, 0, 1, 2] : [0, 1, 2, 3];
  const table = 2 * size.height;
  const most = 8 + channels.length * (table + size.height * mostPacked(size.width));
  const target = new Uint8Array(takeMemory(most), 0, most);
  const data = new DataView(target.buffer);
  const row = new Uint8Array(size.width);
  const lengths: number[] = [];
  let at = isLayer ? 0 : channels.length * table;
  let entry = 0;
  for (const channel of channels) {
    const start = at;
    if (isLayer) {
      data.setUint16(at, packedAsRuns);
      entry = at + 2;
      at = entry + table;
    }
    for (let y = box.top; y < box.bottom; y++) {
      let from = 4 * (y * width + box.left);
      if (isLayer || channel === 3)
        for (let x = 0; x < size.width; x++, from += 4) row[x] = pixels[from + channel]!;
      else
        for (let x = 0; x < size.width; x++, from += 4) {
          // Programs that don't know of transparency show the flattened picture on white.
          const solid = pixels[from + 3]!;
          row[x] =
            solid === 255 ? pixels[from + channel]! : 255 + (solid * (pixels[from + channel]! - 255)) / 255;
        }
      const end = packBits(row, 0, size.width, target, at);
      data.setUint16(entry, end - at);
      entry += 2;
      at = end;
    }
    lengths.push(at - start);
  }
  const file = new Blob([target.subarray(0, at)]);
  giveMemory(target.buffer);
  return { left: box.left, top: box.top, ...size, lengths, data: file };
});

/** The box of all pixels that show anything */
function filledBox(words: Uint32Array, width: number, height: number) {
  const isFilled = (x: number, y: number) => words[y * width + x]! >>> 24 > 0;
  const rowFilled = (y: number) => {
    for (let x = 0; x < width; x++) if (isFilled(x, y)) return true;
    return false;
  };
  let top = 0;
  while (top < height && !rowFilled(top)) top += 1;
  if (top === height) return { left: 0, top: 0, right: 0, bottom: 0 };
  let bottom = height;
  while (!rowFilled(bottom - 1)) bottom -= 1;
  let [left, right] = [width, 0];
  for (let y = top; y < bottom; y++) {
    for (let x = 0; x < left; x++) if (isFilled(x, y)) left = x;
    for (let x = width - 1; x >= right; x--) if (isFilled(x, y)) right = x + 1;
  }
  return { left, top, right, bottom };
}
