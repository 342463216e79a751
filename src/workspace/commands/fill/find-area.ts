import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { Artboard, Design, Point, Rect } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D } from "../../../render/canvas.ts";
import { pixelSelectionMask } from "../../../render/selection/selection-mask.ts";
import { selectionOnBoard } from "../pixels/pixel-commands.ts";
import { type FilledArea, type FloodTask, flood } from "./flood.ts";
import type { FrameTask } from "./flood.worker.ts";

/** The drawing of the page that was looked at last: for a large one its memory takes longer to get than the drawing. */
let looked: HTMLCanvasElement | undefined;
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
  const { options } = editor.state.get();
  const kept = looked?.width === Math.ceil(page.width * scale) ? looked : undefined;
  if (kept) looked = undefined;
  const asked = { scale, spill: false, canvas: kept, ...(only && { only, transparent: true }) };
  const canvas = await renderArtboard(design, page, editor.images, asked);
  const { width, height } = canvas;
  const selection = selectionOnBoard(editor);
  const within = selection && alphaOf(pixelSelectionMask(selection, width, height, { a: scale, d: scale }));
  const task = {
    at: { x: point.x * scale, y: point.y * scale },
    tolerance: options.bucketTolerance,
    contiguous: options.bucketContiguous,
    grow: Math.round(options.bucketGrow * scale),
    colour,
    ...(within && { within }),
  };
  const filled = width * height > fewPixels ? await floodInWorker(canvas, task) : floodHere(canvas, task);
  if (canvas.width > (looked?.width ?? 0)) looked = canvas;
  clearTimeout(forgetting);
  forgetting = setTimeout(() => (looked = undefined), restAfter);
  if (!filled) return null;
  const [x, y, w, h] = [filled.x, filled.y, filled.width, filled.height].map((length) => length / scale);
  return { filled, box: { x, y, w, h } };
}

function floodInWorker(canvas: HTMLCanvasElement, task: FloodTask): Promise<FilledArea | null> {
  const frame = new VideoFrame(canvas, { timestamp: 0 });
  return pool.run({ frame, ...task }, [frame, ...(task.within ? [task.within.buffer] : [])]);
}

function floodHere(canvas: HTMLCanvasElement, task: FloodTask): FilledArea | null {
  const { width, height } = canvas;
  return flood(context2D(canvas).getImageData(0, 0, width, height), task);
}

function alphaOf(canvas: HTMLCanvasElement): Uint8Array<ArrayBuffer> {
  const { data } = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
  const alpha = new Uint8Array(data.length >> 2);
  for (let place = 0; place < alpha.length; place++) alpha[place] = data[4 * place + 3];
  return alpha;
}
