import { clamp } from "../../../base/maths.ts";
import { isWithin, touches } from "../../model/operations/edges.ts";
import { type ClipKind, clipEnd, type KivoClip } from "../../model/records/clip.ts";
import type { TransitionSpec } from "../../model/records/look.ts";
import type { KivoProject } from "../../model/records/project.ts";

/** What a frame is made of, from the lowest to the highest */
export type FramePart =
  | { readonly kind: "clip"; readonly clip: KivoClip }
  | {
      readonly kind: "transition";
      readonly from: KivoClip;
      readonly to: KivoClip;
      readonly spec: TransitionSpec;
      /** 0..1 */
      readonly progress: number;
    };

/** A clip with the neighbours that it touches */
interface Placed {
  readonly clip: KivoClip;
  readonly before: KivoClip | undefined;
  readonly after: KivoClip | undefined;
}

const unseen: ReadonlySet<ClipKind> = new Set(["audio", "camera", "null"]);

const placedByProject = new WeakMap<KivoProject, readonly Placed[]>();

/** The clips of a film that can be seen, lowest first; of two that overlap on a track, the later one is higher. */
function visibleClips(project: KivoProject): readonly Placed[] {
  const kept = placedByProject.get(project);
  if (kept) return kept;
  const byTrack = new Map<string, KivoClip[]>();
  for (const track of project.tracks) if (track.kind === "video" && !track.hidden) byTrack.set(track.id, []);
  for (const clip of project.clips)
    if (clip.enabled && !unseen.has(clip.kind)) byTrack.get(clip.track)?.push(clip);
  const placed = [...byTrack.values()].reverse().flatMap((clips) => {
    clips.sort((a, b) => a.start - b.start);
    return clips.map((clip, i): Placed => {
      const [before, after] = [clips[i - 1], clips[i + 1]];
      return {
        clip,
        before: before && touches(before, clip) ? before : undefined,
        after: after && touches(clip, after) ? after : undefined,
      };
    });
  });
  placedByProject.set(project, placed);
  return placed;
}

/** Half the length of the transition into a clip, 0 for a plain cut */
const intoClip = ({ clip, before }: Placed): number => (before && clip.transIn ? clip.transIn.length / 2 : 0);
const outOfClip = ({ after }: Placed): number => (after?.transIn ? after.transIn.length / 2 : 0);

export function partsOfFrame(project: KivoProject, frame: number, soloClip?: string | null): FramePart[] {
  const parts: FramePart[] = [];
  for (const placed of visibleClips(project)) {
    const { clip, before } = placed;
    const half = intoClip(placed);
    if (soloClip) {
      const seen = isWithin(frame, clip.start - half, clipEnd(clip) + outOfClip(placed));
      if (clip.id === soloClip && seen) parts.push({ kind: "clip", clip });
    } else if (before && clip.transIn && isWithin(frame, clip.start - half, clip.start + half)) {
      const progress = clamp((frame - (clip.start - half)) / Math.max(1, clip.transIn.length), 0, 1);
      parts.push({ kind: "transition", from: before, to: clip, spec: clip.transIn, progress });
    } else if (isWithin(frame, clip.start + half, clipEnd(clip) - outOfClip(placed))) {
      parts.push({ kind: "clip", clip });
    }
  }
  return parts;
}

/**
 * The clips that are seen between two frames, transitions counted: they show their clips beyond their ends. Viewer and
 * export make these ready.
 */
export function clipsSeenBetween(project: KivoProject, from: number, to: number): KivoClip[] {
  return visibleClips(project)
    .filter((placed) => {
      const reach = Math.max(intoClip(placed), outOfClip(placed)) + 1;
      return placed.clip.start - reach <= to && from < clipEnd(placed.clip) + reach;
    })
    .map(({ clip }) => clip);
}
