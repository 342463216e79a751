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

/** Milliseconds that a slow disk or network gets */
const patience = 15_000;

/** Null when nothing of the file can be decoded here, or no answer comes. Never reads a whole file. */
export const probeMedia = (url: string, sound: boolean): Promise<MediaFacts | null> =>
  Promise.race([readFacts(url, sound), new Promise<null>((resolve) => setTimeout(resolve, patience, null))]);

async function readFacts(url: string, sound: boolean): Promise<MediaFacts | null> {
  const tables = await probeMp4(url);
  if (sound) {
    const reader = await openSound(url);
    reader?.close();
    const duration = reader?.duration ?? tables?.audio?.duration;
    return duration === undefined ? null : { duration, width: 0, height: 0, fps: 0, hasAudio: true };
  }
  const decoder = await VideoTrackDecoder.open(url);
  if (!decoder) return null;
  const { width, height, fps, duration } = decoder.source;
  decoder.close();
  if (tables?.audio) return { duration: tables.duration, width, height, fps, hasAudio: true };
  // Cameras write sound that isn't compressed, whose tables we leave to others.
  const input = await openForeign(url);
  const hasAudio = Boolean(await input?.getPrimaryAudioTrack());
  // The decoder knows how long other files are as a whole; there it takes long to find out.
  const longest = tables && input ? Math.max(duration, await input.computeDuration()) : duration;
  input?.dispose();
  return { duration: longest, width, height, fps, hasAudio };
}
