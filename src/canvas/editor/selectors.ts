import { artboardOrFirst } from "../../design/document.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import type { Artboard, Layer } from "../../design/records/index.ts";
import type { EditorState } from "./editor.ts";
import { hasTrait } from "./tool-list.ts";

/** The artboard of the selection, else the design's active one. */
export function activeBoard({ doc, sel }: Pick<EditorState, "doc" | "sel">): Artboard {
  return (
    doc.artboards.find((board) => board.id === sel.boardID) ?? artboardOrFirst(doc, doc.activeArtboardID)
  );
}

/** In the order of selection; ids that name no layer are left out. */
export function selectedLayers(state: Pick<EditorState, "doc" | "sel">): readonly Layer[] {
  const { layers } = activeBoard(state);
  if (last && last.layers === layers && last.ids === state.sel.ids) return last.result;
  const { byID } = layerTreeIndex(layers);
  const result = state.sel.ids.flatMap((id) => byID.get(id) ?? []);
  last = { layers, ids: state.sel.ids, result };
  return result;
}

let last: { layers: readonly Layer[]; ids: readonly string[]; result: readonly Layer[] } | null = null;

/** The selected layer when there is exactly one. */
export function singleLayer(state: Pick<EditorState, "doc" | "sel">): Layer | null {
  const layers = selectedLayers(state);
  return layers.length === 1 ? layers[0] : null;
}

/** Can the selected layers be sized and turned with the tool in hand? */
export const givesHandles = ({ tool, drawn, sel }: Pick<EditorState, "tool" | "drawn" | "sel">): boolean =>
  hasTrait(tool, "handles") || (hasTrait(tool, "own-handles") && drawn === sel);

/** Painting the mask of a photo's adjustment is done with a brush too. */
export const paintsAs = (
  { tool, localKind }: Pick<EditorState, "tool" | "localKind">,
  trait: "sized" | "circle",
): boolean => hasTrait(tool, trait) || (tool === "local" && localKind === "brush");
