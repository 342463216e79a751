import type { Layer } from "../../design/records/index.ts";
import { hitContext } from "../board/hit-context.ts";
import { type PickedLayer, pickImageAt, pickTargetAt } from "../board/hit-tests.ts";
import type { Board, Press } from "../board/types.ts";

/** The layer that a press masks, selected from then on; null when the press was refused. */
export function takeLayer(board: Board, press: Press, nothing: string): PickedLayer | null {
  const { scope } = board.editor.state.get();
  return take(board, pickTargetAt(...around(board, press), scope), nothing);
}

/** The same for what works on pictures only. */
export const takePicture = (board: Board, press: Press): PickedLayer | null =>
  take(board, pickImageAt(...around(board, press)), "These tools work on pictures. Click a photo first.");

const around = (board: Board, { point, boardUnder }: Press) =>
  [board.activeBoard(), board.selected(), point, boardUnder, hitContext(board)] as const;

function take(board: Board, picked: PickedLayer | null, nothing: string): PickedLayer | null {
  const { editor } = board;
  if (!picked) editor.notify(nothing);
  else if (picked.item.licenceLocked)
    editor.notify("The artist shared this to use as-is, so it can't be edited.");
  else {
    if (!isSelected(board, picked.item))
      editor.setSel({ boardID: picked.board.id, ids: [picked.item.id], board: false });
    return picked;
  }
  return null;
}

const isSelected = (board: Board, layer: Layer): boolean =>
  board.selected().some(({ id }) => id === layer.id);
