import { layerPointMapping } from "../../../design/layer-space.ts";
import { findArtboard, findLayers } from "../../../design/operations/find.ts";
import { useSlice } from "../../../kit/index.ts";
import { type Board, type CanvasTool, memoryKey } from "../../board/types.ts";
import type { LayerStroke } from "../../editor/requests.ts";
import { BrushedLine, brushLine, PaintedLine } from "../brushed-line.tsx";
import { refusesPixelEdit, takePicture } from "../paint-target.ts";

/** Strokes whose filling isn't there yet */
const waiting = memoryKey<readonly LayerStroke[]>([]);

/** What is brushed over is taken out of the photo; rebuilding what lies behind takes a while. */
export const removeTool: CanvasTool = {
  id: "remove",
  hint: "Paint over anything to remove it · Vemble rebuilds what's behind · [ ] brush size",
  press: (board, press) => {
    const picked = takePicture(board, press);
    const { editor } = board;
    if (!picked || refusesPixelEdit(editor, picked.board, picked.item)) return null;
    return brushLine(board, press, (points) => {
      const { board: artboard, item } = picked;
      const { box, toLocal } = layerPointMapping(artboard, item);
      const stroke = {
        boardID: artboard.id,
        layerID: item.id,
        points: points.map(toLocal),
        size: (editor.state.get().options.brushSize / box.w) * 100,
      };
      const strokes = board.memory(waiting);
      strokes.set((all) => [...all, stroke]);
      const end = () => strokes.set((all) => all.filter((other) => other !== stroke));
      void Promise.resolve(editor.requests.removeStroke?.(stroke)).finally(end);
    });
  },
  Overlay: BrushedLine,
};

/** A spot stays tinted until it is filled, whatever tool is in hand meanwhile. */
export function SpotsToFill({ board }: { readonly board: Board }) {
  const strokes = useSlice(board.memory(waiting), (all) => all);
  return strokes.map((stroke) => <SpotToFill key={strokeKey(stroke)} board={board} stroke={stroke} />);
}

const strokeKey = ({ layerID, points }: LayerStroke): string =>
  `${layerID} ${points.length} ${points[0].x} ${points[0].y}`;

function SpotToFill({ board, stroke }: { readonly board: Board; readonly stroke: LayerStroke }) {
  const artboard = findArtboard(board.doc(), stroke.boardID);
  const layer = artboard && findLayers(artboard.layers, [stroke.layerID])[0];
  if (!layer) return null;
  const { box, toWorld } = layerPointMapping(artboard, layer);
  return (
    <PaintedLine
      board={board}
      className="remove"
      points={stroke.points.map(toWorld)}
      width={(stroke.size / 100) * box.w}
    />
  );
}
