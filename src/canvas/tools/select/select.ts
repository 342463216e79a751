import { artboardAt } from "../../../design/geometry.ts";
import { isEffectivelyLocked, selectableAncestor } from "../../../design/layer-tree.ts";
import { movesInFrame } from "../../board/drawn-picture.ts";
import { hitContext } from "../../board/hit-context.ts";
import { deepScope, heldLayer, hitTestArtboards } from "../../board/hit-tests.ts";
import type { Board, CanvasTool, Pointing } from "../../board/types.ts";
import { expectLift } from "./lift-pixels.ts";
import { hitRulerGuide } from "./ruler-guide.ts";

/** Selecting itself is the last step of every press; here is what else the tool does. */
export const selectTool: CanvasTool = {
  id: "select",
  hint: "Click to select · Shift adds · Alt-drag duplicates · double-click to edit inside",
  hover: (board, at) => {
    hoverLayer(board, at);
    expectLift(board, at.point);
  },
  doubleClick: openUnderPointer,
};

export function hoverLayer(board: Board, at: Pointing): void {
  const guide = hitRulerGuide(board, at.viewport);
  if (guide) {
    board.state.patch({ guideHover: guide.axis, hover: null });
    return;
  }
  const { doc, tool, scope, sel } = board.editor.state.get();
  const hit = hitTestArtboards(
    doc.artboards,
    at.point,
    hitContext(board),
    tool === "direct" ? deepScope : scope,
    artboardAt(doc.artboards, at.point),
  );
  const shown = hit && (tool === "direct" ? hit.leaf : heldLayer(hit.board.layers, hit.target, sel.ids));
  board.state.patch({ guideHover: null, hover: shown?.id ?? null });
}

/** Enters a group or a frame, edits a text, moves a picture in its own box, edits the points of a path. */
export function openUnderPointer(board: Board, at: Pointing): boolean {
  const { editor } = board;
  const { doc, scope, tool, sel } = editor.state.get();
  if (tool !== "select" && tool !== "direct") return false;
  const hit = hitTestArtboards(
    doc.artboards,
    at.point,
    hitContext(board),
    scope,
    artboardAt(doc.artboards, at.point),
  );
  if (!hit) return false;
  const { layers, id: boardID } = hit.board;
  const held = tool === "direct" ? hit.target : heldLayer(layers, hit.target, sel.ids);
  const isFramed = held !== hit.target;
  // A text that a photo fills is edited like any other.
  const { leaf, target } = isFramed && held.kind === "text" ? { leaf: held, target: held } : hit;
  const select = (id: string) => editor.setSel({ boardID, ids: [id], board: false });
  if (isFramed && target !== held) {
    select(target.id);
    board.state.patch({ hover: null });
  } else if (target.kind === "group" && target.id !== leaf.id) {
    editor.setScope(target.id);
    select(selectableAncestor(layers, leaf, target.id).id);
  } else if (leaf.kind === "text" && !isEffectivelyLocked(layers, leaf)) {
    select(leaf.id);
    board.state.patch({ hover: null });
    editor.setEditing(leaf.id);
  } else if (movesInFrame(leaf)) {
    select(leaf.id);
    editor.setCropID(leaf.id);
  } else if (leaf.kind === "vector") {
    select(leaf.id);
    editor.setTool("direct");
  } else return false;
  return true;
}
