import { placeArtboardBeside } from "../../../design/artboard-layout.ts";
import { artboardRect } from "../../../design/geometry.ts";
import {
  addArtboard,
  duplicateArtboard,
  makeRoom,
  moveArtboard,
  resizeArtboard,
} from "../../../design/operations/artboards.ts";
import type { Artboard } from "../../../design/records/index.ts";
import { type ResizeHandle, resizeRect } from "../../../design/resizing.ts";
import { snapRect } from "../../../design/snapping.ts";
import type { Board, Gesture, Press, PressResult } from "../../board/types.ts";
import { getCanvasPrefs } from "../../editor/canvas-preferences.ts";

const selectBoard = (board: Board, boardID: string) => board.editor.setSel({ boardID, ids: [], board: true });

export function addArtboardButton(board: Board, press: Press): PressResult {
  const side = press.grabbed("data-add-board") as "right" | "below" | "left" | "above" | null;
  if (!side) return undefined;
  const { editor } = board;
  const { doc } = editor.state.get();
  const beside = board.activeBoard();
  const { width, height } = beside;
  const added = press.alt
    ? duplicateArtboard(doc, beside.id, placeArtboardBeside(doc, beside, width, height, side))
    : addArtboard(doc, beside, { width, height }, side);
  editor.commit(added.doc);
  selectBoard(board, added.id);
  return null;
}

export function artboardHandle(board: Board, press: Press): PressResult {
  const handle = press.grabbed("data-board-handle") as ResizeHandle | null;
  if (!handle) return undefined;
  const { editor } = board;
  const base = editor.state.get().doc;
  const artboard = board.activeBoard();
  const rect = artboardRect(artboard);
  editor.checkpoint();
  return {
    kind: "board-resize",
    move: (at) => {
      const next = resizeRect(rect, handle, at.point.x - press.point.x, at.point.y - press.point.y, {
        aspect: at.shift,
        centre: at.alt,
        min: 16,
      });
      editor.live(resizeArtboard(base, artboard.id, next));
    },
    release: () => editor.commit(makeRoom(editor.state.get().doc, artboard)),
  };
}

export function artboardLabel(board: Board, press: Press): PressResult {
  const boardID = press.grabbed("data-board-label");
  const { editor } = board;
  const { tool, doc } = editor.state.get();
  const artboard = doc.artboards.find((candidate) => candidate.id === boardID);
  if (!artboard || (tool !== "select" && tool !== "artboard" && tool !== "direct")) return undefined;
  if (!press.alt) return moveBoard(board, press, artboard);
  editor.checkpoint();
  const copy = duplicateArtboard(doc, artboard.id, { x: artboard.x, y: artboard.y });
  editor.live(copy.doc);
  return moveBoard(board, press, copy.doc.artboards.find((candidate) => candidate.id === copy.id)!, true);
}

export function moveBoard(board: Board, press: Press, artboard: Artboard, copied = false): Gesture {
  const { editor, state } = board;
  const { view } = editor.state.get();
  selectBoard(board, artboard.id);
  // Selecting brings a page into sight, but one that is held stays under the hand.
  editor.setView(view);
  if (!copied) editor.checkpoint();
  const base = editor.state.get().doc;
  const { width, height } = artboard;
  const others = base.artboards.filter((other) => other.id !== artboard.id);
  const gap = 120;
  const targets = {
    xs: others.flatMap((at) => [
      at.x,
      at.x + at.width,
      at.x + at.width + gap,
      at.x - width - gap,
      at.x - width,
    ]),
    ys: others.flatMap((at) => [at.y, at.y + at.height + gap, at.y - height - gap]),
  };
  let moved = copied;
  return {
    kind: "board-move",
    move: (at) => {
      const { view, options } = editor.state.get();
      const dx = at.point.x - press.point.x;
      const dy = at.point.y - press.point.y;
      if (!moved && Math.hypot(dx, dy) * view.zoom < 3) return;
      moved = true;
      let rect = { x: artboard.x + dx, y: artboard.y + dy, w: width, h: height };
      if (options.snap && !at.command) {
        const snap = snapRect(rect, targets, (1.5 * getCanvasPrefs().snapDistance) / view.zoom);
        rect = snap.rect;
        state.patch({ snapLines: { x: snap.x, y: snap.y } });
      }
      editor.live(moveArtboard(base, artboard.id, rect.x, rect.y));
    },
    release: () => editor.commit(editor.state.get().doc),
  };
}
