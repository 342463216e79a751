import { worldToScreen } from "../../design/geometry.ts";
import type { Point } from "../../design/records/index.ts";
import type { Board, Gesture, Press } from "../board/types.ts";

/**
 * A line brushed over a layer, shown as wide as the brush; something is made of its points at the release. `pass`: hears
 * meanwhile where the brush is
 */
export function brushLine(
  board: Board,
  press: Press,
  make: (points: readonly Point[]) => void,
  pass?: (point: Point) => void,
): Gesture {
  const points = [press.point];
  const show = () => {
    board.state.patch({ preview: { kind: "paint", points: [...points] } });
    pass?.(points.at(-1)!);
  };
  show();
  return {
    kind: "paint",
    move: ({ samples }) => {
      points.push(...samples.map(({ point }) => point));
      show();
    },
    release: () => make(points),
  };
}

export function BrushedLine({ board }: { readonly board: Board }) {
  const { preview } = board.state.get();
  if (preview?.kind !== "paint") return null;
  const { options, tool } = board.editor.state.get();
  const points = preview.points as readonly Point[];
  return <PaintedLine board={board} className={tool} points={points} width={options.brushSize} />;
}

interface PaintedLineProps {
  readonly board: Board;
  readonly className: string;
  /** Board pixels, as is the width */
  readonly points: readonly Point[];
  readonly width: number;
}

export function PaintedLine({ board, className, points: path, width }: PaintedLineProps) {
  const { view } = board.editor.state.get();
  const line = path.map((point) => worldToScreen(view, point));
  // A single point draws nothing, a line that comes back to it draws a dot.
  const points = [...line, line.at(-1)!].map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`).join(" ");
  return (
    <polyline
      className={`vm3-painting ${className}`}
      points={points}
      style={{ strokeWidth: width * view.zoom }}
    />
  );
}
