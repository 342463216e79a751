import { roomIn } from "../coder-queue.ts";
import { createSampler, type PcmPiece } from "./pcm.ts";

const mostWaiting = 800;
/** Decoded packets that go on together: one by one they cost as much as their decoding. */
const atOnce = 16;

/** Decodes runs of coded sound one after another. What came before an error is given all the same. */
export async function* decodeChunks(
  config: AudioDecoderConfig,
  runs: AsyncIterable<Iterable<EncodedAudioChunk>>,
): AsyncGenerator<PcmPiece, void, void> {
  const ready: AudioData[] = [];
  let failed = false;
  const decoder = new AudioDecoder({
    output: (data) => void ready.push(data),
    error: () => {
      failed = true;
    },
  });
  const take = createSampler();
  const next = () => {
    const packets = ready.splice(0, neighbours(ready));
    return take(packets, packets[0].timestamp / 1_000_000);
  };
  try {
    decoder.configure(config);
    for await (const run of runs) {
      for (const chunk of run) {
        if (failed) break;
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
    for (const data of ready) data.close();
    if (decoder.state !== "closed") decoder.close();
  }
}

/** How many of the first packets follow each other without a gap and in one form */
function neighbours(packets: readonly AudioData[]): number {
  const [{ numberOfChannels, sampleRate }] = packets;
  for (let index = 1; index < Math.min(packets.length, atOnce); index++) {
    const before = packets[index - 1];
    const packet = packets[index];
    const gap = packet.timestamp - before.timestamp - (before.numberOfFrames / sampleRate) * 1_000_000;
    const same = packet.numberOfChannels === numberOfChannels && packet.sampleRate === sampleRate;
    if (!same || Math.abs(gap) > 100) return index;
  }
  return Math.min(packets.length, atOnce);
}
