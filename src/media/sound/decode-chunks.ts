import { roomIn } from "../coder-queue.ts";
import { createSampler, type PcmPiece } from "./pcm.ts";

const mostWaiting = 800;
/** Microseconds by which a packet's own time may miss what comes out of counting samples */
const largestMiss = 50_000;
/** Decoded packets that go on together: one by one they cost as much as their decoding. */
const atOnce = 16;

/**
 * Decodes runs of coded sound one after another. What came before an error is given all the same. Decoders count on
 * through gaps, as recorders leave them where nothing was heard: behind these the packets tell the time.
 */
export async function* decodeChunks(
  config: AudioDecoderConfig,
  runs: AsyncIterable<Iterable<EncodedAudioChunk>>,
): AsyncGenerator<PcmPiece, void, void> {
  const ready: Decoded[] = [];
  const told: number[] = [];
  let late = 0;
  let failed = false;
  const decoder = new AudioDecoder({
    output(data) {
      const miss = (told.shift() ?? 0) - data.timestamp;
      if (Math.abs(miss - late) > largestMiss) late = miss;
      ready.push({ data, time: data.timestamp + late });
    },
    error: () => {
      failed = true;
    },
  });
  const take = createSampler();
  const next = () => {
    const packets = ready.splice(0, neighbours(ready));
    return take(
      packets.map(({ data }) => data),
      packets[0].time / 1_000_000,
    );
  };
  try {
    decoder.configure(config);
    for await (const run of runs) {
      for (const chunk of run) {
        if (failed) break;
        told.push(chunk.timestamp);
        decoder.decode(chunk);
        // A pause for each single packet would take longer than its decoding.
        if (decoder.decodeQueueSize > mostWaiting)
          await roomIn(decoder, () => decoder.decodeQueueSize <= mostWaiting / 2);
        while (ready.length >= atOnce) yield next();
      }
    }
    if (!failed) await decoder.flush().catch(() => undefined);
    while (ready.length) yield next();
  } finally {
    for (const { data } of ready) data.close();
    if (decoder.state !== "closed") decoder.close();
  }
}

interface Decoded {
  readonly data: AudioData;
  /** Microseconds */
  readonly time: number;
}

/** How many of the first packets follow each other without a gap and in one form */
function neighbours(packets: readonly Decoded[]): number {
  const { numberOfChannels, sampleRate } = packets[0].data;
  for (let index = 1; index < Math.min(packets.length, atOnce); index++) {
    const before = packets[index - 1];
    const { data, time } = packets[index];
    const gap = time - before.time - (before.data.numberOfFrames / sampleRate) * 1_000_000;
    const same = data.numberOfChannels === numberOfChannels && data.sampleRate === sampleRate;
    if (!same || Math.abs(gap) > 100) return index;
  }
  return Math.min(packets.length, atOnce);
}
