import { useEffect, useRef } from "react";
import type { Store } from "../../base/store.ts";
import { rectToPercent } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { insertLayers } from "../../design/operations/layers.ts";
import type { Artboard, Design, Layer, PathNode, VectorPath } from "../../design/records/index.ts";
import { mapPathNodes, pathBounds } from "../../design/vector-path.ts";
import type { Board } from "../board/types.ts";
import { isUndoKey } from "../board/undo-key.ts";
import type { UnfinishedWork } from "../editor/editor.ts";

/** A path drawn over several presses; nodes and handles in board pixels. */
export interface RunningPath<Node> {
  readonly boardID: string;
  readonly nodes: readonly Node[];
}

/** Screen pixels: a press so near to the first node closes the path. */
export const closingReach = 10;

/** Enter and Escape finish the path; Backspace, Delete and Undo take its last node back. */
export function runningPathKey<Node>(
  path: Store<RunningPath<Node> | null>,
  event: KeyboardEvent,
  finish: () => void,
): boolean {
  const running = path.get();
  if (!running) return false;
  if (event.key === "Enter" || event.key === "Escape") finish();
  else if (event.key === "Backspace" || event.key === "Delete" || isUndoKey(event)) takeNodeBack(path);
  else return false;
  return true;
}

/** The last one; also what the second press of a double click has put on the one before. */
export function takeNodeBack<Node>(path: Store<RunningPath<Node> | null>): void {
  const running = path.get();
  if (running) path.set(running.nodes.length > 1 ? { ...running, nodes: running.nodes.slice(0, -1) } : null);
}

/** Makes the layer and selects it; fewer than two nodes make none. */
export function finishPath(
  board: Board,
  boardID: string,
  nodes: readonly PathNode[],
  closed: boolean,
  name: string,
): void {
  if (nodes.length < 2) return;
  const { editor } = board;
  const doc = board.doc();
  const { id } = artboardOf(board, doc, boardID);
  const layer = pathLayer(board, boardID, nodes, closed, name);
  editor.patch({ unfinished: null });
  editor.commit(insertLayers(doc, id, [layer]));
  editor.setSel({ boardID: id, ids: [layer.id], board: false });
}

/** Tells the editor of a path that is still being drawn, so that neither a crash nor a save loses it. */
export function useUnfinishedPath(
  board: Board,
  boardID: string | undefined,
  nodes: readonly PathNode[] | undefined,
  finish: () => void,
): void {
  const newest = useRef(finish);
  newest.current = finish;
  useEffect(() => {
    const { editor } = board;
    if (!boardID || !nodes || nodes.length < 2) return;
    const layer = pathLayer(board, boardID, nodes, false, "Path");
    const unfinished: UnfinishedWork = {
      in: (doc) => insertLayers(doc, artboardOf(board, doc, boardID).id, [layer]),
      finish: () => newest.current(),
    };
    editor.patch({ unfinished });
    return () => editor.patch({ unfinished: null });
  }, [board, boardID, nodes]);
}

const artboardOf = (board: Board, doc: Design, boardID: string): Artboard =>
  doc.artboards.find((candidate) => candidate.id === boardID) ?? board.activeBoard();

function pathLayer(
  board: Board,
  boardID: string,
  nodes: readonly PathNode[],
  closed: boolean,
  name: string,
): Layer {
  const { editor } = board;
  const artboard = artboardOf(board, board.doc(), boardID);
  const drawn: VectorPath = { contours: [{ closed, nodes }] };
  const { x, y, w, h } = pathBounds(drawn);
  const box = { x, y, w: Math.max(1, w), h: Math.max(1, h) };
  const { stroke, strokeWidth, fill } = editor.state.get().options;
  return createLayer("vector", {
    name,
    ...rectToPercent(artboard, box),
    path: mapPathNodes(drawn, (point) => ({
      x: ((point.x - box.x) / box.w) * 100,
      y: ((point.y - box.y) / box.h) * 100,
    })),
    stroke,
    strokeWidth,
    fill: closed ? fill : "none",
    lineCap: "round",
    lineJoin: "round",
  });
}
