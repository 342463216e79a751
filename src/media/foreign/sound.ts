import { createSampler, type SoundReader } from "../sound/pcm.ts";
import { clockStart, openForeign } from "./input.ts";

export async function openForeignSound(url: string): Promise<SoundReader | null> {
  const input = await openForeign(url);
  const track = await input?.getPrimaryAudioTrack();
  if (!input || !track || !(await track.canDecode())) {
    input?.dispose();
    return null;
  }
  const { AudioSampleSink } = await import("mediabunny");
  const sink = new AudioSampleSink(track);
  const start = await clockStart(input);
  return {
    sampleRate: await track.getSampleRate(),
    duration: (await track.computeDuration()) - start,
    async *pieces(from, to) {
      const take = createSampler();
      for await (const sample of sink.samples(from + start, to + start)) {
        yield take([sample], sample.timestamp - start);
      }
    },
    close: () => input.dispose(),
  };
}
