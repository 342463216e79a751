import { createWorkerPool } from "../../base/worker-pool.ts";
import type { TraceOptions } from "./options.ts";
import { type PackedShape, unpackShapes } from "./packed-shapes.ts";
import type { TraceTask } from "./trace.worker.ts";
import type { TracedShape } from "./trace-image.ts";

interface Size {
  readonly width: number;
  readonly height: number;
}

type TraceSource = HTMLCanvasElement | OffscreenCanvas | ImageBitmap;

/**
 * More pixels than this (in colours, in one colour) only add specks, until no design could hold the result. Larger
 * pictures are traced from a smaller copy.
 */
const mostPixels = { color: 1_000_000, ink: 8_000_000 };

/** Traces pictures beside the page. A new request stops the one before, which then fails with an `AbortError`. */
export function createTracer() {
  const pool = createWorkerPool<TraceTask, PackedShape[]>(
    () => new Worker(new URL("./trace.worker.ts", import.meta.url), { type: "module" }),
  );
  let running: AbortController | null = null;
  return {
    /** `size`: the shapes' units, for example the layer's box in pixels; `longestSide`: for a quick preview. */
    async trace(
      source: TraceSource,
      options: TraceOptions,
      size: Size = source,
      longestSide = Number.POSITIVE_INFINITY,
    ): Promise<TracedShape[]> {
      running?.abort();
      const { signal } = (running = new AbortController());
      const { width, height } = source;
      const room = Math.sqrt(mostPixels[options.mode === "color" ? "color" : "ink"] / (width * height));
      const scale = Math.min(1, room, longestSide / Math.max(width, height));
      // Making the copy here would hold the page up.
      const frame = new VideoFrame(source, { timestamp: 0 });
      const noise = scale < 1 ? Math.max(1, options.noise * scale * scale) : options.noise;
      const task = {
        frame,
        width: Math.max(1, Math.round(width * scale)),
        height: Math.max(1, Math.round(height * scale)),
        options: { ...options, noise },
        size: { width: size.width, height: size.height },
      };
      return unpackShapes(await pool.run(task, [frame], signal), signal);
    },
    stop: () => running?.abort(),
  };
}

export type Tracer = ReturnType<typeof createTracer>;
