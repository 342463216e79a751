import { clipEnd } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import type { Ids } from "./changes.ts";

const sorted = (frames: Iterable<number>): readonly number[] => [...new Set(frames)].sort((a, b) => a - b);

/** Where a dragged edge may catch hold; the dragged clips themselves are excluded. */
export function snapPoints(project: KivoProject, playhead: number, excluded: Ids): readonly number[] {
  const clips = project.clips.filter((clip) => !excluded.has(clip.id));
  const marks = [project.inPoint, project.outPoint].filter((frame) => frame !== null);
  return sorted([
    0,
    playhead,
    ...clips.flatMap((clip) => [clip.start, clipEnd(clip)]),
    ...project.markers.map((marker) => marker.frame),
    ...marks,
  ]);
}

export interface Snap {
  readonly value: number;
  /** The point that was caught */
  readonly hit: number | undefined;
}

/** The nearest point within the threshold, else the frame itself. */
export function nearestSnap(frame: number, points: readonly number[], threshold: number): Snap {
  let hit: number | undefined;
  for (const point of points)
    if (hit === undefined || Math.abs(point - frame) < Math.abs(hit - frame)) hit = point;
  return hit !== undefined && Math.abs(hit - frame) <= threshold
    ? { value: hit, hit }
    : { value: frame, hit: undefined };
}

/** Every frame at which a clip starts or ends */
export const editPoints = (project: KivoProject): readonly number[] =>
  sorted(project.clips.flatMap((clip) => [clip.start, clipEnd(clip)]));
