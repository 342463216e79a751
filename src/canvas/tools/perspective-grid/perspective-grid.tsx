import { updateArtboard } from "../../../design/document.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import type { PerspectiveGrid, Point } from "../../../design/records/index.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";

type Handle = "horizon" | "vp1" | "vp2";

/** Drags the horizon or a vanishing point, which takes the horizon along. */
export function perspectiveHandle(board: Board, press: Press): PressResult {
  const handle = press.grabbed("data-vanishing") as Handle | null;
  const artboard = board.activeBoard();
  const { perspective: grid } = artboard;
  if (!handle || !grid) return undefined;
  const { editor } = board;
  const base = board.doc();
  editor.checkpoint();
  return {
    kind: "perspective",
    move: ({ point }) => {
      const moved: PerspectiveGrid = {
        ...grid,
        horizon: Math.round(grid.horizon + point.y - press.point.y),
        ...(handle !== "horizon" && { [handle]: Math.round(grid[handle] + point.x - press.point.x) }),
      };
      editor.live(updateArtboard(base, artboard.id, (page) => ({ ...page, perspective: moved })));
    },
    release: () => editor.commit(board.doc()),
  };
}

/** Screen pixels */
const radius = 8;
const labelAbove = 13;
const beyond = 40;

export function PerspectiveLines({ board }: { readonly board: Board }) {
  const artboard = board.activeBoard();
  const { perspective: grid, width, height } = artboard;
  if (!grid?.show) return null;
  const { view } = board.editor.state.get();
  const on = (x: number, y: number): Point => worldToScreen(view, { x: artboard.x + x, y: artboard.y + y });
  const [start, end] = [on(0, 0), on(width, height)];
  const horizon = on(0, grid.horizon).y;
  const two = grid.mode === "two";
  const points = two
    ? ([
        ["vp1", "Left", [0.62]],
        ["vp2", "Right", [0.38]],
      ] as const)
    : ([["vp1", "Vanishing point", [0, 1]]] as const);
  const levels = Array.from({ length: 25 }, (_, index) => ((index - 6) / 10) * (height - grid.horizon));
  const from = Math.min(start.x, on(grid.vp1, 0).x) - beyond;
  const to = Math.max(end.x, on(two ? grid.vp2 : grid.vp1, 0).x) + beyond;
  return (
    <g className="vm3-perspective">
      <svg
        x={start.x}
        y={start.y}
        width={end.x - start.x}
        height={end.y - start.y}
        viewBox={`${start.x} ${start.y} ${end.x - start.x} ${end.y - start.y}`}
        aria-hidden="true"
      >
        {points.flatMap(([key, , through]) =>
          through.flatMap((part) =>
            levels.map((level) => {
              if (Math.abs(level) < 1) return null;
              const eye = on(grid[key], grid.horizon);
              const at = on(part * width, grid.horizon + level);
              const far = { x: eye.x + 4 * (at.x - eye.x), y: eye.y + 4 * (at.y - eye.y) };
              return (
                <line
                  key={`${key}${part}${level}`}
                  className={key}
                  x1={eye.x}
                  y1={eye.y}
                  x2={far.x}
                  y2={far.y}
                />
              );
            }),
          ),
        )}
        {two &&
          Array.from({ length: 9 }, (_, index) => on(((index + 1) / 10) * width, 0).x).map((x) => (
            <line key={x} x1={x} x2={x} y1={start.y} y2={end.y} />
          ))}
      </svg>
      <line className="horizon" x1={from} x2={to} y1={horizon} y2={horizon} />
      <line className="hit" data-vanishing="horizon" x1={from} x2={to} y1={horizon} y2={horizon} />
      {points.map(([key, label]) => {
        const { x } = on(grid[key], 0);
        return (
          <g key={key}>
            <circle className="vm3-handle" data-vanishing={key} cx={x} cy={horizon} r={radius} />
            <text x={x} y={horizon - labelAbove}>
              {label}
            </text>
          </g>
        );
      })}
    </g>
  );
}
