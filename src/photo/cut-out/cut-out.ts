import { createPassingMap } from "../../base/passing-map.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import { layerRectPx } from "../../design/geometry.ts";
import { type Quad, quadIn, quadSize } from "../../design/homography.ts";
import type { Artboard, Design, Layer, PictureRef } from "../../design/records/index.ts";
import { imageDrawRect, layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import { drawImageInQuad } from "../../render/quad.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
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
    const box = layerRectPx(artboard, layer);
    const corners = layer.quad && quadIn(layer.quad, box.w, box.h);
    const frame = corners ? frameInCorners(corners, picture, layer) : box;
    const { mask, decoded } = await cutOut({ source, picture }, frame, layer, refine, signal);
    return corners ? pictures.addCanvas(inCorners(decoded, corners, box)) : await pictures.add(mask, decoded);
  } finally {
    release();
  }
}

interface Size {
  readonly w: number;
  readonly h: number;
}

interface Source {
  readonly source: PictureRef;
  readonly picture: DecodedPicture;
}

async function cutOut(
  { source, picture }: Source,
  frame: Size,
  layer: Layer,
  refine: BackgroundRefine,
  signal?: AbortSignal,
): Promise<CutOut> {
  const natural = pictureSize(picture);
  const drawn = imageDrawRect(natural, frame.w, frame.h, layer);
  // However small it lies on the page, the cut is as fine as the picture itself.
  const finest = Math.max(natural.w / drawn.w, natural.h / drawn.h);
  const scale = Math.min(finest, longestSide / Math.max(frame.w, frame.h));
  const width = Math.max(1, Math.round(frame.w * scale));
  const height = Math.max(1, Math.round(frame.h * scale));
  const place = imageDrawRect(natural, width, height, layer);
  const key = [source, ...Object.values(place), width, height].join("|");
  // A large picture would hold up the page on its way to the worker.
  const copy = await createImageBitmap(picture, {
    resizeWidth: Math.ceil(Math.min(natural.w, place.w)),
    resizeHeight: Math.ceil(Math.min(natural.h, place.h)),
    resizeQuality: "high",
  });
  const task = { picture: copy, place, width, height, refine, subject: subjects.get(key) };
  const cut = await pool.run(task, [copy], signal);
  subjects.set(key, cut.subject);
  return cut;
}

/** What a picture shows before its corners bend it */
function frameInCorners(corners: Quad, picture: DecodedPicture, { fit, paint }: Layer): Size {
  const { width, height } = quadSize(corners);
  return fit === "fill" || paint ? pictureSize(picture) : { w: width, h: height };
}

/** Masks lie over what the corners make of a picture: this one goes the same way. */
function inCorners(mask: ImageBitmap, corners: Quad, box: Size): HTMLCanvasElement {
  const scale = longestSide / Math.max(box.w, box.h);
  const bent = createCanvas(box.w * scale, box.h * scale);
  const context = context2D(bent);
  context.scale(bent.width / box.w, bent.height / box.h);
  drawImageInQuad(context, allBut(mask), corners);
  return allBut(bent);
}

/** Shows what that picture doesn't, so that nothing of the background stays along an edge. */
function allBut(picture: ImageBitmap | HTMLCanvasElement): HTMLCanvasElement {
  const { width, height } = picture;
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.fillRect(0, 0, width, height);
  context.globalCompositeOperation = "destination-out";
  context.drawImage(picture, 0, 0);
  return canvas;
}
