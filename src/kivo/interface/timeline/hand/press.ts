/*
 * Turns a press among the tracks into what it means: a finished act such as a cut or a seek, or a
 * drag that is handed to `hold`. The decision narrows step by step, from button and tool to the
 * data attributes of the elements under the pointer, then to the clip, its track and its zone.
 * Functions that return undefined have done their work already, and the pointer isn't taken.
 * Selection and settings are read at the press, and several drags keep those values to compare
 * with or to restore later. The menu and the double-click find their clip by the same attributes.
 */
import { clamp } from "../../../../base/maths.ts";
import { updateTrack, withLinkedClips } from "../../../model/operations/changes.ts";
import { splitClips } from "../../../model/operations/cutting.ts";
import type { ClipEdge } from "../../../model/operations/trimming.ts";
import { type ClipKind, clipEnd, type KivoClip } from "../../../model/records/clip.ts";
import { createMarker, type KivoTrack } from "../../../model/records/project.ts";
import { playheadOf } from "../../commands/reach.ts";
import type { Box } from "../view/board.ts";
import { layRows, type Rows, rowAt } from "../view/geometry.ts";
import {
  cutAt,
  fadeDrag,
  keyframeDrag,
  moveDrag,
  rollDrag,
  slipDrag,
  transitionDrag,
  trimDrag,
  volumeDrag,
} from "./clip-drags.ts";
import { type Drag, type Hand, hold } from "./hold.ts";
import { type Place, placeIn } from "./place.ts";
import { onOpenTracks, snapReach } from "./reckoning.ts";

/** What the zoom tool does with a click */
const zoomStep = 1.6;

/** The part of the lanes under the pointer: what its element and those around it say they are */
const partOf = ({ target }: Pick<Event, "target">, name: string): HTMLElement | null =>
  (target as Element).closest<HTMLElement>(`[data-${name}]`);

/**
 * A missing id matches no clip, so a press beside the clips gives undefined just as an id that is
 * gone does.
 */
const clipOf = ({ editor }: Hand, id: string | undefined): KivoClip | undefined =>
  editor.history.doc.clips.find((clip) => clip.id === id);

/** A press anywhere among the tracks. All act on the film and the settings of this moment. */
export function pressTracks(hand: Hand, lanes: HTMLElement, event: PointerEvent): void {
  // A second finger must not begin a second gesture.
  const drag = event.isPrimary && beginDrag(hand, lanes, event);
  if (drag) hold(hand, lanes, event, drag);
}

/** Undefined where nothing follows the press. */
function beginDrag(hand: Hand, lanes: HTMLElement, event: PointerEvent): Drag | undefined {
  const { editor, board } = hand;
  const place = placeIn(lanes, board.view.get(), event);
  // Presses also arrive from the ruler and the heads, where the tools have no say; the middle
  // button pans from there as well.
  const isInLanes = lanes.contains(event.target as Element);
  const { tool } = editor.state.get();
  if (event.button === 1 || (event.button === 0 && isInLanes && tool === "hand")) {
    // The browser's own scrolling by the middle button
    event.preventDefault();
    return panDrag(hand);
  }
  if (event.button !== 0) return undefined;
  // The zoom is done at once and returns undefined, so no drag follows it.
  if (isInLanes) return tool === "zoom" ? zoomIn(hand, place) : pressLanes(hand, event, place);
  if (partOf(event, "ruler")) return pressRuler(hand, event, place);
  const resized = partOf(event, "height")?.dataset.height;
  const track = editor.history.doc.tracks.find(({ id }) => id === resized);
  return track && heightDrag(hand, track);
}

function zoomIn({ board }: Hand, place: Place): undefined {
  // The zoom wants the pointer's distance from the left edge of the visible part: at x 1500 in
  // lanes scrolled by 1200 it is 300. With Alt the factor is 1 / 1.6 = 0.625, which undoes one
  // click without it.
  board.zoomBy(place.alt ? 1 / zoomStep : zoomStep, place.x - board.view.get().x);
}

function pressLanes(hand: Hand, event: PointerEvent, place: Place): Drag | undefined {
  const { editor } = hand;
  // Asked for before the clip, so where the pointer is on both, the cut wins.
  const cut = clipOf(hand, partOf(event, "cut")?.dataset.cut);
  if (cut) return pressCut(hand, cut, partOf(event, "side")?.dataset.side);
  const clip = clipOf(hand, partOf(event, "clip")?.dataset.clip);
  if (!clip) return bandDrag(hand, place, event.shiftKey || event.metaKey);
  const track = editor.history.doc.tracks.find(({ id }) => id === clip.track);
  // A locked track swallows the press: its clip is neither selected nor dragged, and no band
  // begins.
  if (!track || track.locked) return undefined;
  const key = partOf(event, "key")?.dataset;
  if (key?.key === undefined) return pressClip(hand, clip, track, partOf(event, "zone")?.dataset.zone, place);
  const frame = Number(key.frame);
  // Keyframes count from the start of their clip: key frame 12 in a clip that starts at 100 puts
  // the playhead on 112.
  editor.player.seek(clip.start + frame);
  return keyframeDrag(hand, clip, key.key, frame);
}

function pressCut(hand: Hand, clip: KivoClip, side: string | undefined): Drag | undefined {
  const { editor } = hand;
  // On a locked track the transition can't even be selected.
  if (!onOpenTracks(editor.history.doc, new Set([clip.id])).length) return undefined;
  if (side === "left" || side === "right") return transitionDrag(hand, clip, side);
  editor.select([]);
  editor.state.patch({ selectedTransition: clip.id });
  return undefined;
}

/** The clip with those that are meant along with it */
export function groupOf({ editor, board }: Hand, clip: KivoClip, alone: boolean): ReadonlySet<string> {
  // With Alt, or while linking is switched off, the group is the clip alone.
  const ids = new Set([clip.id]);
  return alone || !board.linked.get() ? ids : withLinkedClips(editor.history.doc, ids);
}

function pressClip(
  hand: Hand,
  clip: KivoClip,
  track: KivoTrack,
  zone: string | undefined,
  place: Place,
): Drag | undefined {
  const { editor, board } = hand;
  const { tool, selection } = editor.state.get();
  const group = groupOf(hand, clip, place.alt);
  // Only the body of a clip is cut. On a zone the blade falls through, so edges, fades and volume
  // work with it as with other tools.
  if (tool === "blade" && !zone) {
    cutAtPointer(hand, group, place);
    return undefined;
  }
  // A clip that is selected already keeps the whole selection, with whatever else is in it.
  if (zone && !selection.has(clip.id)) editor.select(group);
  if (zone === "fade-in" || zone === "fade-out")
    return fadeDrag(hand, clip, zone === "fade-in" ? "in" : "out");
  if (zone === "volume") return volumeDrag(hand, clip, track.height);
  // Alt does two things at an edge: it leaves linked clips out, and it asks for a roll.
  // Switched-off linking does just the first.
  if (zone === "start" || zone === "end")
    return pressEdge(hand, clip, zone, place.alt || !board.linked.get(), place.alt);
  if (tool === "slip") return slipDrag(hand, clip);
  return pressBody(hand, clip, group, place);
}

function pressEdge(hand: Hand, clip: KivoClip, edge: ClipEdge, alone: boolean, rolls: boolean): Drag {
  // Without a cut at this edge there is nothing to roll, and Alt ends in a plain trim of this clip
  // alone.
  const cut = rolls ? cutAt(hand.editor.history.doc, clip, edge) : undefined;
  return cut ? rollDrag(hand, cut) : trimDrag(hand, clip, edge, alone);
}

/** Selects, and moves all that is selected then. Only its release tells whether a press on a selected clip was a click. */
function pressBody(hand: Hand, clip: KivoClip, group: ReadonlySet<string>, place: Place): Drag {
  const { editor } = hand;
  // The selection from before the press; the release below compares with it, not with what the
  // press has made of it.
  const { selection } = editor.state.get();
  const isSelected = selection.has(clip.id);
  const toggles = place.shift || place.command;
  if (!isSelected) editor.select(group, toggles);
  else editor.state.patch({ selectedTransition: null });
  // Begun after the selecting, since the drag moves what is selected by then.
  const drag = moveDrag(hand, clip, place.alt);
  return {
    ...drag,
    release(moved) {
      drag.release?.(moved);
      // After a drag, or when the press itself has selected the clip, the selection is right
      // already.
      if (moved || !isSelected) return;
      // With a, b and c selected and a group of a alone, a click with Shift, Ctrl or Cmd leaves b
      // and c; a plain click leaves a.
      if (toggles) editor.select([...selection].filter((id) => !group.has(id)));
      else if (selection.size > group.size) editor.select(group);
    },
  };
}

/** Near the playhead it cuts there. */
function cutAtPointer({ editor, board }: Hand, clips: ReadonlySet<string>, place: Place): void {
  const playhead = playheadOf(editor);
  // The reach is in pixels, so it covers fewer frames the closer the zoom: at 4 pixels a frame,
  // 1.5 frames away is 6 pixels and near, 2 frames away is 8 and not.
  const isNear = Math.abs(place.frame - playhead) * board.view.get().ppf < snapReach;
  const frame = editor.state.get().snapping && isNear ? playhead : Math.round(place.frame);
  const open = new Set(onOpenTracks(editor.history.doc, clips).map(({ id }) => id));
  editor.change((project) => {
    // An equal count of clips means that the frame split none of them; the project itself is
    // handed back, so no changed one results.
    const next = splitClips(project, open, frame);
    return next.clips.length === project.clips.length ? project : next;
  }, "Blade");
}

function panDrag({ board }: Hand): Drag {
  // Where the lanes stood at the press. From x 500, a hand that goes from 300 to 260 scrolls to
  // 540, so the picture follows the hand.
  const { x, y } = board.view.get();
  return {
    move: (now, from) => board.scrollTo(x - now.windowX + from.windowX, y - now.windowY + from.windowY),
  };
}

/** The band selects what it touches; linked clips stay out. */
function bandDrag({ editor, board }: Hand, place: Place, adds: boolean): Drag {
  // Kept from before the press clears anything: Escape restores both, and an adding band starts
  // from this selection.
  const { selection, selectedTransition } = editor.state.get();
  const rows = layRows(editor.history.doc.tracks);
  const row = rowAt(rows, place.y);
  if (!adds) editor.select([]);
  if (row) editor.state.patch({ targetTrack: row.track.id });
  return {
    scrolls: "all",
    move(now, from) {
      const { ppf } = board.view.get();
      // Worked out from the frame, since the scale may change during the drag: a band begun at
      // frame 50 starts at 200 with 4 pixels a frame and at 400 with 8.
      const start = from.frame * ppf;
      const band = {
        x: Math.min(start, now.x),
        y: Math.min(from.y, now.y),
        width: Math.abs(now.x - start),
        height: Math.abs(now.y - from.y),
      };
      board.marks.patch({ band });
      const touched = clipsIn(editor.history.doc.clips, rows, band, ppf);
      // Added to the selection of the press, not to the last one, so clips that the band has left
      // again drop out.
      editor.select(adds ? [...selection, ...touched] : touched);
    },
    cancel: () => editor.state.patch({ selection, selectedTransition }),
  };
}

function clipsIn(clips: readonly KivoClip[], rows: Rows, band: Box, ppf: number): readonly string[] {
  // In frames: a band at x 200, 100 wide, with 4 pixels a frame spans 50 to 75. A clip that ends
  // at 50 or starts at 75 isn't touched.
  const [from, to] = [band.x / ppf, (band.x + band.width) / ppf];
  const isTouched = (clip: KivoClip) => {
    const row = rows.byTrack.get(clip.track);
    return (
      row !== undefined &&
      clip.start < to &&
      clipEnd(clip) > from &&
      row.y < band.y + band.height &&
      row.y + row.height > band.y
    );
  };
  return clips.filter(isTouched).map(({ id }) => id);
}

/** The ruler takes the playhead along; a marker is gone to, or removed with Alt. */
function pressRuler({ editor }: Hand, event: PointerEvent, place: Place): Drag | undefined {
  const { markers } = editor.history.doc;
  const marker = markers.find(({ id }) => id === partOf(event, "marker")?.dataset.marker);
  if (!marker) {
    // Runs at the press too, so a click without any movement also puts the playhead there. Left of
    // the first frame it stays at 0.
    const scrub = (now: Place) => editor.player.seek(Math.max(0, now.frame), true);
    scrub(place);
    return { scrolls: "sideways", move: scrub };
  }
  if (place.alt)
    editor.change(
      (project) => ({ ...project, markers: project.markers.filter(({ id }) => id !== marker.id) }),
      "Remove marker",
    );
  else editor.player.seek(marker.frame);
  return undefined;
}

/** The clip that a menu is asked for, selected if it wasn't */
export function selectForMenu(hand: Hand, event: MouseEvent): KivoClip | undefined {
  const clip = clipOf(hand, partOf(event, "clip")?.dataset.clip);
  // A clip within a larger selection leaves it whole, so the menu can be about all of it.
  if (clip && !hand.editor.state.get().selection.has(clip.id)) hand.editor.select(groupOf(hand, clip, false));
  return clip;
}

/** Where the double-click shows each kind of clip; all others show their picture */
const tabs: Partial<Record<ClipKind, string>> = {
  audio: "audio",
  text: "content",
  shape: "content",
  solid: "content",
  particles: "content",
  title3d: "content",
};

/** On a clip it opens what the clip is made of, on the ruler it adds a marker. */
export function doubleClick(hand: Hand, lanes: HTMLElement, event: MouseEvent): void {
  const { editor } = hand;
  // The lanes took the pointer at the press, so the event itself names them.
  const under = { target: document.elementFromPoint(event.clientX, event.clientY) ?? lanes };
  const clip = clipOf(hand, partOf(under, "clip")?.dataset.clip);
  const { tool } = editor.state.get();
  if (clip && (tool === "select" || tool === "trim")) {
    editor.select([clip.id]);
    editor.state.patch({ inspectorTab: tabs[clip.kind] ?? "video" });
  } else if (partOf(under, "ruler") && !partOf(under, "marker")) addMarkerAt(hand, lanes, event);
}

function addMarkerAt({ editor, board }: Hand, lanes: HTMLElement, event: MouseEvent): void {
  // The pointer lies between whole frames and may be left of the first; a marker needs a whole one
  // from 0 on.
  const frame = Math.max(0, Math.round(placeIn(lanes, board.view.get(), event).frame));
  editor.change(
    (project) => ({
      ...project,
      markers: [...project.markers, createMarker(frame, project.markers.length)],
    }),
    "Add marker",
  );
}

const [leastHeight, mostHeight] = [30, 200] as const;

/** Pulls the lower edge of a track's head. */
const heightDrag = ({ editor }: Hand, track: KivoTrack): Drag => ({
  edits: true,
  move(now, from) {
    // Counted from the height at the press: a track of 60 pulled down by 25.4 pixels gets 85, and
    // no rounding adds up over the moves.
    const height = clamp(Math.round(track.height + now.windowY - from.windowY), leastHeight, mostHeight);
    editor.change(
      (project) => (height === track.height ? project : updateTrack(project, track.id, { height })),
      "Track height",
    );
  },
});
