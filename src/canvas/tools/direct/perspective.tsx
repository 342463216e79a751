import { pointsBounds, worldToScreen } from "../../../design/geometry.ts";
import { quadIn } from "../../../design/homography.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Layer, LayerPatch, Point } from "../../../design/records/index.ts";
import { fittedBoxPatch } from "../../../design/refit-path.ts";
import { isSound } from "../../../design/warp/warp-map.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";

/** The corners of a picture that stands straight, in percent of its box. */
const straight = [
  { x: 0, y: 0 },
  { x: 100, y: 0 },
  { x: 100, y: 100 },
  { x: 0, y: 100 },
] as const;

const inUnits = (corners: readonly Point[]) => quadIn(corners, 1, 1);

/** Pictures show inside their box only, so it goes with the corners. */
function fitted(artboard: Artboard, layer: Layer, corners: readonly Point[]): LayerPatch {
  const { x, y, w, h } = pointsBounds(corners);
  const quad = corners.map((corner) => ({ x: ((corner.x - x) / w) * 100, y: ((corner.y - y) / h) * 100 }));
  return { quad, ...fittedBoxPatch(artboard, layer, { x, y, w, h }) };
}

/** Puts one corner of the picture where the pointer is, so that it lies in perspective. */
export function perspectiveCorner(board: Board, press: Press): PressResult {
  const corner = press.grabbed("data-quad");
  const layer = board.editable();
  if (corner === null || !layer) return undefined;
  const { editor } = board;
  const artboard = board.activeBoard();
  const base = board.doc();
  const corners = layer.quad ?? straight;
  const { toLocal } = layerPointMapping(artboard, layer);
  let quad = corners;
  editor.checkpoint();
  return {
    kind: "quad",
    move: ({ point }) => {
      const { x, y } = toLocal(point);
      const placed = { x: Math.round(x * 10) / 10, y: Math.round(y * 10) / 10 };
      const next = quad.map((other, index) => (index === Number(corner) ? placed : other));
      // Turned inside out it would fly to infinity: it stops before.
      if (isSound(inUnits(next)) || !isSound(inUnits(quad))) quad = next;
      editor.live(updateLayers(base, artboard.id, [layer.id], fitted(artboard, layer, quad)));
    },
    release: () => editor.commit(board.doc()),
  };
}

export function PerspectiveCorners({ board }: { readonly board: Board }) {
  const layer = board.editable();
  const artboard = board.activeBoard();
  if (layer?.kind !== "image") return null;
  const { view } = board.editor.state.get();
  const { toWorld } = layerPointMapping(artboard, layer);
  const corners: Point[] = (layer.quad ?? straight).map((corner) => worldToScreen(view, toWorld(corner)));
  return (
    <g className="vm3-quad">
      <polygon points={corners.map(({ x, y }) => `${x},${y}`).join(" ")} />
      {corners.map(({ x, y }, index) => (
        <rect
          key={index}
          className="vm3-handle"
          data-quad={index}
          x={x - 6}
          y={y - 6}
          width={12}
          height={12}
          rx={2}
        >
          <title>Drag to set perspective</title>
        </rect>
      ))}
    </g>
  );
}
