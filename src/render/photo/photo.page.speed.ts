/*
 * Times the grading and blurring of made-up photos and pairs each measurement with a limit.
 * Pictures from `noisyPicture` go through the grade pool, a grade job called directly or the blur,
 * and `medianTime` reduces the runs to one number. Building pictures and coding the JPEG come
 * before `medianTime` starts, so they stay out of the result.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import type { Adjustments, Layer, LocalAdjustment, PixelPicture } from "../../design/records/index.ts";
import { canvasToBlob, createCanvas } from "../canvas.ts";
import { blurPixels } from "./blur.ts";
import { gradeInBands, releaseBand, sourceOf } from "./grade-pool.ts";
import { gradeRequest, putPixels } from "./grade-request.ts";
import { runGradeJob } from "./graded-picture.ts";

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
    // The product wraps to 32 bits and its top four remain, so noise runs from 0 to 15: pixel 1
    // gives 9, pixel 2 gives 3. It depends on the index alone, so the picture is the same on every
    // run.
    const noise = (i * 2654435761) >>> 28;
    const [r, g, b] = [(x >> 4) + noise, (y >> 4) + noise, ((x + y) >> 5) + noise];
    // Red goes into the lowest byte, which is RGBA order in memory on a little-endian machine. The
    // masks stop a value above 255 from spilling into the next channel: at x = 4096 red starts
    // again at 0 plus noise.
    words[i] = 0xff000000 | ((b & 255) << 16) | ((g & 255) << 8) | (r & 255);
  }
  return { data, width, height };
}

/** Strokes all over the photo, 8 % of it wide */
const brushed = (id: string, strokes: number, points: number): LocalAdjustment => ({
  id,
  kind: "brush",
  adj: { exposure: 20 },
  strokes: Array.from({ length: strokes }, (_, stroke) => ({
    size: 0.08,
    points: Array.from({ length: points }, (_, i) => ({
      x: i / points,
      y: (stroke + 0.5 + 0.5 * Math.sin(i / 9)) / strokes,
    })),
  })),
});

const masks: readonly LocalAdjustment[] = [
  { id: "sky", kind: "linear", adj: { exposure: -25 }, from: { x: 0.5, y: 0.1 }, to: { x: 0.5, y: 0.5 } },
  {
    id: "face",
    kind: "radial",
    adj: { clarity: 20 },
    centre: { x: 0.5, y: 0.6 },
    radius: { x: 0.2, y: 0.2 },
  },
  brushed("paint", 40, 200),
];

/**
 * Built once on loading and shared by the figures that use `followSlider`.
 */
const preview = sourceOf(noisyPicture(1342, 894));

/** As a slider has it graded: over all workers, until the last band is back */
const followSlider = (adjustments: Adjustments) => () =>
  medianTime(() => gradeInBands(preview, { adjustments, scale: 1.3 }, releaseBand, { urgent: true }), 40);

/** A mask of its own each time, so that nothing is found ready. */
async function paintLarge(): Promise<number> {
  const large = sourceOf(noisyPicture(6000, 4000));
  let run = 0;
  return medianTime(() => {
    // Only the id changes from run to run; the strokes keep the same points, so the runs stay
    // comparable.
    const locals = [brushed(`paint${run++}`, 10, 100)];
    return gradeInBands(large, { adjustments: { locals }, scale: 1 }, releaseBand);
  });
}

/** A new exposure each time, so that nothing is found ready. */
async function exportLarge(): Promise<number> {
  const canvas = createCanvas(6000, 4000);
  putPixels(canvas, noisyPicture(6000, 4000));
  const base = await createImageBitmap(await canvasToBlob(canvas, "image/jpeg"));
  let exposure = 0;
  return medianTime(() => {
    const adjustments = { ...develop, exposure: exposure++ };
    // `exposure++` has already run here, so the first run has 0 in its adjustments and passes 1 as
    // the third argument. The cast lets a layer through with nothing but an id and adjustments.
    return runGradeJob(gradeRequest({ id: "photo", adjustments } as Layer, base, exposure, 1, 1500));
  }, 5);
}

export default [
  {
    name: "exposure on the preview of a photo",
    limit: 8,
    measure: followSlider({ exposure: 1 }),
  },
  {
    name: "every group of adjustments on the preview",
    limit: 30,
    measure: followSlider(develop),
  },
  {
    name: "exposure on the preview of a photo with three masks, one of 40 brush strokes",
    limit: 50,
    measure: followSlider({ exposure: 1, locals: masks }),
  },
  { name: "a mask of ten brush strokes on 24 megapixels", limit: 400, measure: paintLarge },
  { name: "full develop of 24 megapixels at export", limit: 600, measure: exportLarge },
  {
    name: "blur of 24 megapixels by a radius of 80",
    limit: 110,
    // The picture takes 96 MB, so it is made when this figure is measured and not on loading.
    measure: () => {
      const large = noisyPicture(6000, 4000);
      return medianTime(() => blurPixels(large, 80, large.data));
    },
  },
] satisfies readonly Figure[];
