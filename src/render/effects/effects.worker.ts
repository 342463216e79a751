/*
 * Paints each requested picture onto a canvas, runs the layer's effects over it and answers with
 * the finished pixels as a bitmap.
 */
import { answerRequests } from "../../base/worker-pool.ts";
import type { Layer } from "../../design/records/index.ts";
import { canvasFrom } from "../../store/picture-for-worker.ts";
import type { DeviceBox } from "./halftone-shading.ts";
import { applyLayerEffects } from "./layer-effects.ts";

export interface EffectsTask {
  readonly picture: ImageBitmap;
  readonly layer: Pick<Layer, "effects" | "fillOpacity">;
  readonly scale: number;
  readonly box: DeviceBox;
}

answerRequests<EffectsTask, ImageBitmap>(
  ({ picture, layer, scale, box }) => {
    // The casts satisfy the effects code, which is typed for page canvases; they change nothing at
    // run time.
    const canvas = canvasFrom(picture) as unknown as HTMLCanvasElement;
    const finished = applyLayerEffects(canvas, layer, scale, box) as unknown as OffscreenCanvas;
    return finished.transferToImageBitmap();
  },
  (finished) => [finished],
);
