/*
 * Lets the arrow keys walk from clip to clip while the lanes have the focus. A claimed chord goes
 * from the hook to the choice of a neighbour, which reads the document, the selection and the
 * playhead afresh at that moment. The clip found is selected with its group, as a press would do
 * it, and then brought into view.
 */
import { type RefObject, useEffect } from "react";
import type { Chord } from "../../../../commands/keys/chord.ts";
import { clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import { playheadOf } from "../../commands/reach.ts";
import { leadingClip } from "../../editor/selection.ts";
import { layRows, type Rows } from "../view/geometry.ts";
import type { Hand } from "./hold.ts";
import { groupOf } from "./press.ts";
import { useHand } from "./use-hand.ts";

type Way = "Left" | "Right" | "Up" | "Down";

const isWay = (chord: Chord): chord is Way => /^(Left|Right|Up|Down)$/.test(chord);

/** While the Tab key has led to the lanes, the arrows choose clips; else they move the playhead. */
export function useClipKeys(lanes: RefObject<HTMLElement | null>): void {
  const { editor, board } = useHand();
  useEffect(
    () =>
      editor.claimKeys((chord) => {
        // False leaves the key unclaimed, so the arrows keep their other use while the focus is
        // elsewhere.
        if (!isWay(chord) || document.activeElement !== lanes.current) return false;
        chooseBeside({ editor, board }, chord);
        return true;
      }),
    [editor, board, lanes],
  );
}

function chooseBeside(hand: Hand, way: Way): void {
  const { editor, board } = hand;
  const project = editor.history.doc;
  const rows = layRows(project.tracks);
  const now = leadingClip(project, editor.state.get().selection);
  const next = clipBeside(project.clips, rows, now, way, playheadOf(editor));
  if (!next) return;
  editor.select(groupOf(hand, next, false));
  board.reveal(next);
}

/** Along the track, or the nearest on the next track that has any; without a clip the first one at the playhead */
function clipBeside(
  clips: readonly KivoClip[],
  { list }: Rows,
  now: KivoClip | undefined,
  way: Way,
  playhead: number,
): KivoClip | undefined {
  const on = (track: string) =>
    clips.filter((clip) => clip.track === track).sort((a, b) => a.start - b.start);
  const nearest = (some: readonly KivoClip[], frame: number) =>
    some.toSorted((a, b) => distance(a, frame) - distance(b, frame) || a.start - b.start)[0];
  // Empty tracks drop out here, so Up and Down step over them, and every list left has a first
  // clip.
  const filled = list.map(({ track }) => on(track.id)).filter((some) => some.length);
  if (!now) return nearest(filled.flat(), playhead);
  const track = on(now.track);
  if (way === "Left") return track.findLast(({ start }) => start < now.start);
  if (way === "Right") return track.find(({ start }) => start > now.start);
  const row = filled.findIndex(([first]) => first!.track === now.track);
  // Above the first filled track or below the last there is no list; the empty one yields
  // undefined and the selection stays.
  return nearest(filled[row + (way === "Up" ? -1 : 1)] ?? [], now.start);
}

/**
 * Frames from the clip, 0 inside it. The end itself is outside: for a clip from 10 to 20, frame 19
 * gives 0, frame 20 gives 1 and frame 7 gives 3.
 */
const distance = (clip: KivoClip, frame: number): number =>
  Math.max(clip.start - frame, frame - clipEnd(clip) + 1, 0);
