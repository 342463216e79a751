import { createContext, use } from "react";
import { clamp } from "../../../../base/maths.ts";
import { createStore, type ReadableStore, type Store } from "../../../../base/store.ts";
import { useSlice } from "../../../../kit/index.ts";
import { clipEnd } from "../../../model/records/clip.ts";
import { timelineEnd } from "../../../model/records/project.ts";
import type { KivoEditor, TimelineView } from "../../editor/context.ts";
import { clampZoom, lanesWidth, layRows, zoomToFit } from "./geometry.ts";

/** The part of the film that shows, in pixels of the lanes */
export interface LanesView {
  /** Pixels for a frame */
  readonly ppf: number;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** What only the running gesture shows */
export interface HandMarks {
  /** The frame that an edge caught hold of */
  readonly snap: number | null;
  /** The band that selects, in pixels of the lanes */
  readonly band: Box | null;
  /** Where something dragged from elsewhere would land */
  readonly landing: Box | null;
  /** Beside the pointer, in pixels of the window */
  readonly tip: { readonly x: number; readonly y: number; readonly text: string } | null;
}

export const noMarks: HandMarks = { snap: null, band: null, landing: null, tip: null };

/** What the timeline of one project is set to. It outlives the visit of another page. */
export interface TimelineBoard extends TimelineView {
  readonly view: ReadableStore<LanesView>;
  readonly marks: Store<HandMarks>;
  /** A press on a clip also takes the clips that are linked with it. */
  readonly linked: Store<boolean>;
  /** A gesture is on: the lanes don't follow the playhead. */
  readonly held: Store<boolean>;
  /** `anchor` is the place in the visible part that stays where it is; without one it is the playhead. */
  zoomBy(factor: number, anchor?: number): void;
  /** Leaves the scroll where it is. */
  setZoom(ppf: number): void;
  scrollTo(x: number, y?: number): void;
  /** The lanes tell where they stand and how large they are. */
  tell(measured: Partial<Omit<LanesView, "ppf">>): void;
  /** Brings the playhead back into view. */
  follow(): void;
}

const boards = new WeakMap<KivoEditor, TimelineBoard>();

export function boardOf(editor: KivoEditor): TimelineBoard {
  const board = boards.get(editor) ?? createBoard(editor);
  boards.set(editor, board);
  return board;
}

/** Pixels that a clip keeps from the edge when it comes into view */
const margin = 40;

/** Pixels that the playhead keeps from the edges when the lanes follow it */
const [followLeft, followRight] = [60, 40] as const;

function createBoard({ history, player }: KivoEditor): TimelineBoard {
  const view = createStore<LanesView>({ ppf: 4, x: 0, y: 0, width: 0, height: 0 });
  const held = createStore(false);
  let wantsFit = true;

  const move = (ppf: number, x: number, y = view.get().y) => {
    const { width } = view.get();
    view.patch({ ppf, x: clamp(x, 0, lanesWidth(history.doc, ppf, width) - width), y: Math.max(0, y) });
  };
  const playheadX = () => player.playhead.frame * view.get().ppf;

  const board: TimelineBoard = {
    view,
    held,
    marks: createStore(noMarks),
    linked: createStore(true),
    zoomBy(factor, anchor = playheadX() - view.get().x) {
      const { ppf, x } = view.get();
      const next = clampZoom(ppf * factor);
      move(next, ((x + anchor) / ppf) * next - anchor);
    },
    setZoom: (ppf) => move(clampZoom(ppf), view.get().x),
    scrollTo: (x, y) => move(view.get().ppf, x, y),
    fit() {
      const { width } = view.get();
      // Nobody sees the lanes: they are fitted when they show.
      wantsFit = width === 0;
      if (!wantsFit) move(zoomToFit(history.doc, width), 0);
    },
    reveal(clip) {
      const { ppf, x, y, width, height } = view.get();
      const [left, right] = [clip.start * ppf, clipEnd(clip) * ppf];
      const row = layRows(history.doc.tracks).byTrack.get(clip.track)!;
      const isSeen = right > x && left < x + width;
      const isLevel = row.y >= y && row.y + row.height <= y + height;
      if (!isSeen || !isLevel)
        board.scrollTo(isSeen ? x : left - margin, isLevel ? y : row.y + row.height / 2 - height / 2);
    },
    tell(measured) {
      view.patch(measured);
      if (wantsFit && timelineEnd(history.doc) > 0) board.fit();
    },
    follow() {
      const { x, width } = view.get();
      const at = playheadX();
      const right = x + width - (player.playing ? followRight : 0);
      if (width > 0 && !held.get() && (at < x || at > right)) board.scrollTo(at - followLeft);
    },
  };
  return board;
}

export const BoardScope = createContext<TimelineBoard | null>(null);

export function useBoard(): TimelineBoard {
  const board = use(BoardScope);
  if (!board) throw new Error("This part belongs into the timeline.");
  return board;
}

export const useView = <Slice>(pick: (view: LanesView) => Slice): Slice => useSlice(useBoard().view, pick);
