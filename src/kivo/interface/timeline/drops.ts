/*
 * Turns what is dragged over the lanes and dropped there into edits of the film. While the drag
 * goes on, `dragOver` marks where it would land; `drop` then reckons one `Landing` from the
 * pointer and hands it to the function for the kind of thing dropped. Things from the bins are
 * looked up by id and edited in at once, whereas files are first read and imported, so their edit
 * comes later.
 */
import type { DragEvent } from "react";
import { mediaKindOf } from "../../../bridge/media-files.ts";
import { notify } from "../../../kit/index.ts";
import { createEffect, effectById } from "../../model/catalogs/effects.ts";
import { outgoingClip, setTransition, updateClip } from "../../model/operations/changes.ts";
import { isThereAt } from "../../model/operations/edges.ts";
import { type Placed, placeMedia } from "../../model/operations/placing.ts";
import { snapPoints } from "../../model/operations/snapping.ts";
import { newKivoId } from "../../model/records/ids.ts";
import type { KivoProject, KivoTrack } from "../../model/records/project.ts";
import { insertTitle, TITLES } from "../../model/templates/titles.ts";
import { playheadOf } from "../commands/reach.ts";
import { recordsOf } from "../project/file-drops.ts";
import { dragTypes } from "./drag-types.ts";
import type { Hand } from "./hand/hold.ts";
import { type Place, placeIn } from "./hand/place.ts";
import { snapEdges, snapReach } from "./hand/reckoning.ts";
import { layRows, rowAt, type TrackRow } from "./view/geometry.ts";

const ours = Object.values(dragTypes);

/**
 * During a drag the browser reveals the types but not the values, so this goes by types alone.
 * "Files" is the browser's own type for files from outside.
 */
const isForTimeline = ({ types }: DataTransfer): boolean =>
  types.includes("Files") || ours.some((type) => types.includes(type));

/** Pixels by which a transition may miss its cut */
const cutReach = 60;

/** Where a drop lands */
interface Landing {
  /**
   * In whole frames, not below 0, and snapped when snapping is on
   */
  readonly frame: number;
  /** Where the hand is, in frames, wherever edges catch hold */
  readonly under: number;
  /** Undefined below the last row */
  readonly track: KivoTrack | undefined;
  /**
   * The command key was held at the drop.
   */
  readonly insert: boolean;
}

const rowUnder = ({ editor }: Hand, place: Place): TrackRow | undefined =>
  rowAt(layRows(editor.history.doc.tracks), place.y);

/** Shows where it would land. A locked track takes nothing. */
export function dragOver(hand: Hand, lanes: HTMLElement, event: DragEvent): void {
  const data = event.dataTransfer;
  if (!isForTimeline(data)) return;
  // Without this the browser would not allow a drop here.
  event.preventDefault();
  const { view, marks } = hand.board;
  const { ppf } = view.get();
  const place = placeIn(lanes, view.get(), event);
  const row = rowUnder(hand, place);
  data.dropEffect = row?.track.locked ? "none" : "copy";
  // The mark is three seconds wide, since the real length isn't looked up yet, but at least 40
  // pixels: at 30 fps and 0.2 pixels a frame, 18 pixels become 40.
  const landing = row && {
    x: Math.max(0, Math.round(place.frame)) * ppf,
    y: row.y,
    width: Math.max(40, 3 * hand.editor.history.doc.fps * ppf),
    height: row.height,
  };
  marks.patch({ landing: landing && !row.track.locked ? landing : null });
}

export function dragLeave({ board }: Hand, lanes: HTMLElement, event: DragEvent): void {
  // Between two clips it leaves one of them, but not the lanes.
  if (!lanes.contains(event.relatedTarget as Node | null)) board.marks.patch({ landing: null });
}

export function drop(hand: Hand, lanes: HTMLElement, event: DragEvent): void {
  const { editor, board } = hand;
  const data = event.dataTransfer;
  // Done before any return below, so that no mark stays behind.
  board.marks.patch({ landing: null });
  // The list is empty once the event is over.
  const files = [...data.files];
  // What is no media, such as a project, is for others.
  if (!isForTimeline(data) || (files.length && !files.some(({ name }) => mediaKindOf(name)))) return;
  event.preventDefault();
  const view = board.view.get();
  const place = placeIn(lanes, view, event);
  const track = rowUnder(hand, place)?.track;
  if (track?.locked) return;
  const pointed = Math.max(0, Math.round(place.frame));
  const points = editor.state.get().snapping
    ? snapPoints(editor.history.doc, playheadOf(editor), new Set())
    : [];
  // A single edge at 0 is moved by `pointed` frames, so the `by` that comes back is itself the
  // frame to land on. The reach is in pixels and is divided by the zoom to get frames.
  const { by: frame } = snapEdges([0], pointed, points, snapReach / view.ppf);
  const landing = { frame, under: place.frame, track, insert: place.command };
  const given = (type: keyof typeof dragTypes) => data.getData(dragTypes[type]);
  if (given("media")) dropMedia(hand, given("media"), landing);
  else if (given("title")) dropTitle(hand, given("title"), landing);
  else if (given("transition")) dropTransition(hand, given("transition"), landing);
  else if (given("effect")) dropEffect(hand, given("effect"), landing);
  else if (files.length) void dropFiles(hand, files, landing);
}

/** Lays new clips into the film, and selects them. */
function lay({ editor }: Hand, name: string, work: (project: KivoProject) => Placed): void {
  // The ids are carried out of the edit to be selected after it. When nothing could be placed, the
  // project goes back unchanged and the selection stays.
  let ids: readonly string[] = [];
  editor.change((project) => {
    const placed = work(project);
    ids = placed.ids;
    return ids.length ? placed.project : project;
  }, name);
  if (ids.length) editor.selectNew(ids);
}

function dropMedia(hand: Hand, id: string, { frame, track, insert }: Landing): void {
  const { history, state } = hand.editor;
  const media = history.doc.media.find((item) => item.id === id);
  // Below the last row the target track is taken, if there is one.
  const wanted = track?.id ?? state.get().targetTrack ?? undefined;
  if (media)
    lay(hand, `Add ${media.name}`, (project) => placeMedia(project, media, wanted, frame, { insert }));
}

function dropTitle(hand: Hand, id: string, { frame, track }: Landing): void {
  const template = TITLES.find((title) => title.id === id);
  // Over a track that isn't for video, or over none, the choice of track is left to `insertTitle`.
  const wanted = track?.kind === "video" ? track.id : undefined;
  if (template) lay(hand, `Add ${template.name}`, (project) => insertTitle(project, template, frame, wanted));
}

function dropTransition({ editor, board }: Hand, type: string, { frame, track }: Landing): void {
  const film = editor.history.doc;
  const distance = ({ start }: { readonly start: number }) => Math.abs(start - frame);
  // A cut is found by the clip that starts at it; clips that no other one leads into are left out.
  const [nearest] = film.clips
    .filter((clip) => clip.track === track?.id && outgoingClip(film, clip))
    .sort((a, b) => distance(a) - distance(b));
  // The distance is in frames, the reach in pixels: at 4 pixels a frame, 15 frames (60 pixels)
  // still count and 16 don't.
  if (!nearest || distance(nearest) * board.view.get().ppf > cutReach) {
    notify("Drop a transition on a cut between two clips.");
    return;
  }
  // One second long, in whole frames
  const spec = { type, length: Math.round(film.fps) };
  editor.change((project) => setTransition(project, nearest.id, spec), "Add transition");
  editor.select([]);
  editor.state.patch({ selectedTransition: nearest.id });
}

function dropEffect({ editor }: Hand, type: string, { under, track }: Landing): void {
  // Goes by the unsnapped place. With a cut at 100 and the hand at 98.6, the snapped frame may be
  // 100 and belong to the next clip, though the hand is still over the one before.
  const target = editor.history.doc.clips.find(
    (clip) => clip.track === track?.id && clip.kind !== "audio" && isThereAt(clip, under),
  );
  if (!target) {
    notify("Drop an effect onto a clip.");
    return;
  }
  const known = effectById(type);
  // An effect that isn't in the catalog is still added, under its type and without parameters.
  const effect = known ? createEffect(known) : { id: newKivoId("e"), type, enabled: true, params: {} };
  editor.change(
    (project) => updateClip(project, target.id, (clip) => ({ ...clip, effects: [...clip.effects, effect] })),
    known ? `Add ${known.name}` : "Add effect",
  );
  editor.select([target.id]);
  editor.state.patch({ inspectorTab: "effects" });
}

/** They follow one another, in the film as it is once all have been read. */
async function dropFiles(
  hand: Hand,
  files: readonly File[],
  { frame, track, insert }: Landing,
): Promise<void> {
  const { editor } = hand;
  const records = await recordsOf(files);
  if (!records.length) return;
  const media = await editor.importMedia(records);
  const ids: string[] = [];
  await editor.changeLater((project) => {
    // Both are carried from file to file: each one is placed into the film that already holds
    // those before it, at the frame where the last one left off.
    let [film, at] = [project, frame];
    for (const id of media) {
      const item = film.media.find((each) => each.id === id);
      if (!item) continue;
      const placed = placeMedia(film, item, track?.id, at, { insert });
      film = placed.project;
      ids.push(...placed.ids);
      // A still counts for five seconds; at 30 fps the next file starts 150 frames later.
      at += item.kind === "image" ? 5 * film.fps : Math.round(item.duration * film.fps);
    }
    return film;
  }, "Add media");
  if (ids.length) editor.selectNew(ids);
}
