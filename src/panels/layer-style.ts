import type { Editor } from "../canvas/editor/editor.ts";
import { activeBoard } from "../canvas/editor/selectors.ts";
import { layerTreeIndex } from "../design/layer-tree.ts";
import type { LayerEffects } from "../design/records/index.ts";

/** What the dialog "layer-style" is opened with */
export interface LayerStyleDetail {
  readonly layerID: string;
  /** The effect to show; else the blending options */
  readonly page?: keyof LayerEffects | undefined;
}

/** Opens the dialog on an effect, or on the first that is on. */
export function openLayerStyle(editor: Editor, layerID: string, page?: keyof LayerEffects | "first"): void {
  const board = activeBoard(editor.state.get());
  const layer = layerTreeIndex(board.layers).byID.get(layerID);
  if (layer?.kind === "adjust") {
    editor.notify("Adjustment layers have no style. How strong they are is set by Opacity in Layers.");
    return;
  }
  const effects = Object.entries(layer?.effects ?? {});
  const first = effects.find(([, effect]) => effect?.enabled)?.[0] as keyof LayerEffects | undefined;
  editor.setSel({ boardID: board.id, ids: [layerID], board: false });
  const detail: LayerStyleDetail = { layerID, page: page === "first" ? first : page };
  editor.openDialog("layer-style", detail);
}
