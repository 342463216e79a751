import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { findLargestJpeg } from "./embedded-jpeg.ts";

/** 60 MB with a preview of 6 MB in the middle, and sensor data around it */
async function largeRaw(): Promise<Uint8Array> {
  const bytes = new Uint8Array(60e6);
  for (let at = 0; at < bytes.length; at += 65_536)
    crypto.getRandomValues(bytes.subarray(at, Math.min(bytes.length, at + 65_536)));
  const canvas = new OffscreenCanvas(3000, 2000);
  const context = canvas.getContext("2d")!;
  context.putImageData(new ImageData(new Uint8ClampedArray(bytes.slice(0, 24e6)), 3000, 2000), 0, 0);
  const preview = await canvas.convertToBlob({ type: "image/jpeg", quality: 0.7 });
  bytes.set(new Uint8Array(await preview.arrayBuffer()), 30e6);
  return bytes;
}

const figures: readonly Figure[] = [
  {
    name: "find the largest preview of a 60 MB RAW file",
    limit: 50,
    measure: async () => {
      const bytes = await largeRaw();
      return medianTime(() => {
        if (findLargestJpeg(bytes)?.width !== 3000) throw new Error("The preview wasn't found.");
      });
    },
  },
];

export default figures;
