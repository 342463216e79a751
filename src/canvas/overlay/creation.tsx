import { worldToScreen } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Rect } from "../../design/records/index.ts";
import { shapePath } from "../../design/shapes.ts";
import { pathToSvgData } from "../../design/vector-path.ts";
import type { Board } from "../board/types.ts";
import { shapeFields } from "../tools/shape/shape.ts";
import { Label } from "./label.tsx";

/** The outline of what a drag is about to make, with its size. */
export function Creation({ board }: { readonly board: Board }) {
  const { preview } = board.state.get();
  if (preview?.kind !== "create") return null;
  const { view, options } = board.editor.state.get();
  const rect = preview.rect as Rect;
  const { x, y } = worldToScreen(view, rect);
  const w = rect.w * view.zoom;
  const h = rect.h * view.zoom;
  const path =
    preview.what === "shape" && options.shape !== "rect" && options.shape !== "line"
      ? shapePath(createLayer("shape", shapeFields(options)), w, h)
      : null;
  return (
    <g className="vm3-creating">
      {path ? <path d={pathToSvgData(path, w, h, x, y)} /> : <rect x={x} y={y} width={w} height={h} />}
      <Label x={x + w / 2} y={y + h + 20} text={`${Math.round(rect.w)} × ${Math.round(rect.h)}`} />
    </g>
  );
}
