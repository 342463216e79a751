import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import type { Layer } from "../../../design/records/index.ts";
import { isClosedShape } from "../../../design/vector-tools/pieces.ts";
import type { EditorState } from "../../editor/editor.ts";
import { activeBoard, selectedLayers } from "../../editor/selectors.ts";

/** The selected layers that have an area of their own and may change. */
export function combinableLayers(state: Pick<EditorState, "doc" | "sel">): readonly Layer[] {
  const { layers } = activeBoard(state);
  return selectedLayers(state).filter((layer) => isClosedShape(layer) && !isEffectivelyLocked(layers, layer));
}
