import { type ClipKind, clipEnd, type KivoClip, newClip } from "./records/clip.ts";
import type { MediaItem } from "./records/media.ts";
import { createProject, type KivoProject } from "./records/project.ts";

const item = (id: string, kind: MediaItem["kind"], duration: number): MediaItem => ({
  id,
  path: `/films/${id}`,
  name: `${id}.${kind === "image" ? "png" : "mp4"}`,
  kind,
  size: 1,
  modified: 0,
  duration,
  width: 1920,
  height: 1080,
  hasAudio: kind !== "image",
});

/** Ten seconds of film, a picture, and a minute of music */
export const sampleMedia = {
  talk: item("talk", "video", 10),
  cover: item("cover", "image", 0),
  music: item("music", "audio", 60),
} as const;

type SampleClip = readonly [
  name: string,
  track: string,
  start: number,
  end: number,
  fields?: Partial<KivoClip>,
];

const kindOf = (name: string, track: string): ClipKind => {
  if (track.startsWith("A")) return "audio";
  return name === "talk" ? "video" : name === "cover" ? "image" : "text";
};

/** A film for tests and sheets: clips by name, track and frames; names of media are media clips. */
export function sampleFilm(clips: readonly SampleClip[], fps = 30): KivoProject {
  const project = createProject("Sample", 1920, 1080, fps);
  return {
    ...project,
    media: Object.values(sampleMedia),
    clips: clips.map(([name, track, start, end, fields]) => {
      const row = project.tracks.find((each) => each.name === track)!;
      const media = name in sampleMedia && { media: name };
      return newClip(kindOf(name, track), row.id, start, end - start, {
        id: name,
        name,
        ...media,
        ...fields,
      });
    }),
  };
}

/** The second half of a pair; named by its own id */
export const voice = (start: number, end: number, fields?: Partial<KivoClip>): SampleClip => [
  "talk",
  "A1",
  start,
  end,
  { id: "voice", link: "pair", ...fields },
];

/** Frames of the project into the media at which the clip begins; a reversed one begins at the end of its part. */
export const firstFrame = (clip: KivoClip, fps: number): number =>
  clip.in * fps + (clip.reverse && !clip.freeze ? clip.length * clip.speed : 0);

const short = (value: number): string => String(Math.round(value * 100) / 100 + 0);

/** Each track's clips from left to right, as "name start-end"; media clips tell the frame they begin with. */
export function bars(project: KivoProject): { [track: string]: string } {
  const rows = project.tracks.map((track) => {
    const clips = project.clips.filter((clip) => clip.track === track.id);
    const texts = clips
      .sort((a, b) => a.start - b.start)
      .map((clip) => {
        const at = clip.media && clip.kind !== "image" ? ` @${short(firstFrame(clip, project.fps))}` : "";
        return `${clip.name} ${short(clip.start)}-${short(clipEnd(clip))}${at}`;
      });
    return [track.name, texts.join(", ")];
  });
  return Object.fromEntries(rows.filter(([, text]) => text));
}
