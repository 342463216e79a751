import { worldToScreen } from "../../../design/geometry.ts";
import { pointDistance, vecAdd, vecSub } from "../../../design/points.ts";
import type { PathNode, Point } from "../../../design/records/index.ts";
import { pathToSvgData } from "../../../design/vector-path.ts";
import { useSlice } from "../../../kit/index.ts";
import { toolCursors } from "../../board/cursors.ts";
import { type Board, type CanvasTool, type Gesture, memoryKey, type Press } from "../../board/types.ts";
import {
  closingReach,
  finishPath,
  type RunningPath,
  runningPathKey,
  takeNodeBack,
  useUnfinishedPath,
} from "../running-path.ts";

const penPath = memoryKey<RunningPath<PathNode> | null>(null);

/** Screen pixels: a shorter drag leaves a corner. */
const handleSize = 4;

/** Click for corners, drag for curves; the path runs on until it is closed, finished or thrown away. */
export const penTool: CanvasTool = {
  id: "pen",
  hint: "Click points · click the first to close · Enter to finish",
  press: (board, press) => {
    const path = board.memory(penPath);
    const running = path.get();
    if (running && closes(board, press.point)) {
      finish(board, true);
      return null;
    }
    const nodes = [...(running ?? []), press.point];
    path.set(nodes);
    return pullHandles(board, press, nodes.length - 1);
  },
  doubleClick: (board) => {
    takeNodeBack(board.memory(penPath));
    finish(board, false);
    return true;
  },
  key: (board, event) => runningPathKey(board.memory(penPath), event, () => finish(board, false)),
  leave: (board) => finish(board, false),
  cursor: (board) => {
    const { pointer } = board.state.get();
    return pointer && closes(board, pointer) ? toolCursors["pen-close"] : undefined;
  },
  Overlay: PenOverlay,
};

function closes(board: Board, point: Point): boolean {
  const nodes = board.memory(penPath).get() ?? [];
  const { zoom } = board.editor.state.get().view;
  return nodes.length > 2 && pointDistance(nodes[0], point) * zoom <= closingReach;
}

function pullHandles(board: Board, press: Press, index: number): Gesture {
  const path = board.memory(penPath);
  const before = path.get();
  return {
    kind: "pen-handle",
    move: ({ point, alt }) => {
      const running = path.get();
      const node = running?.[index];
      const pull = vecSub(point, press.point);
      if (
        !running ||
        !node ||
        pointDistance(point, press.point) * board.editor.state.get().view.zoom < handleSize
      ) {
        return;
      }
      const { x, y } = node;
      const out = vecAdd(node, pull);
      // With Alt the way out turns alone, and the way in stays.
      const curved = alt ? { x, y, out, in: node.in } : { x, y, out, in: vecSub(node, pull), smooth: true };
      path.set(running.with(index, curved));
    },
    cancel: () => path.set(before),
  };
}

function finish(board: Board, closed: boolean): void {
  const path = board.memory(penPath);
  const running = path.get();
  path.set(null);
  if (running) finishPath(board, running, closed, closed ? "Shape" : "Path");
}

function PenOverlay({ board }: { readonly board: Board }) {
  const running = useSlice(board.memory(penPath), (state) => state);
  const pointer = useSlice(board.state, (state) => state.pointer);
  useUnfinishedPath(board, running, () => finish(board, false));
  if (!running) return null;
  const { view } = board.editor.state.get();
  const place = (point: Point) => worldToScreen(view, point);
  const nodes = running.map((node) => ({
    ...place(node),
    in: node.in && place(node.in),
    out: node.out && place(node.out),
  }));
  const last = nodes.at(-1)!;
  const next = pointer && place(pointer);
  return (
    <g className="vm3-pen">
      <path d={pathToSvgData({ contours: [{ closed: false, nodes }] }, 100, 100)} />
      {next && <path className="vm3-pen-next" d={nextSegment(last, next)} />}
      {nodes.flatMap((node, index) =>
        [node.in, node.out].map(
          (handle, side) =>
            handle && (
              <g key={`${index} ${side}`} className="handle">
                <line x1={node.x} y1={node.y} x2={handle.x} y2={handle.y} />
                <circle cx={handle.x} cy={handle.y} r={3.5} />
              </g>
            ),
        ),
      )}
      {nodes.map((node, index) => (
        <rect
          key={index}
          className={index === 0 && nodes.length > 2 ? "node close" : "node"}
          x={node.x - 4}
          y={node.y - 4}
          width={8}
          height={8}
        />
      ))}
    </g>
  );
}

const nextSegment = (last: PathNode, next: Point): string =>
  pathToSvgData({ contours: [{ closed: false, nodes: [last, next] }] }, 100, 100);
