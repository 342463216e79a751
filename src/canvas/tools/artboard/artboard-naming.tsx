import { useRef } from "react";
import { updateArtboard } from "../../../design/document.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import { useSlice } from "../../../kit/index.ts";
import { type Board, memoryKey } from "../../board/types.ts";

/** The id of the artboard that is being given another name */
const naming = memoryKey<string | null>(null);

/** A double-click on an artboard's name opens it; true when there is one. */
export function nameArtboardAt(board: Board, { clientX, clientY }: MouseEvent): boolean {
  // The board has taken the pointer, so the event itself doesn't tell what lies under it.
  const label = document.elementFromPoint(clientX, clientY)?.closest("[data-board-label]");
  if (!label) return false;
  board.memory(naming).set(label.getAttribute("data-board-label"));
  return true;
}

/** Screen pixels */
const size = { width: 200, height: 22 };

export function ArtboardNameField({ board }: { readonly board: Board }) {
  const id = useSlice(board.memory(naming), (state) => state);
  const givenUp = useRef(false);
  const { doc, view } = board.editor.state.get();
  const artboard = doc.artboards.find((candidate) => candidate.id === id);
  if (!artboard) return null;
  const at = worldToScreen(view, artboard);
  const finish = (typed: string) => {
    const name = typed.trim();
    board.memory(naming).set(null);
    if (givenUp.current || !name || name === artboard.name) return;
    const { editor } = board;
    editor.commit(updateArtboard(editor.history.doc, artboard.id, (now) => ({ ...now, name })));
  };
  return (
    <foreignObject x={Math.round(at.x) - 5} y={Math.round(at.y) - size.height - 2} {...size}>
      <input
        key={artboard.id}
        className="vm3-board-name vm3-canvas-ui"
        aria-label="Artboard name"
        defaultValue={artboard.name}
        autoFocus
        onFocus={(event) => {
          givenUp.current = false;
          event.currentTarget.select();
        }}
        data-editing
        onKeyDown={(event) => {
          givenUp.current = event.key === "Escape";
          if (event.key === "Enter" || event.key === "Escape") event.currentTarget.blur();
        }}
        onBlur={(event) => {
          // Another program came to the front: the name waits, half typed.
          if (document.activeElement !== event.currentTarget) finish(event.currentTarget.value);
        }}
      />
    </foreignObject>
  );
}
