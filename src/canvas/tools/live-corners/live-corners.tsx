import { clamp } from "../../../base/maths.ts";
import { layerRectPx, worldToScreen } from "../../../design/geometry.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { vecAdd, vecDot, vecScale, vecSub } from "../../../design/points.ts";
import type { Point } from "../../../design/records/index.ts";
import {
  applyLiveCorners,
  type LiveCornerHandle,
  liveCornerHandles,
} from "../../../design/vector-tools/live-corners.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";
import { Label } from "../../overlay/label.tsx";

/** Screen pixels: smaller layers have no room for them, and a sharp corner's knob stands so far inside. */
const smallestBox = 46;
const inset = 16;

function cornersOf(board: Board): readonly LiveCornerHandle[] {
  const { tool, view, cropID, editing } = board.editor.state.get();
  const layer = board.editable();
  if (!layer || cropID || editing || (tool !== "select" && tool !== "direct")) return [];
  if (tool === "direct" && (layer.kind === "image" || layer.kind === "vector")) return [];
  const artboard = board.activeBoard();
  const box = layerRectPx(artboard, layer);
  return Math.min(box.w, box.h) * view.zoom < smallestBox ? [] : liveCornerHandles(artboard, layer);
}

/** Rounds all corners together, with Alt the one that is dragged. */
export function liveCorner(board: Board, press: Press): PressResult {
  const grabbed = press.grabbed("data-corner");
  const layer = board.single();
  const handles = cornersOf(board);
  const handle = handles[Number(grabbed)];
  if (grabbed === null || !layer || !handle) return undefined;
  const { editor, state } = board;
  const artboard = board.activeBoard();
  const base = board.doc();
  const along = (point: Point) => vecDot(vecSub(point, handle.corner), handle.dir);
  const start = along(press.point);
  const alone = press.alt;
  editor.checkpoint();
  return {
    kind: "corner",
    move: ({ point, viewport }) => {
      const pulled = handle.radius + (along(point) - start) * Math.sin(handle.theta / 2);
      const radius = clamp(pulled, 0, handle.maxRadius);
      const radii = handles.map((other) => {
        if (alone) return other === handle ? radius : other.radius;
        return Math.min(radius, other.maxRadius);
      });
      const patch = applyLiveCorners(artboard, layer, handles, radii);
      if (patch) editor.live(updateLayers(base, artboard.id, [layer.id], patch));
      state.patch({ preview: { kind: "corner", at: viewport, radius } });
    },
    release: () => editor.commit(board.doc()),
  };
}

export function LiveCorners({ board }: { readonly board: Board }) {
  const { view } = board.editor.state.get();
  const { preview } = board.state.get();
  const label = preview?.kind === "corner" ? (preview.at as Point) : null;
  return (
    <g className="vm3-corners">
      {cornersOf(board).map((handle, index) => {
        const depth = Math.max(inset / view.zoom, handle.radius / Math.sin(handle.theta / 2));
        const { x, y } = worldToScreen(view, vecAdd(handle.corner, vecScale(handle.dir, depth)));
        return (
          <circle
            key={handle.key}
            className={handle.radius > 0.01 ? "on" : undefined}
            data-corner={index}
            cx={x}
            cy={y}
            r={4.5}
          >
            <title>Drag to round corners · Option/Alt-drag for just this one</title>
          </circle>
        );
      })}
      {label && (
        <Label x={label.x + 49} y={label.y - 16} text={`r ${Math.round(preview?.radius as number)} px`} />
      )}
    </g>
  );
}
