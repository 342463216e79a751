import { answerRequests } from "../../base/worker-pool.ts";

export interface FlatePicture {
  readonly rgb: Blob;
  readonly alpha: Blob;
}

/** A see-through picture as PDF wants it: colours and transparency apart, each compressed without loss. */
answerRequests(async (bitmap: ImageBitmap): Promise<FlatePicture> => {
  const { width, height } = bitmap;
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  context.drawImage(bitmap, 0, 0);
  bitmap.close();
  const { data } = context.getImageData(0, 0, width, height);
  const [rgb, alpha] = await Promise.all([
    compress(filteredRows(data, width, height, [0, 1, 2])),
    compress(filteredRows(data, width, height, [3])),
  ]);
  return { rgb, alpha };
});

/** Each row as its difference from the row above, which compresses far better than the values themselves. */
function filteredRows(
  data: Uint8ClampedArray,
  width: number,
  height: number,
  channels: readonly number[],
): Uint8Array<ArrayBuffer> {
  const rows = new Uint8Array(height * (1 + width * channels.length));
  const upFilter = 2;
  let to = 0;
  for (let y = 0; y < height; y++) {
    rows[to++] = upFilter;
    const above = y ? 4 * width : 0;
    for (let from = 4 * y * width, end = from + 4 * width; from < end; from += 4)
      for (const channel of channels)
        rows[to++] = data[from + channel] - (above ? data[from + channel - above] : 0);
  }
  return rows;
}

function compress(bytes: Uint8Array<ArrayBuffer>): Promise<Blob> {
  return new Response(new Blob([bytes]).stream().pipeThrough(new CompressionStream("deflate"))).blob();
}
