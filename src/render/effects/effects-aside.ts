import { clamp } from "../../base/maths.ts";
import { createWorkerPool } from "../../base/worker-pool.ts";
import type { Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../canvas.ts";
import type { EffectsTask } from "./effects.worker.ts";
import type { DeviceBox } from "./halftone-shading.ts";

const pool = createWorkerPool<EffectsTask, ImageBitmap>(
  () => new Worker(new URL("./effects.worker.ts", import.meta.url), { type: "module" }),
  { size: clamp((globalThis.navigator?.hardwareConcurrency || 4) - 3, 1, 5), restAfter: 5000 },
);

/** What `applyLayerEffects` gives, worked out beside the page. The canvas may change at once. */
export async function effectsAside(
  canvas: HTMLCanvasElement,
  { effects, fillOpacity }: Layer,
  scale: number,
  box: DeviceBox,
): Promise<HTMLCanvasElement> {
  const picture = await createImageBitmap(canvas);
  const layer = { effects, ...(fillOpacity !== undefined && { fillOpacity }) };
  const bitmap = await pool.run({ picture, layer, scale, box }, [picture]);
  const finished = createCanvas(bitmap.width, bitmap.height);
  context2D(finished).drawImage(bitmap, 0, 0);
  bitmap.close();
  return finished;
}
