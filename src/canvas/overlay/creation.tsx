/*
 * Shows the `create` preview from the board's state: the true outline for most shapes, the box for
 * everything else. The label tells the size in board pixels, whatever the zoom.
 */
import { rectCorners, turnedRect, worldToScreen } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { shapePath } from "../../design/shapes.ts";
import { pathToSvgData } from "../../design/vector-path.ts";
import type { Board } from "../board/types.ts";
import type { TurnedBox } from "../tools/drawn-box.ts";
import { shapeFields } from "../tools/shape/shape.ts";
import { Label } from "./label.tsx";
import { screenPoints } from "./screen-box.tsx";

/** The outline of what a drag is about to make, with its size. */
export function Creation({ board }: { readonly board: Board }) {
  const { preview } = board.state.get();
  if (preview?.kind !== "create") return null;
  const { view, options } = board.editor.state.get();
  const rect = preview.rect as TurnedBox;
  const { x, y } = worldToScreen(view, rect);
  const w = rect.w * view.zoom;
  const h = rect.h * view.zoom;
  const corners = rectCorners(turnedRect(rect, rect.rotation));
  // Taken over the turned corners, since any of the four may be the lowest on the screen.
  const lowest = Math.max(...corners.map((corner) => worldToScreen(view, corner).y));
  // A rectangle needs no path of its own, as the polygon of its corners already is one. The path
  // is built at screen size, so it must not be scaled again.
  const path =
    preview.what === "shape" && options.shape !== "rect" && options.shape !== "line"
      ? shapePath(createLayer("shape", shapeFields(options)), w, h)
      : null;
  return (
    <g className="vm3-creating">
      {path ? (
        <path d={pathToSvgData(path, w, h, x, y)} />
      ) : (
        <polygon points={screenPoints(board, corners)} />
      )}
      <Label x={x + w / 2} y={lowest + 20} text={`${Math.round(rect.w)} × ${Math.round(rect.h)}`} />
    </g>
  );
}
