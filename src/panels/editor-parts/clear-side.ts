import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { worldToScreen } from "../../design/geometry.ts";
import { layersBounds } from "../../design/operations/transform.ts";

/** Where a dialog beside the board leaves the layers in sight */
export function clearSide(editor: Editor, ids: readonly string[]): "left" | "right" {
  const state = editor.state.get();
  const bounds = layersBounds(activeBoard(state), ids);
  if (!bounds) return "right";
  const middle = worldToScreen(state.view, { x: bounds.x + bounds.w / 2, y: bounds.y }).x;
  return middle > state.stage.x + 0.6 * state.stage.w ? "left" : "right";
}
