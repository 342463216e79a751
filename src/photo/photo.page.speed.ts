/*
 * Times background cut-outs and a batch of photo edits, and exports each as a figure with its
 * limit in milliseconds. The pictures are drawn here, so no files are needed. The cut-out figures
 * share one large photo, which is made when first asked for, and a turn counter that keeps their
 * requests apart. The batch has no fixed limit: it is compared with the same photos processed in a
 * plain loop.
 */
import { type Figure, medianTime } from "../../tests/bench/figure.ts";
import { defaultAdjustments } from "../design/adjustments.ts";
import { createLayer } from "../design/layer-factory.ts";
import type { Design } from "../design/records/index.ts";
import { gradeRequest } from "../render/photo/grade-request.ts";
import { runGradeJob } from "../render/photo/graded-picture.ts";
import { encodePicture } from "../store/encode-picture.ts";
import { pictures } from "../store/pictures.ts";
import { loadBatchFile, runActionBatch } from "./actions/batch.ts";
import { newActionStep } from "./actions/steps.ts";
import { computeBackgroundMask } from "./cut-out/cut-out.ts";
import { backgroundRefineDefaults } from "./cut-out/matte.ts";
import { photoDesign } from "./edits/photo-design.ts";

/** Soft hills under a sky, with grain: the cut has to go a long way to find its edges. */
function landscape(width: number, height: number, seed = 0): OffscreenCanvas {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  const sky = context.createLinearGradient(0, 0, width / 3, height);
  sky.addColorStop(0, `hsl(${215 + seed} 30% 30%)`);
  sky.addColorStop(0.6, `hsl(${205 + seed} 25% 60%)`);
  sky.addColorStop(1, `hsl(${90 + seed} 25% 35%)`);
  context.fillStyle = sky;
  context.fillRect(0, 0, width, height);
  for (let patch = 0; patch < 4000; patch++) {
    // Places come from remainders instead of chance, so every run draws the same picture for a
    // seed.
    const [x, y] = [((patch * 977 + seed * 31) % 997) / 997, ((patch * 331) % 991) / 991];
    context.fillStyle = `hsl(${(patch * 37) % 360} 40% ${30 + (patch % 40)}% / 0.12)`;
    context.fillRect(x * width, y * height, width / 12, height / 20);
  }
  return canvas;
}

/**
 * Holds the promise, not the design, so callers that come while the photo is being made wait for
 * the same one.
 */
let opened: Promise<Design> | undefined;
const large = () =>
  (opened ??= landscape(6000, 4000)
    .convertToBlob({ type: "image/jpeg" })
    .then(async (file) => {
      const source = await pictures.add(file);
      await pictures.decode(source);
      return photoDesign("Large.jpg", { source, width: 6000, height: 4000 });
    }));

const cut = (design: Design, smooth: number) =>
  computeBackgroundMask(design.artboards[0], design.layers[0], design, {
    ...backgroundRefineDefaults,
    smooth,
  });

/** Each turn shows another part of the photo, which has to be searched anew. */
let turn = 0;
async function cutAnew(): Promise<void> {
  const design = await large();
  // Zoom goes 1.001, 1.002 and so on, hardly changing the work but never repeating a crop.
  const crop = { x: 50, y: 50, zoom: 1 + ++turn / 1000 };
  await cut({ ...design, layers: [{ ...design.layers[0], crop }] }, 35);
}

async function longestTask(work: () => Promise<unknown>): Promise<number> {
  let longest = 0;
  let last = performance.now();
  // A timer can't fire while a task holds the thread, so a long gap between two ticks shows how
  // long the page was blocked.
  const watch = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }, 1);
  await work();
  clearInterval(watch);
  return longest;
}

const photos = 100;
/**
 * Begun when the module loads. The seeds shift the hues by 0, 40, 80 and 120 degrees, and the 100
 * photos go round these four files: photo 5 is file 1 again.
 */
const files = Array.from({ length: 4 }, async (_, seed) => {
  const blob = await landscape(3000, 2000, seed * 40).convertToBlob({ type: "image/jpeg", quality: 0.9 });
  return new File([blob], `photo-${seed}.jpg`);
});
/**
 * Both batchTime and bareTime use these, so that they develop alike.
 */
const edits = { exposure: 12, contrast: 112, vibrance: 20 };

async function batchTime(): Promise<number> {
  const made = await Promise.all(files);
  const items = Array.from({ length: photos }, (_, index) => ({
    name: `photo-${index}.jpg`,
    load: () => loadBatchFile(made[index % made.length]),
  }));
  // The clock starts once the files are there, so drawing them isn't counted.
  const start = performance.now();
  await runActionBatch({
    items,
    action: { steps: [newActionStep("photo-edits", { adjustments: edits }), newActionStep("export")] },
    // Saving does nothing, which leaves the cost of writing files out of the figure.
    save: async () => {},
  });
  return performance.now() - start;
}

/** The same photos decoded, developed and encoded with nothing around it, the next one while one is encoded */
async function bareTime(): Promise<number> {
  const made = await Promise.all(files);
  const layer = createLayer("image", { adjustments: { ...defaultAdjustments(), ...edits } });
  const start = performance.now();
  const encoded: Promise<unknown>[] = [];
  for (let index = 0; index < photos; index++) {
    const picture = await createImageBitmap(made[index % made.length]);
    const developed = await runGradeJob(gradeRequest(layer, picture, `bare ${index}`, 1, picture.width));
    encoded.push(encodePicture(developed, { type: "image/jpeg", quality: 0.9 }));
    // A decoded photo takes 3000 * 2000 * 4 bytes, about 24 MB; left open, a hundred of them would
    // hold 2.4 GB.
    picture.close();
  }
  await Promise.all(encoded);
  return performance.now() - start;
}

export default [
  {
    name: "Cut-out of a 24-megapixel photo",
    limit: 2500,
    measure: () => medianTime(cutAnew, 3),
  },
  {
    name: "New settings for the edge of a cut-out",
    limit: 400,
    // The photo is awaited before timing begins, and each run gets another `smooth` on the same
    // crop, so just the new setting is measured.
    measure: async () => {
      const design = await large();
      let smooth = 0;
      return medianTime(() => cut(design, ++smooth));
    },
  },
  { name: "Longest task on the page during a cut-out", limit: 50, measure: () => longestTask(cutAnew) },
  { name: `Batch of ${photos} photos`, limit: async () => 1.2 * (await bareTime()), measure: batchTime },
] satisfies Figure[];
