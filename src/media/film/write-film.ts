import { bytesOf } from "../bytes/bytes-of.ts";
import { roomIn } from "../coder-queue.ts";
import { Mp4Muxer, type WriteBytes } from "../mp4/muxer.ts";
import type { PcmAudio } from "../sound/pcm.ts";
import { av1Record } from "./av1-record.ts";
import { chooseSoundCoding, encodeSound, type SoundCoding } from "./encode-sound.ts";
import { encoderFor, type FilmCodec } from "./encoder-config.ts";
import { gatherBytes } from "./gather-bytes.ts";

/** Pixels of exactly the film's size: RGBA, first row on top. A frame is closed by the writer. */
export type FilmPicture =
  | VideoFrame
  | OffscreenCanvas
  | { readonly data: Uint8Array | Uint8ClampedArray; readonly width: number; readonly height: number };

export interface Film {
  readonly codec: FilmCodec;
  /** Even numbers of pixels */
  readonly width: number;
  readonly height: number;
  readonly fps: number;
  /** Megabits a second */
  readonly mbps: number;
  /** Pictures */
  readonly count: number;
  /** Asked for one after another. `seconds` is the moment that the picture shows, from the film's start. */
  picture(index: number, seconds: number): FilmPicture | Promise<FilmPicture>;
  /** All of it is written before the first picture. */
  readonly sound?: {
    readonly kbps: number;
    /** Stretches at 48 kHz that follow each other without a gap */
    readonly stretches: AsyncIterable<PcmAudio>;
  };
}

const mostWaiting = 6;

/** Rates such as 29.97 are thousandths of 1001. */
export function timeBase(fps: number): { timescale: number; frameDuration: number } {
  const whole = Math.round(1.001 * fps);
  const slowed = Math.abs(1.001 * fps - whole) < 0.01 && Math.abs(fps - Math.round(fps)) > 0.01;
  return slowed
    ? { timescale: whole * 1000, frameDuration: 1001 }
    : { timescale: Math.round(fps) * 1000, frameDuration: 1000 };
}

/**
 * Makes an MP4 film of pictures that are drawn one at a time, and gives its bytes out as they come. Runs in a worker or
 * on the page. Fails with a sentence for the user, or with the signal's reason; whoever owns the file removes it then.
 * Answers which coding the sound got: null when there is none, or no encoder for it.
 */
export async function writeFilm(
  film: Film,
  write: WriteBytes,
  signal?: AbortSignal,
): Promise<{ sound: SoundCoding["codec"] | null }> {
  const { codec, width, height, fps, mbps, sound } = film;
  const config = await encoderFor(codec, width, height, fps, mbps);
  const coding = sound ? await chooseSoundCoding(sound.kbps) : null;
  const bytes = gatherBytes(write);
  const check = async () => {
    signal?.throwIfAborted();
    await bytes.check();
  };
  const muxer = new Mp4Muxer(
    bytes.write,
    { codec: config.codec, width, height, ...timeBase(fps) },
    coding && { codec: coding.codec, sampleRate: 48_000, channels: 2 },
  );
  await muxer.start();
  if (sound && coding) await encodeSound(coding, sound.stretches, muxer, check);
  await encodePictures(film, config, muxer, check);
  await muxer.finish();
  await bytes.finish();
  signal?.throwIfAborted();
  return { sound: coding?.codec ?? null };
}

async function encodePictures(
  { codec, fps, count, picture }: Film,
  config: VideoEncoderConfig,
  muxer: Mp4Muxer,
  check: () => Promise<void>,
): Promise<void> {
  const { timescale, frameDuration } = timeBase(fps);
  const groupLength = Math.max(1, Math.round(2 * fps));
  let failure: Error | null = null;
  let written = 0;
  const encoder = new VideoEncoder({
    output(chunk, meta) {
      const data = new Uint8Array(chunk.byteLength);
      chunk.copyTo(data);
      const given = meta?.decoderConfig?.description;
      const description = given ? bytesOf(given) : codec === "av1" && !written ? av1Record(data) : undefined;
      if (description) muxer.setVideoDescription(description);
      const shown = Math.round((chunk.timestamp / 1_000_000) * timescale);
      const decoded = written++ * frameDuration;
      void muxer.addVideo(data, chunk.type === "key", shown - decoded, frameDuration);
    },
    error(error) {
      failure = error;
    },
  });
  try {
    encoder.configure(config);
    for (let index = 0; index < count; index++) {
      await check();
      const seconds = (index * frameDuration) / timescale;
      const frame = frameOf(await picture(index, seconds), seconds, frameDuration / timescale);
      try {
        if (failure) throw failure;
        encoder.encode(frame, { keyFrame: index % groupLength === 0 });
      } finally {
        frame.close();
      }
      const hasRoom = () => encoder.encodeQueueSize <= mostWaiting;
      while (!hasRoom() && !failure) await roomIn(encoder, hasRoom);
    }
    await encoder.flush();
    if (failure) throw failure;
  } finally {
    if (encoder.state !== "closed") encoder.close();
  }
}

function frameOf(picture: FilmPicture, seconds: number, length: number): VideoFrame {
  const times = {
    timestamp: Math.round(seconds * 1_000_000),
    duration: Math.round(length * 1_000_000),
  };
  if (picture instanceof VideoFrame) {
    const timed = new VideoFrame(picture, times);
    picture.close();
    return timed;
  }
  if (picture instanceof OffscreenCanvas) return new VideoFrame(picture, { ...times, alpha: "discard" });
  const { data, width, height } = picture;
  return new VideoFrame(data, {
    ...times,
    format: "RGBX",
    codedWidth: width,
    codedHeight: height,
    // Films hold colours in the narrow range; told otherwise, many players show them pale or harsh.
    colorSpace: { primaries: "bt709", transfer: "bt709", matrix: "bt709", fullRange: false },
  });
}
