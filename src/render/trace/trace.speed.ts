/*
 * Times `traceImage` by itself, without a canvas, on a computed picture of 520 by 390 pixels with
 * the options of a preset.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { traceDefaults, tracePresets } from "./options.ts";
import { traceImage } from "./trace-image.ts";

/** Soft waves with fine grain, about as rich in edges as a photo */
function richPicture(width: number, height: number): PixelPicture {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let place = 0; place < width * height; place++) {
    // Coordinates are stretched to 400 by 300 whatever the size asked for, so the same waves fill
    // a picture of any size.
    const x = ((place % width) / width) * 400;
    const y = (Math.floor(place / width) / height) * 300;
    const wave = Math.sin(x / 7 + 3 * Math.sin(y / 11)) * 40 + Math.sin(y / 3 + x / 5) * 20;
    const grain = Math.sin(x * 1.3 + y * 0.7) * 10;
    data.set([128 + wave + grain + x / 8, 110 + wave * 0.8 + y / 6, 90 - wave - grain, 255], 4 * place);
  }
  return { data, width, height };
}

export default [
  {
    name: "Image trace: the first preview of a photo in 28 colours",
    limit: 1000,
    measure: () => {
      // Made outside the timed function, so that the figure covers the tracing alone.
      const preview = richPicture(520, 390);
      const photo = { ...traceDefaults, ...tracePresets[5].options };
      return medianTime(() => traceImage(preview, photo, { x: 1, y: 1 }));
    },
  },
] satisfies readonly Figure[];
