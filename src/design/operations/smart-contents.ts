import { newID } from "../../base/id.ts";
import { placeArtboardBeside } from "../artboard-layout.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";
import { cloneLayers } from "./layers.ts";

/** The artboards that smart objects among the layers show, at any depth */
export function artboardsShownBy(layers: readonly Layer[], artboards: readonly Artboard[]): Artboard[] {
  const found = new Set<Artboard>();
  const visit = (members: readonly Layer[]) => {
    for (const { smart } of members) {
      const shown = smart && artboards.find(({ id }) => id === smart.boardID);
      if (!shown || found.has(shown)) continue;
      found.add(shown);
      visit(shown.layers);
    }
  };
  visit(layers);
  return [...found];
}

/** Copies of these artboards beside the design's own, and the layers from elsewhere that now show the copies. */
export function bringContents(
  design: Design,
  layers: readonly Layer[],
  contents: readonly Artboard[],
): { doc: Design; layers: readonly Layer[] } {
  if (!contents.length) return { doc: design, layers };
  const newIDs = new Map(contents.map(({ id }) => [id, newID()]));
  const linked = (layer: Layer): Layer => {
    const boardID = newIDs.get(layer.smart?.boardID ?? "");
    return boardID ? { ...layer, smart: { ...layer.smart, boardID } } : layer;
  };
  let { artboards } = design;
  for (const board of contents) {
    const { x, y } = placeArtboardBeside({ artboards }, artboards.at(-1)!, board.width, board.height);
    const everything = board.layers.map(({ id }) => id);
    const copy: Artboard = {
      ...board,
      id: newIDs.get(board.id)!,
      x: Math.round(x),
      y: Math.round(y),
      layers: cloneLayers(board.layers, everything, board, board).map(linked),
    };
    artboards = [...artboards, copy];
  }
  return { doc: { ...design, artboards }, layers: layers.map(linked) };
}
