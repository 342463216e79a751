import { movingHand } from "../../../../base/moving-hand.ts";
import { createWorkerPool } from "../../../../base/worker-pool.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { encoderFor } from "../../../../media/film/encoder-config.ts";
import { answerWrites, writeExport } from "../../../../media/film/export-file.ts";
import type { FilmProgress, SceneFilm, SceneFilmTask } from "../../../stage/capture/film.worker.ts";

export type { FilmProgress, SceneFilm };

const workers = createWorkerPool<SceneFilmTask, null>(
  () => new Worker(new URL("../../../stage/capture/film.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 2000 },
);

/**
 * Writes the scene as a film where the user says. Null when that was cancelled, or `signal` was; then, and whenever it
 * fails, nothing is left of the file.
 */
export async function exportSceneFilm(
  name: string,
  film: SceneFilm,
  onProgress: (progress: FilmProgress) => void,
  signal: AbortSignal,
): Promise<string | null> {
  const host = desktop().kivo;
  if (!host) throw new Error("Video export needs the desktop app.");
  if (typeof VideoEncoder === "undefined") throw new Error("Video export needs a newer version of the app.");
  const { width, height, fps, mbps } = film;
  await encoderFor("h264", width, height, fps, mbps).catch(() => {
    throw new Error(`This computer can't encode H.264 at ${width} × ${height}. Try a smaller size.`);
  });
  return writeExport(
    host,
    { suggestedName: `${name}.mp4`, extension: "mp4" },
    async (write) => {
      const [writes, reports] = [new MessageChannel(), new MessageChannel()];
      answerWrites(writes.port1, write);
      reports.port1.onmessage = ({ data }: MessageEvent<FilmProgress>) => onProgress(data);
      const ports = { writes: writes.port2, reports: reports.port2 };
      try {
        await workers.run({ ...film, ...ports, hand: movingHand }, Object.values(ports), signal);
      } finally {
        writes.port1.close();
        reports.port1.close();
      }
    },
    signal,
  );
}
