/*
 * Carries the look of the first selected layer over to other layers by way of one module variable.
 * Pasting does nothing until something was copied, and then lays the same patch over the whole
 * selection in one commit.
 */
import { counted } from "../../base/counted.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import type { LayerPatch } from "../../design/records/index.ts";
import { patchSelected } from "./layer-operations.ts";
import { selectionOf } from "./selection.ts";

const layerStyleKeys = ["effects", "blendMode", "opacity", "fillOpacity", "appearance"] as const;

/** Lives as long as the page, for all designs. Only what the layer had is in it. */
let copied: LayerPatch | null = null;

export const hasLayerStyleCopy = (): boolean => copied !== null;

export function copyLayerStyle(editor: Editor): void {
  const [layer] = selectionOf(editor).layers;
  if (!layer) return;
  // Keys that the layer lacks stay out of the patch: copied from a layer without blendMode, it
  // leaves the target's blendMode alone.
  copied = Object.fromEntries(layerStyleKeys.flatMap((key) => (key in layer ? [[key, layer[key]]] : [])));
  // Counts only enabled effects for the message; disabled ones are copied too.
  const count = Object.values(layer.effects ?? {}).filter((effect) => effect?.enabled).length;
  const effects = count ? ` — ${counted(count, "effect")}` : "";
  editor.notify(`Layer style copied${effects}. Select layers, then Layer › Layer style › Paste layer style.`);
}

export function pasteLayerStyle(editor: Editor): void {
  const { length } = selectionOf(editor).layers;
  if (!copied || !length) return;
  patchSelected(editor, copied);
  editor.notify(`Layer style pasted onto ${counted(length, "layer")}.`);
}

export const clearLayerStyle = (editor: Editor): void =>
  patchSelected(editor, {
    effects: undefined,
    blendMode: undefined,
    fillOpacity: undefined,
    appearance: undefined,
    opacity: 1,
  });
