import { type AudioFx, createAudioFx } from "./audio-effects.ts";
import { clipEnd, type KivoClip } from "./clip.ts";
import type { GalleryStill } from "./grade.ts";
import { newKivoId } from "./ids.ts";
import type { MediaItem } from "./media.ts";

export type TrackKind = "video" | "audio";

export interface KivoTrack {
  readonly id: string;
  readonly kind: TrackKind;
  readonly name: string;
  readonly muted: boolean;
  readonly solo: boolean;
  readonly locked: boolean;
  readonly hidden: boolean;
  /** dB */
  readonly volume: number;
  readonly pan: number;
  readonly fx: AudioFx;
  /** Pixels of its row in the timeline */
  readonly height: number;
}

export interface KivoMarker {
  readonly id: string;
  readonly frame: number;
  readonly name: string;
  readonly color: string;
}

export interface MasterSettings {
  /** dB */
  readonly volume: number;
  readonly limiter: boolean;
  /** dB below full scale */
  readonly ceiling: number;
  readonly fx: AudioFx;
}

/**
 * The film. Never changed in place: every edit gives a new project that shares what stayed the same. Tracks stand from
 * top to bottom, first the video tracks, then the audio tracks; clips stand in no order.
 */
export interface KivoProject {
  readonly version: 1;
  readonly id: string;
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly fps: number;
  readonly sampleRate: number;
  readonly background: string;
  readonly tracks: readonly KivoTrack[];
  readonly clips: readonly KivoClip[];
  readonly media: readonly MediaItem[];
  readonly markers: readonly KivoMarker[];
  readonly master: MasterSettings;
  readonly inPoint: number | null;
  /** The first frame after the marked range */
  readonly outPoint: number | null;
  readonly gallery: readonly GalleryStill[];
}

export const frameSizePresets = [
  { id: "hd", label: "Full HD 16:9", width: 1920, height: 1080, note: "YouTube, film, TV" },
  { id: "4k", label: "4K UHD 16:9", width: 3840, height: 2160, note: "" },
  { id: "reel", label: "Vertical 9:16", width: 1080, height: 1920, note: "Reels, TikTok, Shorts" },
  { id: "square", label: "Square 1:1", width: 1080, height: 1080, note: "Feed posts" },
  { id: "portrait", label: "Portrait 4:5", width: 1080, height: 1350, note: "Instagram feed" },
  { id: "scope", label: "Cinema 2.39:1", width: 2560, height: 1072, note: "Anamorphic widescreen" },
  { id: "dci", label: "DCI 2K 1.9:1", width: 2048, height: 1080, note: "Cinema delivery" },
  { id: "720", label: "HD 720p", width: 1280, height: 720, note: "Light and quick" },
] as const;

export const frameRates = [23.976, 24, 25, 29.97, 30, 48, 50, 59.94, 60] as const;

export function createTrack(kind: TrackKind, number: number): KivoTrack {
  const video = kind === "video";
  return {
    id: newKivoId("t"),
    kind,
    name: `${video ? "V" : "A"}${number}`,
    muted: false,
    solo: false,
    locked: false,
    hidden: false,
    volume: 0,
    pan: 0,
    fx: createAudioFx(),
    height: video ? 58 : 52,
  };
}

export function createMaster(): MasterSettings {
  return { volume: 0, limiter: true, ceiling: -1, fx: createAudioFx() };
}

/** `before` is the number of markers that the project has. */
export function createMarker(frame: number, before: number): KivoMarker {
  return { id: newKivoId("k"), frame, name: `Marker ${before + 1}`, color: "#ffd98a" };
}

export function createProject(name = "Untitled project", width = 1920, height = 1080, fps = 30): KivoProject {
  return {
    version: 1,
    id: newKivoId("p"),
    name,
    width,
    height,
    fps,
    sampleRate: 48_000,
    background: "#000000",
    tracks: [
      createTrack("video", 3),
      createTrack("video", 2),
      createTrack("video", 1),
      createTrack("audio", 1),
      createTrack("audio", 2),
      createTrack("audio", 3),
    ],
    clips: [],
    media: [],
    markers: [],
    master: createMaster(),
    inPoint: null,
    outPoint: null,
    gallery: [],
  };
}

/** The first frame after the last clip */
export function timelineEnd(project: KivoProject): number {
  let end = 0;
  for (const clip of project.clips) end = Math.max(end, clipEnd(clip));
  return end;
}

export function mediaOf(project: KivoProject, clip: KivoClip): MediaItem | undefined {
  return clip.media === undefined ? undefined : project.media.find((item) => item.id === clip.media);
}
