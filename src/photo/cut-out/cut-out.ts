import { createPassingMap } from "../../base/passing-map.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { layerRectPx } from "../../design/geometry.ts";
import type { Artboard, Design, Layer, PictureRef } from "../../design/records/index.ts";
import { imageDrawRect, layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { pictureSize } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import type { CutOut, CutOutTask, Subject } from "./cut-out.worker.ts";
import { type BackgroundRefine, backgroundRefineDefaults } from "./matte.ts";

/** Pixels on the mask's long side, when the picture has as many there */
const longestSide = 1400;

const pool = createWorkerPool<CutOutTask, CutOut>(
  () => new Worker(new URL("./cut-out.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 20_000 },
);

/** Coarse cuts, so that other settings for the edge need no new search */
const subjects = createPassingMap<Subject>(8, 600_000);

/**
 * Finds the subject of a layer's picture, as it lies in its box, and gives the mask that hides all else: for
 * `withBackgroundRemovalMask`. Fails when the picture can't be read.
 */
export async function computeBackgroundMask(
  artboard: Artboard,
  layer: Layer,
  design: Design,
  refine: BackgroundRefine = backgroundRefineDefaults,
  signal?: AbortSignal,
): Promise<PictureRef> {
  const source = layerPictureSource(layer, design);
  if (!source) throw new Error("This layer holds no picture.");
  const release = pictures.pin([source]);
  try {
    const picture = await pictures.decode(source);
    const natural = pictureSize(picture);
    const box = layerRectPx(artboard, layer);
    const drawn = imageDrawRect(natural, box.w, box.h, layer);
    // However small it lies on the page, the cut is as fine as the picture itself.
    const finest = Math.max(natural.w / drawn.w, natural.h / drawn.h);
    const scale = Math.min(finest, longestSide / Math.max(box.w, box.h));
    const width = Math.max(1, Math.round(box.w * scale));
    const height = Math.max(1, Math.round(box.h * scale));
    const place = imageDrawRect(natural, width, height, layer);
    const key = [source, ...Object.values(place), width, height].join("|");
    // A large picture would hold up the page on its way to the worker.
    const copy = await createImageBitmap(picture, {
      resizeWidth: Math.ceil(Math.min(natural.w, place.w)),
      resizeHeight: Math.ceil(Math.min(natural.h, place.h)),
      resizeQuality: "high",
    });
    const task = { picture: copy, place, width, height, refine, subject: subjects.get(key) };
    const { mask, decoded, subject } = await pool.run(task, [copy], signal);
    subjects.set(key, subject);
    return await pictures.add(mask, decoded);
  } finally {
    release();
  }
}
