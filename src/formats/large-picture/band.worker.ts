/*
 * Turns one band of a large picture into compressed bytes, off the page's thread. The drawn parts
 * become rows of pixels, which go to the encoder that the format names.
 */
import { answerRequests } from "../../base/worker-pool.ts";
import { type BandPixels, bandPixels, type DrawnPart } from "./band-pixels.ts";
import { encodeJpegBand, type JpegSetup } from "./jpeg-band.ts";
import { encodePngBand } from "./png-band.ts";
import type { CompressedBand } from "./png-file.ts";

export interface BandTask {
  readonly width: number;
  readonly height: number;
  readonly parts: readonly DrawnPart[];
  readonly format:
    | { readonly kind: "png"; readonly transparent: boolean }
    | {
        readonly kind: "jpeg";
        readonly setup: JpegSetup;
        /** Where the band begins in the whole picture */
        readonly firstRow: number;
        /**
         * Set for the band that reaches the picture's bottom; its final row of blocks then gets no
         * restart mark.
         */
        readonly last: boolean;
      };
}

answerRequests(({ width, height, parts, format }: BandTask): CompressedBand => {
  const pixels: BandPixels = bandPixels(width, height, parts);
  try {
    return format.kind === "png"
      ? encodePngBand(pixels, format.transparent)
      : { data: encodeJpegBand(pixels, format), bytes: 0, sum: 0 };
  } finally {
    // Frees the bitmaps and the canvas even when encoding throws.
    pixels.close();
  }
});
