import type { PcmAudio } from "../../../media/sound/pcm.ts";
import { mixRate } from "../../../media/sound/resample.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { SoundStore } from "../media/sound-store.ts";
import { loadAudioWorklets } from "./effects/load-worklets.ts";
import { newCompressors, warmUp } from "./mix/compressors.ts";
import { buildMixGraph } from "./mix/mix-graph.ts";
import { needsWorklet } from "./mix/stages.ts";
import { Voices } from "./play/voices.ts";

/** Seconds that are mixed between two looks at what comes next */
const section = 10;

export interface MixdownOptions {
  readonly signal?: AbortSignal | undefined;
  /** 0 to 1 */
  readonly onProgress?: ((done: number) => void) | undefined;
}

/**
 * The sound of a range of frames, left and right, as it is heard while playing. One mix runs through the whole range and
 * pauses where sounds of the next stretch have to be brought: only they lie in memory. Fails with the signal's reason.
 */
export function mixdown(
  project: KivoProject,
  store: SoundStore,
  from: number,
  to: number,
  { signal, onProgress }: MixdownOptions = {},
): Promise<PcmAudio> {
  return new Promise((resolve, reject) => {
    const cancel = () => reject(signal?.reason);
    if (signal?.aborted) return cancel();
    signal?.addEventListener("abort", cancel);
    mix(project, store, from, to, () => signal?.aborted ?? false, onProgress)
      .then(resolve, reject)
      .finally(() => signal?.removeEventListener("abort", cancel));
  });
}

async function mix(
  project: KivoProject,
  store: SoundStore,
  from: number,
  to: number,
  isCancelled: () => boolean,
  onProgress: MixdownOptions["onProgress"],
): Promise<PcmAudio> {
  const silence = warmUp * mixRate;
  const length = silence + Math.ceil(Math.max(0.05, (to - from) / project.fps) * mixRate);
  const end = length / mixRate;
  const ctx = new OfflineAudioContext(2, length, mixRate);
  const effects = [
    ...[project.master, ...project.tracks].map(({ fx }) => fx),
    ...project.clips.map(({ audioFx }) => audioFx),
  ];
  // The browser keeps each worklet that was loaded, with its thread, until the page closes.
  const worklets = effects.some((fx) => fx && needsWorklet(fx)) && (await loadAudioWorklets(ctx));
  const graph = buildMixGraph({ ctx, live: false, worklets, compressors: newCompressors(ctx) }, project);
  const voices = new Voices({ mix: graph, fps: project.fps, rate: 1, from, start: warmUp });

  /** Brings all that sounds before a time of the clock. */
  const bring = async (until: number): Promise<void> => {
    // What effects delay has to begin that much earlier.
    const frame = from + (until - warmUp + 0.1) * project.fps;
    await Promise.all(
      voices.before(Math.min(to, frame), project).map(async (voice) => {
        for (let stretch = voice.wanted(until); stretch; stretch = voice.wanted(until))
          voice.add(await store.ensure(voice.media, stretch.from, stretch.to));
      }),
    );
  };

  let reached = section;
  await bring(reached);
  let pause = reached < end ? ctx.suspend(reached) : null;
  const rendering = ctx.startRendering();
  while (pause) {
    await pause;
    onProgress?.(reached / end);
    reached += section;
    // The store has decoded it meanwhile. Sources that wait for their turn would cost as much as those that sound.
    if (!isCancelled()) await bring(reached);
    pause = reached < end && !isCancelled() ? ctx.suspend(reached) : null;
    // A mix that stands still would keep its memory for good: cancelled, it runs to its end in silence.
    if (isCancelled()) {
      voices.disconnect();
      graph.disconnect();
    }
    void ctx.resume();
  }
  const mixed = await rendering;
  // The browser keeps a context that had worklets for good, with all that is connected: 40 MB for each reverb.
  voices.disconnect();
  graph.disconnect();
  return {
    sampleRate: mixRate,
    channels: [0, 1].map((channel) => {
      const { buffer } = mixed.getChannelData(channel);
      // Taken out, as the samples would stay as well
      return new Float32Array(structuredClone(buffer, { transfer: [buffer] })).subarray(silence);
    }),
  };
}
