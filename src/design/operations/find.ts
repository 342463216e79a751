import { ancestorGroups, layersInPaintOrder, layerTreeIndex } from "../layer-tree.ts";
import type { Artboard, Design, Layer } from "../records/index.ts";

type Layers = readonly Layer[];

export function findArtboard(design: Pick<Design, "artboards">, boardID: string): Artboard | undefined {
  return design.artboards.find((artboard) => artboard.id === boardID);
}

/** The layers that the ids name, in the order of the ids. */
export function findLayers(layers: Layers, ids: Iterable<string>): Layer[] {
  const { byID } = layerTreeIndex(layers);
  return [...new Set(ids)].flatMap((id) => byID.get(id) ?? []);
}

/** The ids and those of everything below them. */
export function withDescendants(layers: Layers, ids: Iterable<string>): Set<string> {
  const { raw } = layerTreeIndex(layers);
  const found = new Set(ids);
  const open = [...found];
  for (const id of open) {
    for (const child of raw.get(id) ?? []) {
      if (found.has(child.id)) continue;
      found.add(child.id);
      if (child.kind === "group") open.push(child.id);
    }
  }
  return found;
}

/** Without those that lie inside another of them, so that nothing is taken twice. */
export function withoutNested(layers: Layers, ids: readonly string[]): string[] {
  const given = new Set(ids);
  return findLayers(layers, ids)
    .filter((layer) => !ancestorGroups(layers, layer).some((group) => given.has(group.id)))
    .map((layer) => layer.id);
}

/** The same, lowest first, whatever the order in which they were selected. */
export function wholesInPaintOrder(layers: Layers, ids: readonly string[]): string[] {
  const wholes = new Set(withoutNested(layers, ids));
  return layersInPaintOrder(layers).flatMap(({ id }) => (wholes.has(id) ? id : []));
}
