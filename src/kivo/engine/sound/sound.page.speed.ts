/*
 * Measures how long sound work takes in the browser, and exports each measurement with a limit.
 * The mixdown is held against a bare Web Audio graph of the same length, the others against fixed
 * limits. Films and stores are built before the clock starts, so that probing files doesn't count.
 */
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import type { FilmName } from "../../../../tests/media/films.ts";
import { filmRecord } from "../../../../tests/media/page.ts";
import { newClip } from "../../model/records/clip.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { createProject, createTrack, type KivoProject } from "../../model/records/project.ts";
import { bufferOf } from "../media/playable-sound.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { createSoundStore } from "../media/sound-store.ts";
import { defaultSoundControls } from "./designer/presets.ts";
import { mixdown } from "./mixdown.ts";
import { makeSound } from "./tools/sound-work.ts";

const item = async (name: FilmName): Promise<MediaItem> => (await probeMediaFile(await filmRecord(name)))!;

const seconds = 600;

/** Ten minutes on six tracks */
async function sixTracks(): Promise<KivoProject> {
  const media = await item("ten-minutes.m4a");
  const tracks = Array.from({ length: 6 }, (_, index) => createTrack("audio", index + 1));
  // Lengths are frames: 600 seconds at 30 a second make 18,000.
  const clips = tracks.map(({ id }) => newClip("audio", id, 0, seconds * 30, { media: media.id }));
  return { ...createProject("Six tracks"), tracks, media: [media], clips };
}

/** The least that the browser needs: six sources with a gain each, all sound at hand */
async function bareGraph(): Promise<number> {
  const media = await item("ten-minutes.m4a");
  // Decoded before the timing begins, so that the limit holds rendering alone.
  const { buffer } = bufferOf((await createSoundStore().ensure(media, 0, seconds))!);
  return medianTime(async () => {
    const ctx = new OfflineAudioContext(2, seconds * 48_000, 48_000);
    for (let track = 0; track < 6; track++) {
      // A source can be started only once, so each run needs new ones.
      const source = new AudioBufferSourceNode(ctx, { buffer });
      source.connect(new GainNode(ctx, { gain: 0.5 })).connect(ctx.destination);
      source.start();
    }
    await ctx.startRendering();
  }, 1);
}

async function cancelling(): Promise<number> {
  const project = await sixTracks();
  const store = createSoundStore();
  const control = new AbortController();
  let pressed = 0;
  setTimeout(() => {
    // Stays 0 until the abort, so the mix has to take longer than the second before it.
    pressed = performance.now();
    control.abort();
  }, 1000);
  // mixdown rejects from its abort listener, so this ends when the caller hears of it, not when
  // the silenced rendering has run out.
  await mixdown(project, store, 0, seconds * 30, { signal: control.signal }).catch(() => undefined);
  return performance.now() - pressed;
}

/** Until the first second of sound is there, after jumps through an interview */
async function jumping(): Promise<number> {
  const media = await item("hour.m4a");
  const store = createSoundStore();
  let place = 0;
  return medianTime(() => {
    // 1237 and 3600 share no divisor: 1237, 2474, 111 and so on, and no place comes twice within
    // 3600 jumps. The store is kept, so a repeated place could be in memory already.
    place = (place + 1237) % 3600;
    return store.ensure(media, place, place + 1);
  });
}

const figures: Figure[] = [
  {
    name: "Kivo: ten minutes of six tracks mixed, against a bare graph",
    // Measured on the same machine, so that the limit moves with its speed.
    limit: async () => 4 * (await bareGraph()),
    async measure() {
      const project = await sixTracks();
      // Starts empty: unlike in the bare graph, fetching the sound is part of the time.
      const store = createSoundStore();
      return medianTime(() => mixdown(project, store, 0, seconds * 30), 1);
    },
  },
  { name: "Kivo: until a mixdown is cancelled", limit: 500, measure: cancelling },
  { name: "Kivo: sound after a jump into an hour", limit: 200, measure: jumping },
  {
    name: "Kivo: a minute of wind made",
    limit: 1000,
    measure: () => medianTime(() => makeSound("wind", { ...defaultSoundControls("wind"), length: 60 }), 3),
  },
];

export default figures;
