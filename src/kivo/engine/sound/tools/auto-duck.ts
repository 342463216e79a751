import { dbToGain } from "../../../model/decibels.ts";
import { sourceTimeAt } from "../../../model/evaluation/clip-values.ts";
import { makeKeyframe } from "../../../model/evaluation/keyframes.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoKeyframe } from "../../../model/records/keyframe.ts";
import { type KivoProject, mediaOf } from "../../../model/records/project.ts";
import type { SoundStore } from "../../media/sound-store.ts";
import { isHeard } from "../play/clip-sound.ts";

/** 1 for each frame of the timeline on which somebody speaks */
export type SpeechFrames = Uint8Array;

/** Frames that are looked at together */
const atOnce = 300;

/** Finds speech on voice tracks, given by their ids: where their sound is louder than a threshold in dB. */
export async function findSpeech(
  project: KivoProject,
  store: SoundStore,
  voiceTracks: ReadonlySet<string>,
  threshold = -38,
): Promise<SpeechFrames> {
  const { fps, clips } = project;
  const voices = clips.filter((clip) => voiceTracks.has(clip.track) && isHeard(clip));
  const speech = new Uint8Array(Math.ceil(Math.max(0, ...clips.map(clipEnd))) + 1);
  const least = dbToGain(threshold);
  for (const clip of voices) {
    const media = mediaOf(project, clip);
    if (!media) continue;
    for (let first = Math.ceil(clip.start); first < clipEnd(clip); first += atOnce) {
      const last = Math.min(first + atOnce, Math.ceil(clipEnd(clip))) - 1;
      const times = [first, last].map((frame) => sourceTimeAt(clip, frame, fps, media));
      const from = Math.min(...times);
      const audio = await store.ensure(media, from, Math.max(...times) + 1 / fps);
      if (!audio) continue;
      const { sampleRate, channels } = audio;
      for (let frame = first; frame <= last; frame++) {
        const start = Math.floor((sourceTimeAt(clip, frame, fps, media) - from) * sampleRate);
        const heard = channels[0].subarray(start, start + Math.floor(sampleRate / fps));
        if (powerOf(heard, sampleRate / fps) > least) speech[frame] = 1;
      }
    }
  }
  return bridged(speech, Math.round(0.5 * fps));
}

function powerOf(samples: Float32Array, length: number): number {
  let sum = 0;
  for (const sample of samples) sum += sample * sample;
  return Math.sqrt(sum / Math.max(1, Math.floor(length)));
}

/** Short pauses belong to what is said. */
function bridged(speech: Uint8Array, pause: number): Uint8Array {
  let last = Number.NEGATIVE_INFINITY;
  for (let frame = 0; frame < speech.length; frame++) {
    if (!speech[frame]) continue;
    if (frame - last <= pause) speech.fill(1, last, frame);
    last = frame;
  }
  return speech;
}

/** Lowers music by keyframes of its volume while somebody speaks; what it had of them is replaced. */
export function duckMusic(
  project: KivoProject,
  speech: SpeechFrames,
  musicTracks: ReadonlySet<string>,
  depth = -12,
): KivoProject {
  const clips = project.clips.map((clip) => {
    if (clip.kind !== "audio" || !musicTracks.has(clip.track)) return clip;
    const { volume: _, ...others } = clip.keys;
    const volume = duckingKeys(clip, speech, project.fps, depth);
    return { ...clip, keys: volume.length ? { ...others, volume } : others };
  });
  return { ...project, clips };
}

function duckingKeys(clip: KivoClip, speech: SpeechFrames, fps: number, depth: number): KivoKeyframe[] {
  const lead = Math.round(0.25 * fps);
  const tail = Math.round(0.6 * fps);
  const low = clip.volume + depth;
  let keys: KivoKeyframe[] = [];
  let before = -1;
  const add = (frame: number, value: number): void => {
    if (frame > before) keys.push(makeKeyframe(frame, value, undefined, "inout"));
    before = frame;
  };
  let ducks = false;
  for (let frame = 0; frame < clip.length; frame++) {
    const speaks = speech[Math.round(clip.start) + frame] === 1;
    if (speaks === ducks) continue;
    ducks = speaks;
    if (speaks) {
      add(Math.max(0, frame - lead), clip.volume);
      // Music that would still be rising here, or begins with the first word, stays low.
      keys = keys.filter(({ f }) => f < frame);
      before = Math.min(before, frame - 1);
      add(frame, low);
    } else {
      add(frame, low);
      add(frame + tail, clip.volume);
    }
  }
  return keys.filter(({ f }) => f <= clip.length);
}
