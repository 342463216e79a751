import { type PcmPiece, takePiece } from "./pcm.ts";

const mostWaiting = 200;

/** Decodes runs of coded sound one after another. What came before an error is given all the same. */
export async function* decodeChunks(
  config: AudioDecoderConfig,
  runs: AsyncIterable<readonly EncodedAudioChunk[]>,
): AsyncGenerator<PcmPiece, void, void> {
  const ready: AudioData[] = [];
  let failed = false;
  const decoder = new AudioDecoder({
    output: (data) => void ready.push(data),
    error: () => {
      failed = true;
    },
  });
  const next = () => takePiece(ready[0], ready.shift()!.timestamp / 1_000_000);
  try {
    decoder.configure(config);
    for await (const run of runs) {
      for (const chunk of run) {
        if (failed) break;
        decoder.decode(chunk);
        if (decoder.decodeQueueSize > mostWaiting) await roomIn(decoder);
        while (ready.length) yield next();
      }
    }
    if (!failed) await decoder.flush().catch(() => undefined);
    while (ready.length) yield next();
  } finally {
    for (const data of ready) data.close();
    if (decoder.state !== "closed") decoder.close();
  }
}

const roomIn = (decoder: AudioDecoder): Promise<void> =>
  new Promise((resolve) => {
    const done = () => {
      clearTimeout(timer);
      decoder.removeEventListener("dequeue", done);
      resolve();
    };
    // A decoder that fails reports nothing more.
    const timer = setTimeout(done, 200);
    decoder.addEventListener("dequeue", done);
  });
