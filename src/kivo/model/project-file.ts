import { type AudioFx, createAudioFx } from "./records/audio-effects.ts";
import { type KivoClip, newClip } from "./records/clip.ts";
import {
  createMaster,
  createProject,
  createTrack,
  type KivoProject,
  type KivoTrack,
} from "./records/project.ts";
import { createTransform } from "./records/transform.ts";

const appName = "Vemble's Kivo";

/** The text of a project file. Fields that this version doesn't know are written as they came. */
export function serializeProject(project: KivoProject): string {
  return JSON.stringify({ app: appName, ...project });
}

/** Throws on a text that is no project; `serializeProject` gives the same text again for one that it wrote. */
export function parseProject(text: string): KivoProject {
  const file: unknown = JSON.parse(text);
  if (!isProjectFile(file)) throw new Error("That isn't a Vemble's Kivo project.");
  return {
    ...createProject(file.name, file.width, file.height, file.fps),
    ...file,
    master: { ...createMaster(), ...file.master, fx: completeAudioFx(file.master?.fx) },
    tracks: file.tracks.map(completeTrack),
    clips: file.clips.map(completeClip),
    media: file.media ?? [],
    markers: file.markers ?? [],
    gallery: file.gallery ?? [],
  };
}

type ProjectFile = Partial<KivoProject> & Pick<KivoProject, "version" | "tracks" | "clips">;

/** Lists and a few numbers must be what they are said to be: a rate of 0 or a text as length would hang the editor. */
function isProjectFile(file: unknown): file is ProjectFile {
  const { version, tracks, clips, width, height, fps } = (file ?? {}) as Partial<KivoProject>;
  return (
    version === 1 &&
    Array.isArray(tracks) &&
    Array.isArray(clips) &&
    [width, height, fps].every((value) => value === undefined || (Number.isFinite(value) && value > 0)) &&
    tracks.every((track) => track instanceof Object) &&
    clips.every((clip) => Number.isFinite(clip?.start) && Number.isFinite(clip?.length))
  );
}

const completeAudioFx = (fx: Partial<AudioFx> | undefined): AudioFx => ({ ...createAudioFx(), ...fx });

function completeTrack(track: KivoTrack): KivoTrack {
  return { ...createTrack(track.kind, 1), ...track, fx: completeAudioFx(track.fx) };
}

function completeClip(clip: KivoClip): KivoClip {
  return {
    ...newClip(clip.kind, clip.track, clip.start, clip.length),
    ...clip,
    transform: { ...createTransform(), ...clip.transform },
    ...(clip.audioFx && { audioFx: completeAudioFx(clip.audioFx) }),
  };
}
