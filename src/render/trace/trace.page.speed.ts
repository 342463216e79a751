/*
 * Measures the tracer in the page on a canvas of 4000 by 3000 pixels: the median time of a
 * preview, and the longest task during a trace without one. Both figures use the same canvas,
 * which `photo` paints when it is first asked for.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { longestTask } from "../../../tests/bench/longest-task.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { traceDefaults, tracePresets } from "./options.ts";
import { createTracer } from "./tracer.ts";

const options = { ...traceDefaults, ...tracePresets.find(({ id }) => id === "photo")!.options };
/** Of the dialog's preview */
const previewSide = 520;

/**
 * Kept between runs, or each would spend its time computing twelve million pixels anew.
 */
let drawn: HTMLCanvasElement | null = null;

/** 12 megapixels of soft waves with fine grain, about as rich in edges as a photo */
function photo(): HTMLCanvasElement {
  if (drawn) return drawn;
  const [width, height] = [4000, 3000];
  const image = new ImageData(width, height);
  const pixels = new Uint32Array(image.data.buffer);
  for (let place = 0; place < pixels.length; place++) {
    const x = (place % width) / 10;
    const y = Math.floor(place / width) / 10;
    const wave = Math.sin(x / 7 + 3 * Math.sin(y / 11)) * 40 + Math.sin(y / 3 + x / 5) * 20;
    const grain = Math.sin(x * 1.3 + y * 0.7) * 10;
    const [r, g, b] = [128 + wave + grain + x / 8, 110 + wave * 0.8 + y / 6, 90 - wave - grain];
    // One write a pixel, with red in the lowest byte on little-endian machines. A channel above
    // 255 would spill into its neighbour; red peaks just below 128 + 60 + 10 + 50 = 248.
    pixels[place] = (255 << 24) | (Math.max(0, b) << 16) | (g << 8) | r;
  }
  drawn = createCanvas(width, height);
  context2D(drawn).putImageData(image, 0, 0);
  return drawn;
}

export default [
  {
    name: "Image trace: the first preview of 12 megapixels in 28 colours",
    limit: 1000,
    measure: () => {
      const tracer = createTracer();
      return medianTime(() => tracer.trace(photo(), options, photo(), previewSide));
    },
  },
  {
    name: "Image trace: the longest task while they are traced",
    limit: 50,
    measure: async () => {
      const tracer = createTracer();
      const source = photo();
      return longestTask(() => tracer.trace(source, options));
    },
  },
] satisfies readonly Figure[];
