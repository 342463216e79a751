import { worldToScreen } from "../../design/geometry.ts";
import type { Point } from "../../design/records/index.ts";
import type { Board, Gesture, Pointing, Press } from "../board/types.ts";

export interface StrokeSample extends Point {
  readonly pressure: number;
}

/** A stroke of the free hand: every sample of the pen counts, and something is made of it at the release. */
export function drawStroke(
  board: Board,
  press: Press,
  make: (points: readonly StrokeSample[], at: Pointing) => void,
): Gesture {
  const points: StrokeSample[] = [{ ...press.point, pressure: press.pressure }];
  return {
    kind: "draw",
    move: (at) => {
      for (const { point, pressure } of at.samples) points.push({ ...point, pressure });
      board.state.patch({ preview: { kind: "draw", points: [...points], alt: press.alt } });
    },
    release: (at) => make(points, at),
  };
}

interface StrokePreviewProps {
  readonly board: Board;
  /** Board pixels */
  readonly width: number;
  readonly colour: string;
  readonly opacity?: number;
}

/** The line as it is drawn, as wide as what will come of it and in its colour. */
export function StrokePreview({ board, width, colour, opacity }: StrokePreviewProps) {
  const { preview } = board.state.get();
  if (preview?.kind !== "draw") return null;
  const { view } = board.editor.state.get();
  const points = (preview.points as readonly Point[])
    .map((point) => worldToScreen(view, point))
    .map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`)
    .join(" ");
  return (
    <polyline
      className="vm3-drawing"
      points={points}
      style={{ stroke: colour, opacity, strokeWidth: Math.max(1, width * view.zoom) }}
    />
  );
}
