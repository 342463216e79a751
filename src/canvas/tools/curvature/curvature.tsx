import { useMemo } from "react";
import { worldToScreen } from "../../../design/geometry.ts";
import { pointDistance, vecAdd, vecScale, vecSub } from "../../../design/points.ts";
import type { PathNode, Point } from "../../../design/records/index.ts";
import { pathToSvgData } from "../../../design/vector-path.ts";
import { useSlice } from "../../../kit/index.ts";
import { type Board, type CanvasTool, memoryKey } from "../../board/types.ts";
import {
  closingReach,
  finishPath,
  type RunningPath,
  runningPathKey,
  takeNodeBack,
  useUnfinishedPath,
} from "../running-path.ts";

interface CurvePoint extends Point {
  readonly corner: boolean;
}

const curve = memoryKey<RunningPath<CurvePoint> | null>(null);

/** A smooth line through clicked points; Alt makes a corner. */
export const curvatureTool: CanvasTool = {
  id: "curvature",
  hint: "Click points for a smooth line · Alt-click for a corner · Enter to finish",
  press: (board, { point, alt }) => {
    const path = board.memory(curve);
    const running = path.get();
    const first = running && running.length > 2 ? running[0] : null;
    if (first && pointDistance(first, point) * board.editor.state.get().view.zoom <= closingReach) {
      finish(board, true);
      return null;
    }
    path.set([...(running ?? []), { ...point, corner: alt }]);
    return null;
  },
  key: (board, event) => runningPathKey(board.memory(curve), event, () => finish(board, false)),
  doubleClick: (board) => {
    takeNodeBack(board.memory(curve));
    finish(board, false);
    return true;
  },
  leave: (board) => finish(board, false),
  Overlay: CurvatureOverlay,
};

function finish(board: Board, closed: boolean): void {
  const path = board.memory(curve);
  const running = path.get();
  path.set(null);
  if (!running) return;
  const nodes = smoothCurvePoints(running, closed);
  finishPath(board, nodes, closed, closed ? "Curve shape" : "Curve");
}

/** Each handle is a sixth of the way between the neighbours. */
export function smoothCurvePoints(points: readonly CurvePoint[], closed: boolean): PathNode[] {
  return points.map((point, index) => {
    const { x, y } = point;
    const atEnd = !closed && (points.length < 3 || index === 0 || index === points.length - 1);
    if (point.corner || atEnd) return { x, y };
    const previous = points.at(index - 1)!;
    const next = points[(index + 1) % points.length];
    const offset = vecScale(vecSub(next, previous), 1 / 6);
    return { x, y, in: vecSub(point, offset), out: vecAdd(point, offset), smooth: true };
  });
}

function CurvatureOverlay({ board }: { readonly board: Board }) {
  const running = useSlice(board.memory(curve), (state) => state);
  const pointer = useSlice(board.state, (state) => state.pointer);
  const drawn = useMemo(() => running && smoothCurvePoints(running, false), [running]);
  useUnfinishedPath(board, drawn, () => finish(board, false));
  if (!running) return null;
  const { view } = board.editor.state.get();
  const points = running.map((node) => ({ ...worldToScreen(view, node), corner: node.corner }));
  const ahead = pointer ? [...points, { ...worldToScreen(view, pointer), corner: false }] : points;
  const nodes = smoothCurvePoints(ahead, false);
  return (
    <g className="vm3-pen">
      <path d={pathToSvgData({ contours: [{ closed: false, nodes }] }, 100, 100)} />
      {points.map(({ x, y, corner }, index) => {
        const className = index === 0 && points.length > 2 ? "node close" : "node";
        return corner ? (
          <rect key={index} className={className} x={x - 4} y={y - 4} width={8} height={8} />
        ) : (
          <circle key={index} className={className} cx={x} cy={y} r={4.5} />
        );
      })}
    </g>
  );
}
