import { type CropHandle, cropCursors, dragCrop } from "../../../design/crop-drag.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import { vecSub } from "../../../design/points.ts";
import type { Rect } from "../../../design/records/index.ts";
import type { Board, CanvasTool } from "../../board/types.ts";
import { Label } from "../../overlay/label.tsx";
import { applyCanvasCrop } from "./crop-frame.ts";

/** Draws the new edges of an artboard; the bar above the board applies them. */
export const cropCanvasTool: CanvasTool = {
  id: "crop-canvas",
  hint: "Drag the edges · Enter crops · Esc leaves the page as it is",
  press: (board, press) => {
    const { editor } = board;
    const { canvasCrop: crop, doc } = editor.state.get();
    const handle = press.grabbed("data-crop") as CropHandle | null;
    const page = doc.artboards.find(({ id }) => id === crop?.boardID);
    if (!crop || !page || !handle) return null;
    const from = vecSub(press.point, page);
    return {
      kind: "canvas-crop",
      move: ({ point, shift }) => {
        const { cropRatio } = editor.state.get();
        const rect = dragCrop(crop, handle, from, vecSub(point, page), cropRatio, shift);
        editor.patch({ canvasCrop: { ...rect, boardID: crop.boardID } });
      },
      cancel: () => editor.patch({ canvasCrop: crop }),
    };
  },
  key: ({ editor }, { key }) => {
    if (key === "Enter") applyCanvasCrop(editor);
    else if (key === "Escape") editor.setTool("select");
    else return false;
    return true;
  },
  Overlay: CropFrame,
};

function CropFrame({ board }: { readonly board: Board }) {
  const { canvasCrop: crop, doc, view } = board.editor.state.get();
  const page = doc.artboards.find(({ id }) => id === crop?.boardID);
  if (!crop || !page) return null;
  const { size } = board.state.get();
  const { x, y } = worldToScreen(view, { x: page.x + crop.x, y: page.y + crop.y });
  const w = crop.w * view.zoom;
  const h = crop.h * view.zoom;
  const thirds = [1 / 3, 2 / 3];
  return (
    <g className="vm3-crop-canvas">
      <path
        className="dimmed"
        fillRule="evenodd"
        data-crop="new"
        d={`M-10 -10H${size.w + 10}V${size.h + 10}H-10ZM${x} ${y}h${w}v${h}h${-w}Z`}
      />
      <rect className="frame" data-crop="move" x={x} y={y} width={w} height={h} />
      <path
        className="thirds"
        d={thirds.map((part) => `M${x + w * part} ${y}v${h}M${x} ${y + h * part}h${w}`).join("")}
      />
      {handlesOf({ x, y, w, h }).map(({ handle, ...rect }) => (
        <rect
          key={handle}
          className="vm3-handle"
          data-crop={handle}
          rx={2}
          style={{ cursor: cropCursors[handle] }}
          {...rect}
        />
      ))}
      <Label x={x + w / 2} y={y + h + 22} text={`${crop.w} × ${crop.h}`} />
    </g>
  );
}

function handlesOf({ x, y, w, h }: Rect) {
  const names = ["nw", "n", "ne", "e", "se", "s", "sw", "w"] as const;
  return names.map((handle) => {
    const left = handle.includes("w") ? x : handle.includes("e") ? x + w : x + w / 2;
    const top = handle.includes("n") ? y : handle.includes("s") ? y + h : y + h / 2;
    const [width, height] = handle.length === 2 ? [14, 14] : "ns".includes(handle) ? [22, 6] : [6, 22];
    return { handle, x: left - width / 2, y: top - height / 2, width, height };
  });
}
