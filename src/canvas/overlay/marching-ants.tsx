/*
 * Draws pixel selections as outlines on the screen. The finished selection comes from the editor's
 * state and the one in progress from the board's preview, and both take the same path through
 * `Ants`.
 */
import { worldToScreen } from "../../design/geometry.ts";
import { pixelSelectionOutline } from "../../design/pixel-selection.ts";
import type { PixelSelection, SelectionShape } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

/** The outline of the selected pixels, and of the shape that is being drawn. */
export function MarchingAnts({ board }: { readonly board: Board }) {
  const { pixelSel } = board.editor.state.get();
  const { preview } = board.state.get();
  // Wrapped as a selection with a single shape, so that `Ants` needs no second case.
  const drawn = preview?.kind === "select" && {
    boardID: preview.boardID as string,
    shapes: [preview.shape as SelectionShape],
  };
  return (
    <>
      {pixelSel && <Ants board={board} selection={pixelSel} />}
      {drawn && <Ants board={board} selection={drawn} live />}
    </>
  );
}

interface AntsProps {
  readonly board: Board;
  readonly selection: PixelSelection;
  readonly live?: boolean;
}

function Ants({ board, selection, live }: AntsProps) {
  const { doc, view } = board.editor.state.get();
  const artboard = doc.artboards.find(({ id }) => id === selection.boardID);
  // A selection names its artboard by id; if no such artboard is in the document, there is nothing
  // to place it on.
  if (!artboard) return null;
  // Its points count from the artboard's corner, so that position is added before the view is
  // applied.
  const outline = pixelSelectionOutline(
    selection,
    ({ x, y }) => worldToScreen(view, { x: x + artboard.x, y: y + artboard.y }),
    artboard,
  );
  return (
    <g className={live ? "vm3-ants live" : "vm3-ants"}>
      <path className="a" d={outline} />
      <path className="b" d={outline} />
    </g>
  );
}
