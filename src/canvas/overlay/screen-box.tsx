import { worldToScreen } from "../../design/geometry.ts";
import type { Point, Rect } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

/** A rectangle of the board, drawn where it stands on the screen. */
export function ScreenBox(props: { readonly board: Board; readonly rect: Rect; readonly className: string }) {
  const { view } = props.board.editor.state.get();
  const at = worldToScreen(view, props.rect);
  const { w, h } = props.rect;
  return <rect className={props.className} x={at.x} y={at.y} width={w * view.zoom} height={h * view.zoom} />;
}

/** Board points as the `points` of a polygon on the screen. */
export const screenPoints = (board: Board, points: readonly Point[]): string =>
  points
    .map((point) => worldToScreen(board.editor.state.get().view, point))
    .map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`)
    .join(" ");

/** A frame by its edges: as one shape, the browser would draw anew all that lies inside whenever it moves. */
export function ScreenFrame({
  board,
  points,
  className,
}: {
  readonly board: Board;
  readonly points: readonly Point[];
  readonly className: string;
}) {
  const { view } = board.editor.state.get();
  const corners = points.map((point) => worldToScreen(view, point));
  return (
    <g className={className}>
      {corners.map(({ x, y }, index) => {
        const next = corners[(index + 1) % corners.length];
        return <line key={index} x1={x} y1={y} x2={next.x} y2={next.y} />;
      })}
    </g>
  );
}
