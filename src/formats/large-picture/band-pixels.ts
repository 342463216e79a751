/** A part of a band as it was drawn, and the column at which it begins */
export interface DrawnPart {
  readonly bitmap: ImageBitmap;
  readonly x: number;
}

/** Gives the pixels of a band a few rows at a time, over its whole width. */
export interface BandPixels {
  readonly width: number;
  readonly height: number;
  /** RGBA; valid until the next call */
  rows(top: number, count: number): Uint8ClampedArray;
  close(): void;
}

export function bandPixels(width: number, height: number, parts: readonly DrawnPart[]): BandPixels {
  const canvas = new OffscreenCanvas(1, 1);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  let joined = new Uint8ClampedArray();

  const rowsOf = (bitmap: ImageBitmap, top: number, count: number): Uint8ClampedArray => {
    if (canvas.width !== bitmap.width || canvas.height !== count) {
      canvas.width = bitmap.width;
      canvas.height = count;
    } else context.clearRect(0, 0, bitmap.width, count);
    context.drawImage(bitmap, 0, -top);
    return context.getImageData(0, 0, bitmap.width, count).data;
  };

  return {
    width,
    height,
    rows(top, count) {
      if (parts.length === 1) return rowsOf(parts[0].bitmap, top, count);
      if (joined.length !== 4 * width * count) joined = new Uint8ClampedArray(4 * width * count);
      for (const { bitmap, x } of parts) {
        const data = rowsOf(bitmap, top, count);
        const stride = 4 * bitmap.width;
        for (let row = 0; row < count; row++)
          joined.set(data.subarray(row * stride, (row + 1) * stride), 4 * (row * width + x));
      }
      return joined;
    },
    close() {
      for (const { bitmap } of parts) bitmap.close();
      canvas.width = canvas.height = 0;
    },
  };
}
