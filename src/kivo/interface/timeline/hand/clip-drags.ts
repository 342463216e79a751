/*
 * Makes the drags that edit clips: moving, copying, trimming, rolling, slipping, fades, volume,
 * keyframes and transitions. Each function notes at the press what it needs and returns a `Drag`,
 * whose `move` gets the place of the hand now and at the press. A move reckons the whole change
 * since the press and applies it to the film as it was then, so the moves of one drag don't add
 * up. Most then put a tip beside the hand.
 */
import { clamp, roundTo } from "../../../../base/maths.ts";
import { setTransition, updateClip } from "../../../model/operations/changes.ts";
import { firstFrameFrom, touches } from "../../../model/operations/edges.ts";
import { copyClips, moveClips } from "../../../model/operations/placing.ts";
import { snapPoints } from "../../../model/operations/snapping.ts";
import { slipClip } from "../../../model/operations/timing.ts";
import { type ClipEdge, rollEdit, trimClip } from "../../../model/operations/trimming.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import type { KivoProject } from "../../../model/records/project.ts";
import { formatTimecode } from "../../../model/timecode.ts";
import { playheadOf } from "../../commands/reach.ts";
import { layRows, rowAt } from "../view/geometry.ts";
import type { Drag, Hand } from "./hold.ts";
import type { Place } from "./place.ts";
import { onOpenTracks, snapEdges, snapReach, trackOffset, trimmedAlong, unlessSame } from "./reckoning.ts";

const framesBetween = (now: Place, from: Place): number => Math.round(now.frame - from.frame);

const signed = (frames: number, fps: number): string =>
  `${frames < 0 ? "−" : "+"}${formatTimecode(Math.abs(frames), fps)}`;

/** Works the edit out from the film as it was at the press, and answers with the clip as it is now. */
function show(
  { editor }: Hand,
  name: string,
  clipId: string,
  edit: (origin: KivoProject) => KivoProject,
): KivoClip | undefined {
  editor.change((origin) => unlessSame(origin, edit(origin)), name);
  // Read back after the change, because the edit may have gone less far than the hand asked.
  return editor.history.doc.clips.find(({ id }) => id === clipId);
}

function tell({ board }: Hand, now: Place, text: string, snap: number | null = null): void {
  board.marks.patch({ snap, tip: { x: now.windowX, y: now.windowY, text } });
}

/** Lets edges catch hold of what isn't edited along, as long as snapping is on. */
function createSnap({ editor, board }: Hand, edges: readonly number[], excluded: ReadonlySet<string>) {
  const points = snapPoints(editor.history.doc, playheadOf(editor), excluded);
  return (now: Place, from: Place) => {
    // Asked at each move, so shift can free the edges in the middle of a drag. The points
    // themselves stay those of the press.
    const isOn = editor.state.get().snapping && !now.shift;
    return snapEdges(edges, framesBetween(now, from), isOn ? points : [], snapReach / board.view.get().ppf);
  };
}

/** Moves or copies the selected clips. */
export function moveDrag(hand: Hand, pressed: KivoClip, copies: boolean): Drag {
  const { editor } = hand;
  const origin = editor.history.doc;
  const clips = onOpenTracks(origin, editor.state.get().selection);
  const ids = new Set(clips.map(({ id }) => id));
  const first = Math.min(...clips.map(({ start }) => start));
  // Just the outer edges of the whole selection catch hold: clips at 10 to 40 and 60 to 90 offer
  // 10 and 90.
  const snap = createSnap(hand, [first, Math.max(...clips.map(clipEnd))], ids);
  const rows = layRows(origin.tracks);
  let copied: readonly string[] = [];
  return {
    edits: true,
    scrolls: "all",
    move(now, from) {
      const { by, hit } = snap(now, from);
      const tracks = trackOffset(origin, clips, pressed, rowAt(rows, now.y)?.track.id);
      if (copies)
        editor.change((project) => {
          const placed = copyClips(project, ids, by, tracks);
          // Each move makes the copies anew, so the ids of the last move are the ones to select on
          // release.
          copied = placed.ids;
          return placed.project;
        }, "Duplicate clips");
      else editor.change((project) => moveClips(project, ids, by, tracks, now.command), "Move clips");
      // The tip stops at the start of the film: with the first clip at frame 20, a pull of -50
      // reads as 20 frames back.
      const text = signed(Math.max(by, -first), origin.fps) + (now.command && !copies ? "  insert" : "");
      tell(hand, now, text, hit);
    },
    release() {
      // Without a move there are no copies, and the selection stays as it was.
      if (copied.length) editor.select(copied);
    },
  };
}

/** `alone` leaves linked clips as they are. */
export function trimDrag(hand: Hand, clip: KivoClip, edge: ClipEdge, alone: boolean): Drag {
  const { editor } = hand;
  const { doc: film } = editor.history;
  const { fps } = film;
  // Taken at the press: changing the tool during the drag doesn't change the kind of trim.
  const ripple = editor.state.get().tool === "trim";
  const place = edge === "start" ? clip.start : clipEnd(clip);
  // What is trimmed along is left out of the points, or the edge could catch on something that
  // moves with it.
  const snap = createSnap(hand, [place], trimmedAlong(film, clip, edge, { alone, ripple }));
  return {
    edits: true,
    scrolls: "sideways",
    move(now, from) {
      const { by, hit } = snap(now, from);
      const name = ripple ? "Ripple trim" : "Trim";
      const shown = show(hand, name, clip.id, (origin) => trimClip(origin, clip.id, edge, by, ripple, alone));
      if (!shown) return;
      // The tip goes by the trimmed clip, not by `by`, so it stays true where the trim stops
      // short.
      const at = edge === "start" ? shown.start : clipEnd(shown);
      const text = `${edge === "start" ? "In" : "Out"} ${formatTimecode(at, fps)} · ${formatTimecode(shown.length, fps)}`;
      tell(hand, now, text, hit);
    },
  };
}

/** The clips on both sides of an edge, when another clip touches it */
export function cutAt(
  project: KivoProject,
  clip: KivoClip,
  edge: ClipEdge,
): readonly [left: KivoClip, right: KivoClip] | undefined {
  // The pair is in the order of the film whichever edge was pressed; `rollDrag` relies on left
  // before right.
  for (const other of project.clips) {
    if (edge === "end" && touches(clip, other)) return [clip, other];
    if (edge === "start" && touches(other, clip)) return [other, clip];
  }
  return undefined;
}

export const rollDrag = (hand: Hand, [left, right]: readonly [KivoClip, KivoClip]): Drag => ({
  edits: true,
  scrolls: "sideways",
  move(now, from) {
    const frames = framesBetween(now, from);
    show(hand, "Roll edit", left.id, (origin) => rollEdit(origin, left.id, right.id, frames));
  },
});

/** Pulls the media along under the clip: to the right shows what comes earlier. */
export const slipDrag = (hand: Hand, clip: KivoClip): Drag => ({
  edits: true,
  move(now, from) {
    const { fps } = hand.editor.history.doc;
    // Ten frames to the right become -10, so the clip begins earlier in its source.
    const frames = -framesBetween(now, from);
    const shown = show(hand, "Slip", clip.id, (origin) => slipClip(origin, clip.id, frames));
    // Shows the clip's first frame, where the new beginning of the source can be seen.
    hand.editor.player.seek(firstFrameFrom(clip.start));
    if (shown) tell(hand, now, `Source in ${formatTimecode(shown.in * fps, fps)}`);
  },
});

export const fadeDrag = (hand: Hand, clip: KivoClip, side: "in" | "out"): Drag => ({
  edits: true,
  scrolls: "sideways",
  move(now, from) {
    // A fade out grows as its grip is pulled left, so the sign turns round: a fade of 10 frames
    // pulled 20 to the left becomes 30.
    const frames = framesBetween(now, from) * (side === "in" ? 1 : -1);
    const field = side === "in" ? "fadeIn" : "fadeOut";
    const length = clamp(clip[field] + frames, 0, clip.length);
    show(hand, "Fade", clip.id, (origin) => updateClip(origin, clip.id, { [field]: length }));
    tell(hand, now, `Fade ${side} ${formatTimecode(length, hand.editor.history.doc.fps)}`);
  },
});

/** 30 dB for four fifths of the row */
export const volumeDrag = (hand: Hand, clip: KivoClip, rowHeight: number): Drag => ({
  edits: true,
  move(now, from) {
    // In a row 60 pixels high, 48 pixels make 30 dB: 16 pixels up give a change of -10, which
    // takes a volume of 0 to +10.
    const change = ((now.y - from.y) / (0.8 * rowHeight)) * 30;
    const volume = roundTo(clamp(clip.volume - change, -60, 12), 1);
    show(hand, "Clip volume", clip.id, (origin) => updateClip(origin, clip.id, { volume }));
    tell(hand, now, `${volume < 0 ? "" : "+"}${volume.toFixed(1)} dB`);
  },
});

/** A keyframe never reaches its neighbours, and stays inside the clip. */
export function keyframeDrag(hand: Hand, clip: KivoClip, path: string, frame: number): Drag {
  const frames = (clip.keys[path] ?? []).map(({ f }) => f);
  // With keyframes at 10, 20 and 30, the middle one can go from 11 to 29. Two on one frame could
  // no longer be told apart, as they are found by their frame.
  const earliest = Math.max(0, ...frames.filter((f) => f < frame).map((f) => f + 1));
  // A keyframe already past the clip's last frame may stay where it is, but goes no further.
  const latest = Math.min(
    Math.max(frame, Math.ceil(clip.length) - 1),
    ...frames.filter((f) => f > frame).map((f) => f - 1),
  );
  return {
    edits: true,
    scrolls: "sideways",
    move(now, from) {
      const to = clamp(frame + framesBetween(now, from), earliest, latest);
      // The keyframe is looked for at the frame it had at the press, which works because each move
      // starts from that film again.
      const moved = (origin: KivoClip): KivoClip => ({
        ...origin,
        keys: {
          ...origin.keys,
          [path]: (origin.keys[path] ?? []).map((key) => (key.f === frame ? { ...key, f: to } : key)),
        },
      });
      hand.editor.change(
        (origin) => (to === frame ? origin : updateClip(origin, clip.id, moved)),
        "Move keyframe",
      );
    },
  };
}

/** Pulls one side of a transition; the other goes as far the other way. */
export const transitionDrag = (hand: Hand, clip: KivoClip, side: "left" | "right"): Drag => ({
  edits: true,
  move(now, from) {
    const spec = clip.transIn;
    if (!spec) return;
    // A transition lies centred on its cut, so each frame pulled at one side adds two: 30 frames,
    // with the right side pulled 5 to the right, become 40.
    const frames = 2 * framesBetween(now, from) * (side === "right" ? 1 : -1);
    // At twice the clip's length, the half after the cut fills the whole clip.
    const length = clamp(spec.length + frames, 2, 2 * clip.length);
    const shown = show(hand, "Transition length", clip.id, (origin) =>
      length === spec.length ? origin : setTransition(origin, clip.id, { ...spec, length }),
    );
    tell(hand, now, formatTimecode(shown?.transIn?.length ?? length, hand.editor.history.doc.fps));
  },
});
