/*
 * Answers each request by scaling a video frame to the size asked for, reading its pixels, tracing
 * them and packing the shapes. The second function gathers the buffers behind the packed shapes.
 */
import { answerRequests } from "../../base/worker-pool.ts";
import type { TraceOptions } from "./options.ts";
import { type PackedShape, packShape } from "./packed-shapes.ts";
import { traceImage } from "./trace-image.ts";

export interface TraceTask {
  readonly frame: VideoFrame;
  /** To be traced from a copy of that size */
  readonly width: number;
  readonly height: number;
  readonly options: TraceOptions;
  /** Of the result, in the caller's units */
  readonly size: { readonly width: number; readonly height: number };
}

answerRequests(
  async ({ frame, width, height, options, size }: TraceTask): Promise<PackedShape[]> => {
    const resized = { resizeWidth: width, resizeHeight: height, resizeQuality: "high" } as const;
    const bitmap = await createImageBitmap(frame, resized);
    // The bitmap holds its own pixels by now, so the frame's memory can go before the slow part.
    frame.close();
    const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
    context.drawImage(bitmap, 0, 0);
    bitmap.close();
    // Traced 1000 pixels wide for a result 250 wide, x is scaled by 0.25.
    const scale = { x: size.width / width, y: size.height / height };
    return traceImage(context.getImageData(0, 0, width, height), options, scale).map(packShape);
  },
  (shapes) => shapes.flatMap(({ counts, values }) => [counts.buffer, values.buffer]),
);
