import { worldToScreen } from "../../design/geometry.ts";
import { useSlice } from "../../kit/index.ts";
import { brushTools } from "../board/cursors.ts";
import type { Board } from "../board/types.ts";

/** Screen pixels */
const smoothRadius = 26;
const smallest = 2;

/** Stands in for the pointer of every tool that paints: what it would touch. */
export function BrushCircle({ board }: { readonly board: Board }) {
  const pointer = useSlice(board.state, (state) => state.pointer);
  const { tool, options, view, localKind } = board.editor.state.get();
  const { space, panning } = board.state.get();
  const paints = brushTools.has(tool) || (tool === "local" && localKind === "brush");
  if (!pointer || !paints || space || panning) return null;
  const { x, y } = worldToScreen(view, pointer);
  const radius = tool === "smooth" ? smoothRadius : Math.max(smallest, (options.brushSize / 2) * view.zoom);
  return (
    <g className={`vm3-brush-cursor ${tool}`}>
      <circle className="halo" cx={x} cy={y} r={radius} />
      <circle cx={x} cy={y} r={radius} />
    </g>
  );
}
