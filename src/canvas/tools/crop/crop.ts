import { clamp } from "../../../base/maths.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Layer } from "../../../design/records/index.ts";
import { drawnPicture, movesInFrame } from "../../board/drawn-picture.ts";
import { hitContext } from "../../board/hit-context.ts";
import { pickImageAt } from "../../board/hit-tests.ts";
import { pointToLayerUnits } from "../../board/layer-units.ts";
import type { Board, CanvasTool, Gesture, Press, PressResult } from "../../board/types.ts";
import { sayLocked } from "../../editor/unlocked.ts";

/** Takes a picture and moves it inside its frame. */
export const cropTool: CanvasTool = {
  id: "crop",
  hint: "Drag inside a picture to reposition it · Enter when done",
  press: (board, press) => {
    const { editor } = board;
    const picked = pickImageAt(
      board.activeBoard(),
      board.selected(),
      press.point,
      press.boardUnder,
      hitContext(board),
    );
    if (!picked || !movesInFrame(picked.item)) {
      editor.notify("Click a picture to crop it.");
      return null;
    }
    if (isEffectivelyLocked(picked.board.layers, picked.item)) {
      sayLocked(editor, picked.item, "crop it");
      return null;
    }
    editor.setSel({ boardID: picked.board.id, ids: [picked.item.id], board: false });
    editor.setCropID(picked.item.id);
    return movePicture(board, press, picked.board, picked.item);
  },
};

/** While a picture is being cropped a press on it moves it, whatever the tool; a press elsewhere ends the crop. */
export function cropDrag(board: Board, press: Press): PressResult {
  const { editor } = board;
  const { cropID } = editor.state.get();
  if (!cropID) return undefined;
  const artboard = board.activeBoard();
  const layer = artboard.layers.find(({ id }) => id === cropID);
  const drawn = layer && drawnPicture(board, artboard, layer);
  if (layer && drawn) {
    const at = pointToLayerUnits(artboard, layer, press.point);
    const { w, h } = layerRectPx(artboard, layer);
    const x = (at.x / 100) * w;
    const y = (at.y / 100) * h;
    const onPicture = x >= drawn.x && x <= drawn.x + drawn.w && y >= drawn.y && y <= drawn.y + drawn.h;
    if (onPicture || (x >= 0 && y >= 0 && x <= w && y <= h))
      return movePicture(board, press, artboard, layer);
  }
  editor.setCropID(null);
  return undefined;
}

function movePicture(board: Board, press: Press, artboard: Artboard, layer: Layer): Gesture | null {
  const { editor } = board;
  const drawn = drawnPicture(board, artboard, layer);
  if (!drawn) return null;
  const base = board.doc();
  const box = layerRectPx(artboard, layer);
  const crop = { zoom: 1, x: 50, y: 50, ...layer.crop };
  const from = pointToLayerUnits(artboard, layer, press.point);
  // The place is a share of the room between box and picture, so that 0 and 100 lie flush with the edges.
  const moved = (at: number, distance: number, side: number, room: number) =>
    Math.abs(room) < 0.01 ? 50 : clamp(at + ((distance / 100) * side * 100) / room, 0, 100);
  editor.checkpoint();
  return {
    kind: "crop",
    move: ({ point }) => {
      const to = pointToLayerUnits(artboard, layer, point);
      const x = moved(crop.x, to.x - from.x, box.w, box.w - drawn.w);
      const y = moved(crop.y, to.y - from.y, box.h, box.h - drawn.h);
      editor.live(updateLayers(base, artboard.id, [layer.id], { crop: { ...crop, x, y } }));
    },
    release: () => editor.commit(board.doc()),
  };
}
