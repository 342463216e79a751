import { dbToGain } from "../../../model/decibels.ts";
import { sourceTimeAt } from "../../../model/evaluation/clip-values.ts";
import { makeKeyframe } from "../../../model/evaluation/keyframes.ts";
import { lockedTracks } from "../../../model/operations/space.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoKeyframe } from "../../../model/records/keyframe.ts";
import { type KivoProject, mediaOf } from "../../../model/records/project.ts";
import type { SoundStore } from "../../media/sound-store.ts";
import { isHeard } from "../play/clip-sound.ts";

/** 1 for each frame of the timeline on which somebody speaks */
export type SpeechFrames = Uint8Array;

/** Frames that are looked at together */
const atOnce = 300;

const voicesOf = ({ clips }: KivoProject, tracks: ReadonlySet<string>): readonly KivoClip[] =>
  clips.filter((clip) => tracks.has(clip.track) && isHeard(clip));

/** Whether all voices are still where they were when speech was looked for */
export function isSameSpeech(
  before: KivoProject,
  now: KivoProject,
  voiceTracks: ReadonlySet<string>,
): boolean {
  const [old, voices] = [voicesOf(before, voiceTracks), voicesOf(now, voiceTracks)];
  return (
    before.fps === now.fps &&
    old.length === voices.length &&
    old.every((clip, index) => clip === voices[index])
  );
}

/** Finds speech on voice tracks, given by their ids: where their sound is louder than a threshold in dB. */
export async function findSpeech(
  project: KivoProject,
  store: SoundStore,
  voiceTracks: ReadonlySet<string>,
  threshold = -38,
): Promise<SpeechFrames> {
  const { fps, clips } = project;
  const voices = voicesOf(project, voiceTracks);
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
        const end = start + Math.floor(sampleRate / fps);
        // Many cameras write the microphone to one side alone.
        const speaks = channels.some(
          (samples) => powerOf(samples.subarray(start, end), sampleRate / fps) > least,
        );
        if (speaks) speech[frame] = 1;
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

/** A place on the timeline up to which the music has been lowered, or is itself again */
interface Turn {
  readonly frame: number;
  readonly low: boolean;
}

/**
 * Lowers music by keyframes of its volume while somebody speaks; what it had of them is replaced. That of locked tracks
 * stays as it is.
 */
export function duckMusic(
  project: KivoProject,
  speech: SpeechFrames,
  musicTracks: ReadonlySet<string>,
  depth = -12,
): KivoProject {
  const turns = turnsOf(speech, project.fps);
  const locked = lockedTracks(project);
  const clips = project.clips.map((clip) => {
    if (clip.kind !== "audio" || !musicTracks.has(clip.track) || locked.has(clip.track)) return clip;
    const { volume: _, ...others } = clip.keys;
    const volume = duckingKeys(clip, turns, depth);
    return { ...clip, keys: volume.length ? { ...others, volume } : others };
  });
  return { ...project, clips };
}

function turnsOf(speech: SpeechFrames, fps: number): readonly Turn[] {
  const lead = Math.round(0.25 * fps);
  const tail = Math.round(0.6 * fps);
  let turns: Turn[] = [];
  let before = Number.NEGATIVE_INFINITY;
  const add = (frame: number, low: boolean): void => {
    if (frame > before) turns.push({ frame, low });
    before = frame;
  };
  let speaks = false;
  for (let frame = 0; frame < speech.length; frame++) {
    if ((speech[frame] === 1) === speaks) continue;
    speaks = !speaks;
    if (speaks) {
      add(frame - lead, false);
      // Music that would still be rising here stays low.
      turns = turns.filter((turn) => turn.frame < frame);
      before = Math.min(before, frame - 1);
      add(frame, true);
    } else {
      add(frame, true);
      add(frame + tail, false);
    }
  }
  return turns;
}

/** Music that was cut falls and rises across its cuts: keyframes beyond an edge stay where they shape what is heard. */
function duckingKeys(clip: KivoClip, turns: readonly Turn[], depth: number): KivoKeyframe[] {
  const start = Math.round(clip.start);
  const end = start + clip.length;
  const keyOf = (frame: number, low: boolean) =>
    makeKeyframe(frame - start, clip.volume + (low ? depth : 0), undefined, "inout");
  const near = turns.filter(({ frame, low }, index) => {
    const [last, next] = [turns[index - 1], turns[index + 1]];
    if (frame < start) return next !== undefined && next.frame > start && next.low !== low;
    return frame <= end || (last !== undefined && last.frame < end && last.low !== low);
  });
  if (near.length) return near.map(({ frame, low }) => keyOf(frame, low));
  return turns.findLast(({ frame }) => frame < start)?.low ? [keyOf(start, true)] : [];
}
