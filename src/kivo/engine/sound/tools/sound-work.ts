/*
 * Keeps synthesis and loudness measuring off the page's thread by sending both to one shared pool
 * of workers. The casts hold because the worker answers "make" with audio and "measure" with a
 * loudness result.
 */
import { createWorkerPool } from "../../../../base/worker-pool.ts";
import type { PcmAudio } from "../../../../media/sound/pcm.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import type { SoundStore } from "../../media/sound-store.ts";
import type { SoundControls, SoundKind } from "../designer/presets.ts";
import { type MixdownOptions, mixdown } from "../mixdown.ts";
import type { LoudnessResult } from "./loudness.ts";
import type { SoundAnswer, SoundTask } from "./sound.worker.ts";

const workers = createWorkerPool<SoundTask, SoundAnswer>(
  () => new Worker(new URL("./sound.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 10_000 },
);

/** A sound of the designer, made beside the page */
export const makeSound = (sound: SoundKind, controls: SoundControls): Promise<PcmAudio> =>
  workers.run({ kind: "make", sound, controls }) as Promise<PcmAudio>;

/** How loud a range of the film is as a whole */
export async function measureMix(
  project: KivoProject,
  store: SoundStore,
  from: number,
  to: number,
  options?: MixdownOptions,
): Promise<LoudnessResult> {
  const audio = await mixdown(project, store, from, to, options);
  // The buffers go along beside the task, so `audio` must not be read after this call. It was
  // mixed for this measurement alone.
  const memory = audio.channels.map(({ buffer }) => buffer);
  return workers.run({ kind: "measure", audio }, memory, options?.signal) as Promise<LoudnessResult>;
}
