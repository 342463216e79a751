/*
 * Draws the board's spacing measurements in two passes, lines and labels, so that the overlay can
 * put the selection between them. Both go through `Measures`, which turns the end points into
 * screen pixels and leaves the drawing to its `children` function.
 */
import type { ReactNode } from "react";
import { worldToScreen } from "../../design/geometry.ts";
import type { Point } from "../../design/records/index.ts";
import type { SpacingMeasure } from "../board/measurements.ts";
import type { Board } from "../board/types.ts";
import { Label } from "./label.tsx";

interface Shown {
  readonly board: Board;
}

/** Lie below the selection's own label, or one that leads past it would strike it through. */
export const MeasuredLines = ({ board }: Shown) => (
  <Measures board={board}>{(from, to) => <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />}</Measures>
);

/**
 * Rendered after the selection, so a distance stays readable on top of it; each label sits halfway
 * along its line.
 */
export const MeasuredDistances = ({ board }: Shown) => (
  <Measures board={board}>
    {(from, to, { label }) => <Label x={(from.x + to.x) / 2} y={(from.y + to.y) / 2} text={label} />}
  </Measures>
);

/**
 * `children` gets points that are already converted and must not apply the view again.
 */
function Measures({
  board,
  children,
}: Shown & { readonly children: (from: Point, to: Point, measure: SpacingMeasure) => ReactNode }) {
  const { view } = board.editor.state.get();
  return (
    <g className="vm3-measures">
      {board.state.get().measurements.map((measure, index) => {
        const { x1, y1, x2, y2, equal } = measure;
        return (
          <g key={`measure${index}`} className={equal ? "equal" : undefined}>
            {children(worldToScreen(view, { x: x1, y: y1 }), worldToScreen(view, { x: x2, y: y2 }), measure)}
          </g>
        );
      })}
    </g>
  );
}
