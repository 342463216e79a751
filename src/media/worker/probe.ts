import { silenceSince } from "../bytes/range-reader.ts";
import { openForeign } from "../foreign/input.ts";
import { probeMp4 } from "../mp4/tracks.ts";
import { VideoTrackDecoder } from "../pictures/track-decoder.ts";
import { openSound } from "../sound/open-sound.ts";

/** What a file tells of itself */
export interface MediaFacts {
  /** Seconds */
  readonly duration: number;
  /** Pixels as they are to be seen; 0 for sound */
  readonly width: number;
  readonly height: number;
  /** 0 when unknown */
  readonly fps: number;
  readonly hasAudio: boolean;
}

/** Milliseconds without a byte that a slow disk or network gets */
const patience = 15_000;

/**
 * Null when nothing of the file can be decoded here, or no answer comes. Only recordings that don't tell their length are
 * read to their end.
 */
export async function probeMedia(url: string, sound: boolean): Promise<MediaFacts | null> {
  const begun = performance.now();
  let looking: ReturnType<typeof setInterval> | undefined;
  const givenUp = new Promise<null>((resolve) => {
    looking = setInterval(() => silenceSince(begun) > patience && resolve(null), 1000);
  });
  return Promise.race([readFacts(url, sound), givenUp]).finally(() => clearInterval(looking));
}

async function readFacts(url: string, sound: boolean): Promise<MediaFacts | null> {
  const tables = await probeMp4(url);
  if (sound) {
    const reader = await openSound(url);
    const duration = (await reader?.duration()) ?? tables?.audio?.duration;
    reader?.close();
    return duration === undefined ? null : { duration, width: 0, height: 0, fps: 0, hasAudio: true };
  }
  const decoder = await VideoTrackDecoder.open(url);
  if (!decoder) return (await isSoundAlone(url)) ? readFacts(url, true) : null;
  const { source } = decoder;
  const { width, height, fps } = source;
  decoder.close();
  if (tables?.audio) return { duration: tables.duration, width, height, fps, hasAudio: true };
  // Cameras write sound that isn't compressed, whose tables we leave to others.
  const input = await openForeign(url);
  const hasAudio = Boolean(await input?.getPrimaryAudioTrack());
  const duration = tables && input ? await input.computeDuration() : await source.duration();
  return { duration, width, height, fps, hasAudio };
}

/** Voices that were recorded in a browser have names like films. */
async function isSoundAlone(url: string): Promise<boolean> {
  const input = await openForeign(url);
  return Boolean(input) && !(await input?.getPrimaryVideoTrack());
}
