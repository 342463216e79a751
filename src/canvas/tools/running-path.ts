import { useEffect, useRef } from "react";
import type { Store } from "../../base/store.ts";
import { rectToPercent } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { insertLayers } from "../../design/operations/layers.ts";
import type { Artboard, Layer, PathNode, VectorPath } from "../../design/records/index.ts";
import { plainStroke } from "../../design/vector-paint.ts";
import { mapPathNodes, pathBounds } from "../../design/vector-path.ts";
import type { Board } from "../board/types.ts";
import { isUndoKey } from "../board/undo-key.ts";
import type { UnfinishedWork } from "../editor/editor.ts";
import { drawnWidth, isFilled } from "./drawn-width.ts";
import { pageDrawnOn } from "./page-drawn-on.ts";

/** The nodes of a path drawn over several presses; they and their handles in board pixels. */
export type RunningPath<Node> = readonly Node[];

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
  if (running) path.set(running.length > 1 ? running.slice(0, -1) : null);
}

/** Makes the layer and selects it; fewer than two nodes make none. */
export function finishPath(board: Board, nodes: readonly PathNode[], closed: boolean, name: string): void {
  if (nodes.length < 2) return;
  const { editor } = board;
  const page = pageDrawnOn(board, nodes);
  const layer = pathLayer(board, page, nodes, closed, name);
  editor.patch({ unfinished: null });
  editor.commit(insertLayers(board.doc(), page.id, [layer]));
  editor.setSel({ boardID: page.id, ids: [layer.id], board: false });
}

/** Tells the editor of a path that is still being drawn, so that neither a crash nor a save loses it. */
export function useUnfinishedPath(board: Board, nodes: readonly PathNode[] | null, finish: () => void): void {
  const newest = useRef(finish);
  newest.current = finish;
  useEffect(() => {
    const { editor } = board;
    if (!nodes || nodes.length < 2) return;
    const layer = pathLayer(board, pageDrawnOn(board, nodes), nodes, false, "Path");
    const unfinished: UnfinishedWork = {
      in: (doc) => insertLayers(doc, pageDrawnOn(board, nodes, doc).id, [layer]),
      finish: () => newest.current(),
    };
    editor.patch({ unfinished });
    return () => editor.patch({ unfinished: null });
  }, [board, nodes]);
}

function pathLayer(
  { editor }: Board,
  page: Artboard,
  nodes: readonly PathNode[],
  closed: boolean,
  name: string,
): Layer {
  const drawn: VectorPath = { contours: [{ closed, nodes }] };
  const { x, y, w, h } = pathBounds(drawn);
  const box = { x, y, w: Math.max(1, w), h: Math.max(1, h) };
  const { options } = editor.state.get();
  const { stroke, fill } = options;
  return createLayer("vector", {
    name,
    ...rectToPercent(page, box),
    path: mapPathNodes(drawn, (point) => ({
      x: ((point.x - box.x) / box.w) * 100,
      y: ((point.y - box.y) / box.h) * 100,
    })),
    stroke: stroke === "none" && !isFilled(options, closed) ? plainStroke : stroke,
    strokeWidth: drawnWidth(options, closed),
    fill: closed ? fill : "none",
    lineCap: "round",
    lineJoin: "round",
  });
}
