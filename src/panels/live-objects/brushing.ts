import { createWorkerPool } from "../../base/worker-pool.ts";
import type { ArtBrushSettings, BrushedPath, BrushSources } from "../../design/art-brushes/brush-layers.ts";
import type { BrushTask } from "./brush.worker.ts";

const pool = createWorkerPool<BrushTask, BrushedPath[]>(
  () => new Worker(new URL("./brush.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 15_000 },
);

/** Brushes the paths in a worker. New settings stop the work on older ones; the same ones are worked out once. */
export function createBrushing(sources: BrushSources) {
  let asked: ArtBrushSettings | undefined;
  let made: Promise<BrushedPath[]>;
  let running = new AbortController();
  return {
    brush(settings: ArtBrushSettings): Promise<BrushedPath[]> {
      if (settings === asked) return made;
      running.abort();
      running = new AbortController();
      asked = settings;
      made = pool.run({ sources, settings }, [], running.signal);
      return made;
    },
    stop() {
      asked = undefined;
      running.abort();
    },
  };
}
