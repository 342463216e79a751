import { clamp } from "../../../../base/maths.ts";
import { type KivoProject, type KivoTrack, timelineEnd } from "../../../model/records/project.ts";

/** Pixels for a frame, at least and at most */
export const [leastZoom, mostZoom] = [0.02, 40] as const;

export const clampZoom = (ppf: number): number => clamp(ppf, leastZoom, mostZoom);

/** One track's place among the lanes, in pixels */
export interface TrackRow {
  readonly track: KivoTrack;
  readonly y: number;
  readonly height: number;
}

export interface Rows {
  readonly list: readonly TrackRow[];
  readonly byTrack: ReadonlyMap<string, TrackRow>;
  readonly height: number;
}

/** Between picture and sound */
const rowGap = 8;
const spareBelow = 40;

/** Video tracks from top to bottom, then audio tracks */
export function layRows(tracks: readonly KivoTrack[]): Rows {
  const list: TrackRow[] = [];
  let y = 0;
  for (const kind of ["video", "audio"] as const) {
    for (const track of tracks) {
      if (track.kind !== kind) continue;
      list.push({ track, y, height: track.height });
      y += track.height;
    }
    if (kind === "video") y += rowGap;
  }
  return { list, byTrack: new Map(list.map((row) => [row.track.id, row])), height: y + spareBelow };
}

export const rowAt = (rows: Rows, y: number): TrackRow | undefined =>
  rows.list.find((row) => row.y <= y && y < row.y + row.height);

/** The lanes go on for half a minute behind the film, so that something can be put there. */
export const lanesWidth = (project: KivoProject, ppf: number, visible: number): number =>
  Math.max(visible, Math.ceil((timelineEnd(project) + 30 * project.fps) * ppf));

/** The zoom at which the whole film shows */
export const zoomToFit = (project: KivoProject, visible: number): number =>
  clampZoom((visible - 40) / Math.max(10 * project.fps, timelineEnd(project)));

const narrowestStep = 80;

/** Frames from one tick of the ruler to the next: those with a time beside them, and those without */
export function rulerSteps(ppf: number, fps: number): { readonly major: number; readonly minor: number } {
  const seconds = [0.5, 1, 2, 5, 10, 15, 30, 60, 120, 300, 600, 1800];
  const steps = [1, 2, 5, 10, ...seconds.map((second) => second * fps)];
  const major = steps.find((step) => step * ppf >= narrowestStep) ?? steps.at(-1)!;
  if (major < fps || major >= 10 * fps) return { major, minor: major / 5 };
  return { major, minor: major / (major >= 2 * fps || fps >= 24 ? 4 : 2) };
}
