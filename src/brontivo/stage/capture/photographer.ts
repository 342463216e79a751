import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import type { CaptureAnswer, CaptureRequest, CaptureWish } from "./capture-request.ts";
import { newsOf } from "./scene-news.ts";

export interface Photographer {
  /** One after another; the view on the page isn't touched. What is aborted takes no more time. */
  take(scene: SceneDocument, wish: CaptureWish, signal?: AbortSignal): Promise<Blob>;
  dispose(): void;
}

/** A second stage in a worker of its own. It starts with the first picture and ends after a rest. */
export function createPhotographer(): Photographer {
  let worker: Worker | null = null;
  let told: SceneDocument | null = null;
  const start = (): Worker => {
    worker = new Worker(new URL("./capture.worker.ts", import.meta.url), { type: "module" });
    return worker;
  };
  const pool = createWorkerPool<CaptureRequest, CaptureAnswer>(start);
  let last: Promise<unknown> = Promise.resolve();

  /** The news follow on what the worker heard last: one request at a time. */
  async function ask(scene: SceneDocument, wish: CaptureWish, signal?: AbortSignal): Promise<Blob> {
    signal?.throwIfAborted();
    const before = told;
    told = scene;
    try {
      return await pool.run({ news: newsOf(scene, before), wish }, [], signal);
    } catch (error) {
      told = null;
      throw error;
    }
  }

  return {
    take(scene, wish, signal) {
      const picture = last.then(() => ask(scene, wish, signal));
      last = picture.catch(() => undefined);
      return picture;
    },
    dispose: () => worker?.terminate(),
  };
}
