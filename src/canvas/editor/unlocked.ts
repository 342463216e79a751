import { isEffectivelyLocked, layerTreeIndex } from "../../design/layer-tree.ts";
import type { Layer } from "../../design/records/index.ts";
import type { Editor } from "./editor.ts";
import { activeBoard } from "./selectors.ts";

/** Of art whose licence keeps it as it is */
export const asIsNotice = "The artist shared this to use as-is, so it can't be edited.";

/** Those that may be changed; what is locked is left alone, and said to be so. `wish`: "delete it" */
export function unlocked(editor: Editor, ids: readonly string[], wish: string): string[] {
  const { layers } = activeBoard(editor.state.get());
  const { byID } = layerTreeIndex(layers);
  const locked = ids.flatMap((id) => {
    const layer = byID.get(id);
    return layer && isEffectivelyLocked(layers, layer) ? layer : [];
  });
  if (locked.length === 1) sayLocked(editor, locked[0]!, wish);
  else if (locked.length)
    editor.notify(
      `${locked.length} layers are locked. Unlock them in Layers to ${wish.replace(/\bit\b/, "them")}.`,
    );
  return ids.filter((id) => !locked.some((layer) => layer.id === id));
}

export const positionNotice = "Position is locked for this layer — unlock it in Layers to move or resize it.";

/** Those that may be moved, sized and turned: a layer's position can be locked alone. */
export function movable(editor: Editor, ids: readonly string[], wish: string): string[] {
  const { byID } = layerTreeIndex(activeBoard(editor.state.get()).layers);
  const free = unlocked(editor, ids, wish);
  const moving = free.filter((id) => !byID.get(id)?.lockPosition);
  if (moving.length < free.length) editor.notify(positionNotice);
  return moving;
}

/** Those that can have a mask; of adjustment layers it is said that they can't. */
export function maskable(editor: Editor, ids: readonly string[]): string[] {
  const { byID } = layerTreeIndex(activeBoard(editor.state.get()).layers);
  const free = ids.filter((id) => byID.get(id)?.kind !== "adjust");
  if (free.length < ids.length)
    editor.notify("Adjustment layers have no masks. Clip one to a layer to change only that layer.");
  return free;
}

export const sayLocked = ({ notify }: Editor, layer: Layer, wish = "paint on it"): void =>
  notify(`${layer.name ? `“${layer.name}”` : "This layer"} is locked. Unlock it in Layers to ${wish}.`);
