import { answerRequests } from "../../base/worker-pool.ts";
import { inksOfPixels } from "../print-colour/ink-table.ts";

export interface FlateRequest {
  readonly bitmap: ImageBitmap;
  /** Nothing may be see-through: the picture is laid on white. */
  readonly onWhite: boolean;
  /** The `cmyk` table of a print condition, for a picture in inks */
  readonly inks?: Float32Array;
}

export interface FlatePicture {
  readonly colours: Blob;
  /** Null where nothing is see-through */
  readonly alpha: Blob | null;
}

/** A picture as PDF wants it: colours and transparency apart, each compressed without loss. */
answerRequests(async ({ bitmap, onWhite, inks }: FlateRequest): Promise<FlatePicture> => {
  const { width, height } = bitmap;
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  if (onWhite) {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, width, height);
  }
  context.drawImage(bitmap, 0, 0);
  bitmap.close();
  const { data } = context.getImageData(0, 0, width, height);
  const seeThrough = !onWhite && data.some((value, at) => at % 4 === 3 && value < 255);
  const pixels = inks ? inksOfPixels(data, inks) : data;
  const [colours, alpha] = await Promise.all([
    compress(filteredRows(pixels, width, height, inks ? [0, 1, 2, 3] : [0, 1, 2])),
    seeThrough ? compress(filteredRows(data, width, height, [3])) : null,
  ]);
  return { colours, alpha };
});

/** Each row as its difference from the row above, which compresses far better than the values themselves. */
function filteredRows(
  data: Uint8ClampedArray | Uint8Array,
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
