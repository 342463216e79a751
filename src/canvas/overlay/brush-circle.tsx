/*
 * Draws a circle around the pointer, scaled with the zoom except for the smooth tool. It
 * subscribes to the pointer by itself, so that a move renders this small part and not the whole
 * overlay.
 */
import { worldToScreen } from "../../design/geometry.ts";
import { useSlice } from "../../kit/index.ts";
import type { Board } from "../board/types.ts";
import { paintsAs } from "../editor/selectors.ts";

/** Screen pixels */
const smoothRadius = 26;
const smallest = 2;

/** Stands in for the pointer of every tool that paints: what it would touch. */
export function BrushCircle({ board }: { readonly board: Board }) {
  const pointer = useSlice(board.state, (state) => state.pointer);
  const state = board.editor.state.get();
  const { tool, options, view } = state;
  const { space, panning } = board.state.get();
  if (!pointer || !paintsAs(state, "circle") || space || panning) return null;
  const { x, y } = worldToScreen(view, pointer);
  // A `brushSize` of 40 at zoom 0.5 gives a radius of 10.
  const radius = tool === "smooth" ? smoothRadius : Math.max(smallest, (options.brushSize / 2) * view.zoom);
  return (
    <g className={`vm3-brush-cursor ${tool}`}>
      <circle className="halo" cx={x} cy={y} r={radius} />
      <circle cx={x} cy={y} r={radius} />
    </g>
  );
}
