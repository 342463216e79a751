import { giveMemory, takeMemory } from "../../base/spare-memory.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import type { Rect } from "../../design/records/index.ts";
import { plainColours, readRows } from "../shared/picture-rows.ts";
import { mostPacked, packBits } from "./unpack.ts";

export interface PackTask {
  readonly picture: ImageBitmap;
  /** Rows of the flattened picture; else it is a layer without its empty edges. */
  readonly rows?: { readonly top: number; readonly height: number };
}

export interface PackedPixels {
  /** Within the picture that was given; all 0 when it is empty */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** Red, green, blue, and how solid it is */
  readonly channels: readonly PackedChannel[];
}

export interface PackedChannel {
  /** How many bytes each row takes: two bytes a row */
  readonly lengths: Uint8Array<ArrayBuffer>;
  readonly data: Blob;
}

answerRequests(async ({ picture, rows }: PackTask): Promise<PackedPixels> => {
  const { width } = picture;
  const box = rows ? { x: 0, y: rows.top, w: width, h: rows.height } : await filledBox(picture);
  const size = { width: box.w, height: box.h };
  const most = size.height * mostPacked(size.width);
  const target = new Uint8Array(takeMemory(4 * most));
  const row = new Uint8Array(size.width);
  const channels = [0, 1, 2, 3].map((place) => ({
    place,
    start: place * most,
    end: place * most,
    lengths: new Uint8Array(2 * size.height),
  }));
  await readRows(picture, box, (pixels, top, count) => {
    for (const channel of channels) {
      const { place, lengths } = channel;
      for (let y = 0; y < count; y++) {
        let from = 4 * y * size.width;
        if (place === 3) for (let x = 0; x < size.width; x++, from += 4) row[x] = pixels[from + 3]!;
        else if (rows)
          // Programs that don't know of transparency show the flattened picture on white.
          for (let x = 0; x < size.width; x++, from += 4)
            row[x] = pixels[from + place]! + 255 - pixels[from + 3]!;
        else
          for (let x = 0; x < size.width; x++, from += 4)
            row[x] = plainColours[(pixels[from + 3]! << 8) | pixels[from + place]!]!;
        const end = packBits(row, 0, size.width, target, channel.end);
        const length = end - channel.end;
        const entry = 2 * (top - box.y + y);
        lengths[entry] = length >> 8;
        lengths[entry + 1] = length;
        channel.end = end;
      }
    }
  });
  picture.close();
  const packed = channels.map(({ start, end, lengths }) => ({
    lengths,
    data: new Blob([target.subarray(start, end)]),
  }));
  giveMemory(target.buffer);
  return { left: box.x, top: box.y, ...size, channels: packed };
});

/** The box of all pixels that show anything */
async function filledBox(picture: ImageBitmap): Promise<Rect> {
  const { width, height } = picture;
  let [left, top, right, bottom] = [width, height, 0, 0];
  const look = (pixels: Uint8Array, first: number, rows: number) => {
    const words = new Uint32Array(pixels.buffer, 0, width * rows);
    for (let y = 0; y < rows; y++) {
      const start = y * width;
      let x = 0;
      while (x < width && !(words[start + x]! >>> 24)) x += 1;
      if (x === width) continue;
      let end = width;
      while (end > right && !(words[start + end - 1]! >>> 24)) end -= 1;
      left = Math.min(left, x);
      right = Math.max(right, end);
      top = Math.min(top, first + y);
      bottom = Math.max(bottom, first + y + 1);
    }
  };
  // Most are filled up to all four edges, which the first and the last row tell already.
  const edges = [0, height - 1].map((y) => ({ x: 0, y, w: width, h: 1 }));
  for (const edge of edges) await readRows(picture, edge, look);
  if (left || top || right < width || bottom < height)
    await readRows(picture, { x: 0, y: 0, w: width, h: height }, look);
  return right ? { x: left, y: top, w: right - left, h: bottom - top } : { x: 0, y: 0, w: 0, h: 0 };
}
