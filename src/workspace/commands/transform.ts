import { movable } from "../../canvas/editor/unlocked.ts";
import { duplicateLayers, moveLayersBy } from "../../design/operations/layers.ts";
import { layersBounds, rotateLayers, scaleLayers } from "../../design/operations/transform.ts";
import { transformEach } from "../../design/operations/transform-each.ts";
import type { Design } from "../../design/records/index.ts";
import type { Workspace } from "../workspace.ts";
import type { CommandMemory } from "./memory.ts";
import { selectionOf, selectLayers } from "./selection.ts";

/** Does to the selection what was last done to anything. */
export function transformAgain({ editor, memory }: Workspace): void {
  const { lastTransform } = memory.get();
  const { doc, boardID, ids: selected } = selectionOf(editor);
  if (!lastTransform) {
    editor.notify("Move, rotate or scale something first — then Transform again repeats it.");
    return;
  }
  const ids = movable(editor, selected, "change it");
  if (!ids.length) return;
  const start = lastTransform.copy ? duplicateLayers(doc, boardID, ids, 0) : { doc, ids };
  editor.commit(repeated(start.doc, boardID, start.ids, lastTransform));
  selectLayers(editor, boardID, start.ids);
}

function repeated(
  doc: Design,
  boardID: string,
  ids: readonly string[],
  last: NonNullable<CommandMemory["lastTransform"]>,
): Design {
  const board = doc.artboards.find(({ id }) => id === boardID)!;
  const bounds = layersBounds(board, ids);
  if (!bounds) return doc;
  const { x, y, w, h } = bounds;
  const centre = { x: x + w / 2, y: y + h / 2 };
  switch (last.kind) {
    case "move":
      return moveLayersBy(doc, boardID, ids, last.dx, last.dy);
    case "rotate":
      return rotateLayers(doc, boardID, ids, centre, last.angle, board.layers);
    case "scale": {
      const size = { w: w * last.sx, h: h * last.sy };
      const to = { x: centre.x - size.w / 2, y: centre.y - size.h / 2, ...size };
      return scaleLayers(doc, boardID, ids, bounds, to, board.layers);
    }
    case "each":
      return transformEach(doc, boardID, ids, last.spec);
  }
}
