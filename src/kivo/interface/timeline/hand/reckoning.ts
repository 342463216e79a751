import { sideOf, tracksOf, withFreePartners } from "../../../model/operations/changes.ts";
import { isBefore, isSameFrame } from "../../../model/operations/edges.ts";
import { nearestSnap } from "../../../model/operations/snapping.ts";
import { lockedTracks } from "../../../model/operations/space.ts";
import type { ClipEdge } from "../../../model/operations/trimming.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";

/** Pixels within which an edge catches hold */
export const snapReach = 8;

export interface Snapped {
  readonly by: number;
  /** The frame that was caught */
  readonly hit: number | null;
}

/** Corrects a move so that the edge which is nearest to a point lands on it exactly; the first one on a tie. */
export function snapEdges(
  edges: readonly number[],
  by: number,
  points: readonly number[],
  reach: number,
): Snapped {
  let best: Snapped = { by, hit: null };
  let least = Number.POSITIVE_INFINITY;
  for (const edge of edges) {
    const { hit } = nearestSnap(edge + by, points, reach);
    if (hit === undefined || Math.abs(hit - edge - by) >= least) continue;
    least = Math.abs(hit - edge - by);
    best = { by: hit - edge, hit };
  }
  return best;
}

/** Clips whose edges are no points for a trim: what is trimmed along, and what a ripple trim moves on. */
export function trimmedAlong(
  project: KivoProject,
  clip: KivoClip,
  edge: ClipEdge,
  { alone, ripple }: { readonly alone: boolean; readonly ripple: boolean },
): ReadonlySet<string> {
  const edgeOf = (other: KivoClip) => (edge === "start" ? other.start : clipEnd(other));
  const group = alone ? new Set([clip.id]) : withFreePartners(project, new Set([clip.id]));
  const trimmed = project.clips.filter(
    (other) => group.has(other.id) && isSameFrame(edgeOf(other), edgeOf(clip)),
  );
  const tracks = new Set(trimmed.map(({ track }) => track));
  const follows = (other: KivoClip) =>
    ripple && tracks.has(other.track) && !isBefore(other.start, edgeOf(clip));
  return new Set([...trimmed, ...project.clips.filter(follows)].map(({ id }) => id));
}

/**
 * The tracks by which a clip is pulled when the hand is over this one, as `moveClips` takes them: it counts for the
 * pictures, and their sound goes the other way.
 */
export function trackOffset(
  project: KivoProject,
  moving: readonly KivoClip[],
  pressed: KivoClip,
  over: string | undefined,
): number {
  const tracks = tracksOf(project, sideOf(pressed));
  const to = tracks.findIndex(({ id }) => id === over);
  if (to < 0) return 0;
  const by = to - tracks.findIndex(({ id }) => id === pressed.track);
  const links = new Set(moving.filter((clip) => sideOf(clip) === "video").map(({ link }) => link));
  links.delete(undefined);
  const follows = moving.some((clip) => sideOf(clip) === "audio" && links.has(clip.link));
  return sideOf(pressed) === "audio" && follows ? -by : by;
}

/** The clips among these that may be changed */
export function onOpenTracks(project: KivoProject, ids: ReadonlySet<string>): readonly KivoClip[] {
  const locked = lockedTracks(project);
  return project.clips.filter((clip) => ids.has(clip.id) && !locked.has(clip.track));
}

/** The project itself when an edit that met its limit gave an equal one: there is nothing to undo then. */
export const unlessSame = (project: KivoProject, next: KivoProject): KivoProject =>
  isEqual(project, next) ? project : next;

/** What two projects share is the same record, so only the edited clips are looked into. */
function isEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!(a instanceof Object && b instanceof Object)) return false;
  const [fields, others] = [Object.entries(a), new Map(Object.entries(b))];
  return (
    fields.length === others.size &&
    fields.every(([key, value]) => others.has(key) && isEqual(value, others.get(key)))
  );
}
