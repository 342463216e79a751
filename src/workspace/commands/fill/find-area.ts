import { shortPauses } from "../../../base/idle.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { Artboard, Design, Point, Rect } from "../../../design/records/index.ts";
import { type RenderOptions, renderArtboard, renderBands } from "../../../render/artboard/render-artboard.ts";
import { context2D } from "../../../render/canvas.ts";
import type { ImageCache } from "../../../render/image-cache.ts";
import { type FilledArea, type FloodTask, flood } from "./flood.ts";
import type { FrameTask } from "./flood.worker.ts";

/** The drawing of the page that was looked at last: for a large one its memory takes longer to get than the drawing. */
let looked: readonly HTMLCanvasElement[] = [];
let forgetting: ReturnType<typeof setTimeout> | undefined;
/** Milliseconds after the last fill in which another one is likely */
const restAfter = 30_000;

const pool = createWorkerPool<FrameTask, FilledArea | null>(
  () => new Worker(new URL("./flood.worker.ts", import.meta.url), { type: "module" }),
  { restAfter },
);

/** Done sooner here than a worker has started */
const fewPixels = 1_100_000;

/** What a click with the paint bucket fills */
export interface Area {
  readonly filled: FilledArea;
  /** Where it lies, in the artboard's pixels */
  readonly box: Rect;
}

interface AreaSearch {
  readonly point: Point;
  readonly colour: string;
  readonly only?: ReadonlySet<string>;
  /** Pixels looked at for one of the artboard */
  readonly scale: number;
}

export async function findArea(
  editor: Editor,
  design: Design,
  page: Artboard,
  { point, colour, only, scale }: AreaSearch,
): Promise<Area | null> {
  const { options, pixelSel } = editor.state.get();
  // The click may be on another page than the last one was.
  const selection = pixelSel?.boardID === page.id ? pixelSel : null;
  const task = {
    at: { x: point.x * scale, y: point.y * scale },
    tolerance: options.bucketTolerance,
    contiguous: options.bucketContiguous,
    grow: Math.round(options.bucketGrow * scale),
    colour,
    ...(selection && { within: { selection, scale } }),
  };
  const asked = { scale, spill: false, ...(only && { only, transparent: true }) };
  const isSmall = page.width * page.height * scale * scale <= fewPixels;
  const filled = isSmall
    ? floodHere(await renderArtboard(design, page, editor.images, asked), task)
    : await floodInWorker(await drawnInBands(design, page, editor.images, asked), task);
  if (!filled) return null;
  const [x, y, w, h] = [filled.x, filled.y, filled.width, filled.height].map((length) => length / scale);
  return { filled, box: { x, y, w, h } };
}

/** The page, for a worker. Drawn as a whole it would keep the user waiting. */
async function drawnInBands(
  design: Design,
  page: Artboard,
  images: ImageCache,
  asked: RenderOptions,
): Promise<readonly VideoFrame[]> {
  const frames: VideoFrame[] = [];
  const canvases = looked;
  looked = [];
  const bands: HTMLCanvasElement[] = [];
  const pause = shortPauses();
  for await (const band of renderBands(design, page, images, { ...asked, canvases })) {
    // Only now it is truly drawn.
    frames.push(new VideoFrame(band, { timestamp: 0 }));
    bands.push(band);
    await pause();
  }
  looked = bands;
  clearTimeout(forgetting);
  forgetting = setTimeout(() => (looked = []), restAfter);
  return frames;
}

const floodInWorker = (frames: readonly VideoFrame[], task: FloodTask): Promise<FilledArea | null> =>
  pool.run({ frames, ...task }, [...frames]);

function floodHere(canvas: HTMLCanvasElement, task: FloodTask): FilledArea | null {
  const { width, height } = canvas;
  return flood(context2D(canvas).getImageData(0, 0, width, height), task);
}
