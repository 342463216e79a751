/*
 * Defines the export presets and derives from them what the Deliver page needs. deliverDefaults
 * turns a preset and a project into full settings, and presetFor runs it over the list to find one
 * of the film's shape. The other functions work out names, ranges and size estimates, and find
 * clips that would render a matte. Nothing here keeps state: files already made are passed in.
 */
import { titleAsFileName } from "../../../base/file-names.ts";
import { codecNames } from "../../../media/film/encoder-config.ts";
import { type ExportCodec, type ExportSettings, exportRange } from "../../engine/export/settings.ts";
import { overlaps } from "../../model/operations/edges.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { type KivoProject, timelineEnd } from "../../model/records/project.ts";

interface ExportPreset {
  readonly id: string;
  readonly name: string;
  readonly note: string;
  /** What tells its file from those of the others */
  readonly word?: string;
  /** Pixels; the project's when absent */
  readonly size?: readonly [width: number, height: number];
  /** The size stays as it is in a project that stands the other way. */
  readonly upright?: true;
  readonly codec: ExportCodec;
  /** Megabits a second */
  readonly mbps: number;
  readonly group: "Web & social" | "Masters" | "Other";
}

/**
 * Spread into the presets below. Without "as const" the group would widen to a plain string and
 * fail the check against ExportPreset.
 */
const social = { codec: "h264", group: "Web & social" } as const;
const master = { group: "Masters" } as const;
const other = { group: "Other" } as const;

/**
 * The order counts: presetFor takes the first match, and the page shows the groups as they first
 * appear here.
 */
export const exportPresets = [
  {
    id: "youtube",
    name: "YouTube 1080p",
    word: "YouTube",
    note: "H.264 · 16 Mb/s",
    size: [1920, 1080],
    mbps: 16,
    ...social,
  },
  {
    id: "youtube4k",
    name: "YouTube 4K",
    word: "4K",
    note: "H.264 · 45 Mb/s",
    size: [3840, 2160],
    mbps: 45,
    ...social,
  },
  {
    id: "reel",
    name: "Reels · TikTok · Shorts",
    word: "Reel",
    note: "1080 × 1920 · H.264 · 12 Mb/s",
    ...{ size: [1080, 1920], upright: true, mbps: 12, ...social },
  },
  {
    id: "feed",
    name: "Instagram feed 4:5",
    word: "Instagram",
    note: "1080 × 1350 · H.264",
    ...{ size: [1080, 1350], upright: true, mbps: 10, ...social },
  },
  {
    id: "square",
    name: "Square 1:1",
    word: "Square",
    note: "1080 × 1080 · H.264",
    ...{ size: [1080, 1080], upright: true, mbps: 10, ...social },
  },
  {
    id: "master",
    name: "High-quality master",
    word: "Master",
    note: "Project size · H.264 · 60 Mb/s",
    ...{ codec: "h264", mbps: 60, ...master },
  },
  {
    id: "hevc",
    name: "HEVC master",
    word: "HEVC",
    note: "Project size · H.265 · 40 Mb/s · smaller files",
    ...{ codec: "hevc", mbps: 40, ...master },
  },
  {
    id: "av1",
    name: "AV1 for the web",
    word: "AV1",
    note: "Project size · AV1 · 8 Mb/s",
    ...{ codec: "av1", mbps: 8, ...master },
  },
  {
    id: "draft",
    name: "Quick draft 720p",
    word: "Draft",
    note: "H.264 · 5 Mb/s · for review",
    ...{ size: [1280, 720], codec: "h264", mbps: 5, ...other },
  },
  {
    id: "wav",
    name: "Audio only (WAV)",
    note: "48 kHz · 16-bit stereo",
    ...{ codec: "wav", mbps: 0, ...other },
  },
  {
    id: "png",
    name: "PNG sequence",
    note: "One picture per frame, for VFX hand-off",
    ...{ codec: "png", mbps: 0, ...other },
  },
] as const satisfies readonly ExportPreset[];

/**
 * Taken from the list itself, so a new preset extends the type, and code that needs a case for
 * each id stops compiling until it has one.
 */
export type PresetID = (typeof exportPresets)[number]["id"];

/**
 * The lookup can't miss, since a PresetID is by its type the id of an entry in the list.
 */
export const presetById = (id: PresetID): ExportPreset => exportPresets.find((preset) => preset.id === id)!;

export const codecLabels: Readonly<Record<ExportCodec, string>> = {
  ...codecNames,
  png: "PNG frames",
  wav: "WAV audio",
};

/** What a preset means for a project */
export function deliverDefaults(id: PresetID, project: KivoProject): ExportSettings {
  const { size, upright, codec, mbps } = presetById(id);
  const [wide, high] = size ?? [project.width, project.height];
  // Width and height swap when preset and project stand in different directions: 1920 × 1080
  // becomes 1080 × 1920 for a portrait film. A square project counts as landscape here, as neither
  // side is smaller.
  const turned = size && !upright && wide < high !== project.width < project.height;
  const [from, to] = exportRange(project);
  // WAV and PNG have 0 megabits, which becomes 16 here; their size estimates don't use it.
  return {
    name: exportName(project.name),
    codec,
    width: turned ? high : wide,
    height: turned ? wide : high,
    fps: project.fps,
    mbps: mbps || 16,
    from,
    to,
    audio: true,
    audioKbps: 256,
  };
}

/** The first one that shows the whole film without bars */
export const presetFor = (project: KivoProject): PresetID =>
  exportPresets.find(({ id }) => {
    const { width, height } = deliverDefaults(id, project);
    // The search always ends, because a preset without a size takes the project's own and so
    // matches. Shapes are compared to three decimals: 1366 × 768 is 1.779, not 1.778, and gets the
    // master.
    return hasShape(project, width, height);
  })!.id;

/** Whether a picture of this size has the film's shape, and so gets no bars */
export const hasShape = (project: KivoProject, width: number, height: number): boolean =>
  (width / height).toFixed(3) === (project.width / project.height).toFixed(3);

/** As no system complains of it */
export const exportName = (typed: string): string => titleAsFileName(typed, "Kivo export");

/** The name, with the preset's word behind it when another preset's film was made under it */
export function freeName(name: string, preset: PresetID, made: ReadonlyMap<string, PresetID>): string {
  const { word } = presetById(preset);
  // Looked up by the cleaned file name, as that is how made files are listed, while the name given
  // back stays as it was typed.
  const other = made.get(`${exportName(name)}.mp4`);
  return word && other && other !== preset ? `${name} ${word}` : name;
}

export type RangeMode = "all" | "inout";

/** Frames, the second not included */
export function rangeOf(project: KivoProject, mode: RangeMode): readonly [from: number, to: number] {
  const end = timelineEnd(project);
  // A missing mark falls back to that end of the film: with in at 25 and a film of 90 frames, the
  // range is 25 to 90. Marks aren't held within the film, so in at 120 gives 120 to 90, which
  // Delivery refuses to render.
  return mode === "all" ? [0, end] : [project.inPoint ?? 0, project.outPoint ?? end];
}

/** "About 122 MB" */
export function estimatedSize(settings: ExportSettings, projectFps: number): string {
  const { codec, width, height, fps, mbps, from, to, audio, audioKbps } = settings;
  // The range counts the project's frames, so it is divided by the project's rate and not by that
  // of the export.
  const seconds = Math.max(0, (to - from) / projectFps);
  // Bytes a second. WAV is 48,000 samples of two channels with two bytes each; PNG reckons with
  // 1.6 bytes a pixel; the others turn bits into bytes, with sound added only when it is on.
  const perSecond =
    codec === "wav"
      ? 48_000 * 4
      : codec === "png"
        ? fps * width * height * 1.6
        : (mbps * 1e6 + (audio ? audioKbps * 1000 : 0)) / 8;
  const megabytes = (seconds * perSecond) / 1e6;
  if (megabytes >= 1000) return `About ${(megabytes / 1000).toFixed(1)} GB`;
  // Below 10 MB one decimal is shown, above it none. Even an empty range is told as 0.1 MB.
  return `About ${Math.max(0.1, megabytes).toFixed(megabytes < 10 ? 1 : 0)} MB`;
}

/** Clips of a range that still show what a key or a qualifier picks, in place of their picture */
export function clipsShowingMattes(project: KivoProject, from: number, to: number): readonly KivoClip[] {
  const hidden = new Set(project.tracks.flatMap((track) => (track.hidden ? track.id : [])));
  return project.clips.filter((clip) => {
    const { key, grade } = clip;
    // Disabled clips, those on hidden tracks and those outside the range need no warning.
    if (!clip.enabled || hidden.has(clip.track) || !overlaps(clip, from, to)) return false;
    const matte = key?.enabled && key.viewMatte;
    // A clip without a grade gives undefined, which the filter takes as no. In a grade, the node
    // and its qualifier must both be on for the highlight to count.
    const highlight =
      !grade?.bypass &&
      grade?.nodes.some(({ enabled, qualifier }) => enabled && qualifier.enabled && qualifier.show);
    return matte || highlight;
  });
}
