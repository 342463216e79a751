import { createPassingMap } from "../../base/passing-map.ts";
import { createKeyedQueue } from "../../base/queue.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import { VideoTrackDecoder } from "../pictures/track-decoder.ts";
import { openSound } from "../sound/open-sound.ts";
import { type PcmAudio, readSound, type SoundReader } from "../sound/pcm.ts";
import { mixRate, resample } from "../sound/resample.ts";
import { type PeakData, readWaveform } from "../sound/waveform.ts";
import { type MediaFacts, probeMedia } from "./probe.ts";
import { pixelsOf } from "./upright-pixels.ts";

/** What the worker can be asked for, and what it answers */
export interface MediaTasks {
  probe: { task: { url: string; sound: boolean }; answer: MediaFacts | null };
  /** `reader` names a decoder that stays open until it is closed. */
  picture: {
    task: {
      reader: string;
      url: string;
      seconds: number;
      form: "frame" | "pixels";
      /** Rather a near picture soon than the right one later */
      hurry: boolean;
      /** None that follows will be asked for next. */
      alone: boolean;
      /** Of a picture that is done with; handed over to be written anew */
      memory?: ArrayBuffer;
    };
    answer: ShownPicture | null;
  };
  thumbnail: {
    task: { reader: string; url: string; seconds: number; height: number };
    answer: ImageBitmap | null;
  };
  close: { task: { reader: string }; answer: null };
  /** At the rate of the mix */
  sound: { task: { url: string; from: number; to: number }; answer: PcmAudio | null };
  waveform: { task: { url: string }; answer: PeakData | null };
}

export type MediaTask = {
  [Kind in keyof MediaTasks]: { kind: Kind } & MediaTasks[Kind]["task"];
}[keyof MediaTasks];
type MediaAnswer = MediaTasks[keyof MediaTasks]["answer"];

/** A film's picture, and how long it shows */
export interface ShownPicture {
  readonly picture: VideoFrame | { data: Uint8Array<ArrayBuffer>; width: number; height: number };
  /** Seconds */
  readonly from: number;
  readonly to: number;
  /** Upright and in square pixels */
  readonly width: number;
  readonly height: number;
}

const decoders = new Map<string, Promise<VideoTrackDecoder | null>>();
const sounds = createPassingMap<Promise<SoundReader | null>>(8, 60_000);
const inOrder = createKeyedQueue();

function decoderOf(reader: string, url: string): Promise<VideoTrackDecoder | null> {
  const known = decoders.get(reader);
  if (known !== undefined) return known;
  const opening = VideoTrackDecoder.open(url);
  decoders.set(reader, opening);
  return opening;
}

function soundOf(url: string): Promise<SoundReader | null> {
  const known = sounds.get(url);
  if (known !== undefined) return known;
  const opening = openSound(url);
  sounds.set(url, opening);
  return opening;
}

async function shownAt(reader: string, url: string, seconds: number, hurry = false, alone = false) {
  const decoder = await decoderOf(reader, url);
  const frame = (hurry && (await decoder?.nearPicture(seconds))) || (await decoder?.frameAt(seconds, alone));
  return decoder && frame ? { frame, source: decoder.source } : null;
}

/** Seconds that are read along on both sides: whole samples at all usual rates */
const margin = 0.04;

async function readForMix(reader: SoundReader, from: number, to: number): Promise<PcmAudio | null> {
  if (reader.sampleRate === mixRate) return readSound(reader, from, to);
  const start = Math.max(0, from - margin);
  const audio = await readSound(reader, start, to + margin);
  return audio && resample(audio, from - start, to - from);
}

async function answer(task: MediaTask): Promise<MediaAnswer> {
  switch (task.kind) {
    case "probe":
      return probeMedia(task.url, task.sound);
    case "picture":
      return inOrder(task.reader, async () => {
        const shown = await shownAt(task.reader, task.url, task.seconds, task.hurry, task.alone);
        if (!shown) return null;
        const { frame, source } = shown;
        const from = frame.timestamp / 1_000_000;
        const to = from + (frame.duration ?? 0) / 1_000_000;
        const picture = task.form === "frame" ? frame : await pixelsOf(frame, task.memory);
        return {
          picture,
          from,
          to,
          width: source.width,
          height: source.height,
        };
      });
    case "thumbnail":
      return inOrder(task.reader, async () => {
        const shown = await shownAt(task.reader, task.url, task.seconds);
        if (!shown) return null;
        const { width, height } = shown.source;
        const resizeWidth = Math.max(1, Math.round((task.height * width) / Math.max(1, height)));
        const size = { resizeWidth, resizeHeight: task.height, resizeQuality: "low" } as const;
        return createImageBitmap(shown.frame, size).finally(() => shown.frame.close());
      });
    case "close":
      return inOrder(task.reader, async () => {
        const decoder = await decoders.get(task.reader);
        decoders.delete(task.reader);
        decoder?.close();
        return null;
      });
    case "sound": {
      const reader = await soundOf(task.url);
      return reader && readForMix(reader, task.from, task.to);
    }
    case "waveform": {
      const reader = await soundOf(task.url);
      return reader && readWaveform(reader);
    }
  }
}

function transferOf(answer: MediaAnswer): Transferable[] {
  if (!answer) return [];
  if (answer instanceof ImageBitmap) return [answer];
  if ("channels" in answer) return answer.channels.map(({ buffer }) => buffer);
  if ("data" in answer) return [answer.data.buffer];
  if (!("picture" in answer)) return [];
  const { picture } = answer;
  return [picture instanceof VideoFrame ? picture : picture.data.buffer];
}

answerRequests(answer, transferOf);
