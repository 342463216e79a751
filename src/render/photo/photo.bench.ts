/*
 * Times adjustments, filters, blur and banded grading on two made-up pictures, one of preview size
 * and one of 24 megapixels. Both are built once while the module loads, outside the measured time,
 * and come out the same on every run.
 */
import { bench, describe } from "vitest";
import type { Adjustments, PixelPicture } from "../../design/records/index.ts";
import { applyAdjustments } from "./adjustments.ts";
import { applyFilters } from "./apply-filters.ts";
import { blurPixels } from "./blur.ts";
import { createFilter, filterCatalogue } from "./filter-catalogue.ts";
import { gradeInBands, sourceOf } from "./grade-pool.ts";

/** Every group of the develop panel at work */
const develop: Adjustments = {
  exposure: 20,
  contrast: 115,
  highlights: -30,
  shadows: 30,
  whites: 10,
  blackPoint: 8,
  temperature: 12,
  tint: 4,
  vibrance: 25,
  saturation: 105,
  clarity: 25,
  texture: 20,
  dehaze: 15,
  denoise: 20,
  sharpen: 30,
  grain: 15,
  vignette: 25,
  fade: 5,
  curves: {
    rgb: [
      { x: 0, y: 0 },
      { x: 90, y: 80 },
      { x: 255, y: 255 },
    ],
  },
  hsl: { orange: { h: 5, s: 10, l: 5 }, green: { h: -10, s: -20, l: 0 }, blue: { h: 0, s: 20, l: -10 } },
  grade: { shadows: { h: 210, s: 20 }, highlights: { h: 45, s: 15 } },
};

function noisyPicture(width: number, height: number): PixelPicture {
  const data = new Uint8ClampedArray(width * height * 4);
  const words = new Uint32Array(data.buffer);
  for (let i = 0; i < words.length; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    // The product is cut to 32 bits and its top four are kept, a repeatable 0 to 15: pixel 1 gives
    // 9, pixel 2 gives 3.
    const noise = (i * 2654435761) >>> 28;
    const [r, g, b] = [(x >> 4) + noise, (y >> 4) + noise, ((x + y) >> 5) + noise];
    // One write sets a whole pixel: on a little-endian machine red lands in the first byte and the
    // opaque alpha in the last.
    words[i] = 0xff000000 | ((b & 255) << 16) | ((g & 255) << 8) | (r & 255);
  }
  return { data, width, height };
}

/**
 * 1342 x 894 is 1,199,748 pixels, just under the previewPixels limit of graded-picture.ts.
 */
const preview = noisyPicture(1342, 894);
const large = noisyPicture(6000, 4000);
/**
 * With both times at zero the counts alone decide how long a slow bench runs.
 */
const few = { iterations: 5, time: 0, warmupIterations: 2, warmupTime: 0 };

describe("preview of 1.2 megapixels", () => {
  bench("exposure only", () => applyAdjustments(preview, { exposure: 5 }));
  bench("every group of adjustments", () => applyAdjustments(preview, develop));
  for (const { kind } of filterCatalogue)
    bench(`filter ${kind}`, () => applyFilters(preview, [createFilter(kind)], 1.3), few);
});

describe("24 megapixels", () => {
  bench("blur of radius 80", () => void blurPixels(large, 80), few);
  bench("full develop on the page", () => applyAdjustments(large, develop, 4), few);
  bench(
    "full develop over all workers",
    () => gradeInBands(sourceOf(large), { adjustments: develop, scale: 4 }, () => undefined),
    few,
  );
});
