import { worldToScreen } from "../../design/geometry.ts";
import type { Board } from "../board/types.ts";
import { Label } from "./label.tsx";

export function Measurements({ board }: { readonly board: Board }) {
  const { view } = board.editor.state.get();
  return (
    <g className="vm3-measures">
      {board.state.get().measurements.map(({ x1, y1, x2, y2, label, equal }, index) => {
        const from = worldToScreen(view, { x: x1, y: y1 });
        const to = worldToScreen(view, { x: x2, y: y2 });
        return (
          <g key={`measure${index}`} className={equal ? "equal" : undefined}>
            <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
            <Label x={(from.x + to.x) / 2} y={(from.y + to.y) / 2} text={label} />
          </g>
        );
      })}
    </g>
  );
}
