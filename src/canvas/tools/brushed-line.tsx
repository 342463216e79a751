import { worldToScreen } from "../../design/geometry.ts";
import type { Point } from "../../design/records/index.ts";
import type { Board, Gesture, Press } from "../board/types.ts";

/** A line brushed over a layer, shown as wide as the brush; something is made of its points at the release. */
export function brushLine(board: Board, press: Press, make: (points: readonly Point[]) => void): Gesture {
  const points = [press.point];
  const show = () => board.state.patch({ preview: { kind: "paint", points: [...points] } });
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
  const { view, options, tool } = board.editor.state.get();
  const line = (preview.points as readonly Point[]).map((point) => worldToScreen(view, point));
  // A single point draws nothing, a line that comes back to it draws a dot.
  const points = [...line, line.at(-1)!].map(({ x, y }) => `${x.toFixed(1)},${y.toFixed(1)}`).join(" ");
  return (
    <polyline
      className={`vm3-painting ${tool}`}
      points={points}
      style={{ strokeWidth: options.brushSize * view.zoom }}
    />
  );
}
