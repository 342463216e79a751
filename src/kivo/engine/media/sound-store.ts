import { createEmitter } from "../../../base/emitter.ts";
import { createWorkerPool } from "../../../base/worker-pool.ts";
import type { PcmAudio } from "../../../media/sound/pcm.ts";
import type { PeakData } from "../../../media/sound/waveform.ts";
import type { MediaTask } from "../../../media/worker/media.worker.ts";
import { startMediaWorker } from "../../../media/worker/media-worker.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { addressOf } from "./address.ts";
import { playable } from "./playable-sound.ts";

interface Section {
  /** Null while it is decoded, and where nothing can be heard */
  audio: PcmAudio | null;
  bytes: number;
  /** Milliseconds */
  used: number;
  readonly pending: Promise<unknown>;
  done: boolean;
  /** The file couldn't be read, as when its disk is out. */
  failed: boolean;
}

/** Seconds that are decoded together: an interview of an hour never lies in memory whole. */
export const sectionLength = 10;
/** Seconds behind a wanted stretch that are decoded along with it */
const ahead = 5;
const budget = 2 ** 29;
/** Milliseconds for which a section stays, however full the memory is */
const inUse = 5000;

/** The sound of media files: sections near the playhead, and the outlines of whole files. */
export function createSoundStore() {
  const decoders = createWorkerPool<MediaTask, PcmAudio | null>(startMediaWorker, {
    size: 2,
    restAfter: 60_000,
  });
  const outliners = createWorkerPool<MediaTask, PeakData | null>(startMediaWorker, { restAfter: 10_000 });
  const sections = new Map<string, Section>();
  const peaks = new Map<string, PeakData | "loading" | "none">();
  const changed = createEmitter();

  const isSilent = (media: MediaItem): boolean => !media.hasAudio || media.kind === "image";

  /** `again`: also when that has failed before */
  function sectionOf(media: MediaItem, index: number, again: boolean): Section {
    const url = addressOf(media);
    const key = `${url}#${index}`;
    const known = sections.get(key);
    if (known && !(known.failed && again)) {
      known.used = Date.now();
      return known;
    }
    const from = index * sectionLength;
    const decoding = decoders.run({ kind: "sound", url, from, to: from + sectionLength }).catch(() => {
      section.failed = true;
      return null;
    });
    const section: Section = {
      audio: null,
      bytes: 0,
      used: Date.now(),
      done: false,
      failed: false,
      pending: decoding.then((audio) => {
        section.audio = audio && playable(audio);
        section.done = true;
        section.bytes = (audio?.channels ?? []).reduce((sum, { byteLength }) => sum + byteLength, 0);
        makeRoom();
        changed.emit();
      }),
    };
    sections.set(key, section);
    return section;
  }

  function makeRoom(): void {
    let held = 0;
    for (const { bytes } of sections.values()) held += bytes;
    if (held <= budget) return;
    for (const [key, { bytes, used }] of [...sections].sort(([, one], [, other]) => one.used - other.used)) {
      if (held <= budget * 0.8 || used > Date.now() - inUse) break;
      sections.delete(key);
      held -= bytes;
    }
  }

  /** Those that a stretch lies in; none where the file has nothing */
  function sectionsOf(media: MediaItem, from: number, to: number, again: boolean): Section[] {
    const first = Math.max(0, Math.floor(from / sectionLength));
    const last = Math.ceil(Math.min(to, media.duration) / sectionLength);
    return Array.from({ length: Math.max(0, last - first) }, (_, index) =>
      sectionOf(media, first + index, again),
    );
  }

  function stretch(media: MediaItem, from: number, to: number, again = false): Section[] {
    const found = sectionsOf(media, from, to, again);
    sectionsOf(media, to, to + ahead, again);
    return found;
  }

  function get(media: MediaItem, from: number, to: number): PcmAudio | null {
    if (isSilent(media)) return null;
    const found = stretch(media, from, to);
    return found.every(({ done }) => done) ? join(found, from, to) : null;
  }

  async function ensure(media: MediaItem, from: number, to: number): Promise<PcmAudio | null> {
    if (isSilent(media)) return null;
    const found = stretch(media, from, to, true);
    await Promise.all(found.map(({ pending }) => pending));
    return join(found, from, to);
  }

  function outlineOf(media: MediaItem): PeakData | "loading" | "none" {
    if (isSilent(media)) return "none";
    const url = addressOf(media);
    const known = peaks.get(url);
    if (known) return known;
    peaks.set(url, "loading");
    const reading = outliners.run({ kind: "waveform", url }).catch(() => null);
    void reading.then((outline) => {
      peaks.set(url, outline ?? "none");
      changed.emit();
    });
    return "loading";
  }

  return {
    /**
     * The samples between two times of the file, silent where it has none; null while they are decoded, which begins
     * with the call, and when the file can't be heard at all. What follows is decoded ahead. Never write into them:
     * others may read the same memory.
     */
    get,
    /** The same, waited for. What couldn't be read before is tried again. */
    ensure,
    peaksOf(media: MediaItem): PeakData | null {
      const outline = outlineOf(media);
      return typeof outline === "string" ? null : outline;
    },
    /** "none": there is no sound, or none that can be decoded. */
    status(media: MediaItem): "none" | "ready" | "loading" {
      const outline = outlineOf(media);
      return typeof outline === "string" ? outline : "ready";
    },
    /** Sound or an outline has come, or failed. */
    onChange: changed.on,
    /** Forgets all samples; outlines stay. */
    dispose: (): void => sections.clear(),
  };
}

export type SoundStore = ReturnType<typeof createSoundStore>;

function join(sections: readonly Section[], from: number, to: number): PcmAudio | null {
  const heard = sections.find(({ audio }) => audio)?.audio;
  if (!heard) return null;
  const { sampleRate } = heard;
  const length = Math.round((to - from) * sampleRate);
  const start = Math.floor(Math.max(0, from) / sectionLength) * sectionLength;
  const first = Math.round((from - start) * sampleRate);
  if (sections.length === 1 && first >= 0 && first + length <= heard.channels[0].length)
    return { sampleRate, channels: heard.channels.map((samples) => samples.subarray(first, first + length)) };
  const channels = Array.from(
    { length: Math.max(...sections.map(({ audio }) => audio?.channels.length ?? 0)) },
    () => new Float32Array(length),
  );
  for (const [index, { audio }] of sections.entries()) {
    if (!audio) continue;
    const place = Math.round((start + index * sectionLength - from) * sampleRate);
    for (const [number, channel] of channels.entries()) {
      const samples = audio.channels[Math.min(number, audio.channels.length - 1)];
      const piece = samples.subarray(Math.max(0, -place), Math.max(0, length - place));
      channel.set(piece, Math.max(0, place));
    }
  }
  return { sampleRate, channels };
}

/** A copy that runs backwards */
export const reversed = ({ sampleRate, channels }: PcmAudio): PcmAudio => ({
  sampleRate,
  channels: channels.map((samples) => samples.slice().reverse()),
});
