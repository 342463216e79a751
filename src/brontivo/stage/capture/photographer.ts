import { idle } from "../../../base/idle.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import type { CaptureAnswer, CaptureRequest, CaptureWish } from "./capture-request.ts";
import { newsOf, shareOut } from "./scene-news.ts";

export interface Photographer {
  /** One after another; the view on the page isn't touched. What is aborted takes no more time. */
  take(
    scene: SceneDocument,
    wish: CaptureWish,
    signal?: AbortSignal,
    /** Is told the share that is drawn, from 0 to 1 */
    onProgress?: (share: number) => void,
  ): Promise<Blob>;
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
  async function ask(...[scene, wish, signal, onProgress]: Parameters<Photographer["take"]>): Promise<Blob> {
    signal?.throwIfAborted();
    const before = told;
    told = scene;
    const news = shareOut(newsOf(scene, before));
    const { port1, port2: reports } = new MessageChannel();
    port1.onmessage = ({ data }: MessageEvent<number>) => onProgress?.(data);
    try {
      // Copying megabytes takes its time: the page answers in between.
      for (const part of news.slice(0, -1)) {
        await pool.run({ news: part });
        await idle();
      }
      return (await pool.run({ news: news.at(-1)!, wish, reports }, [reports], signal))!;
    } catch (error) {
      told = null;
      throw error;
    } finally {
      port1.close();
    }
  }

  return {
    take(...wishes) {
      const picture = last.then(() => ask(...wishes));
      last = picture.catch(() => undefined);
      return picture;
    },
    dispose: () => worker?.terminate(),
  };
}
