import { childLayers, layerTreeIndex } from "../../design/layer-tree.ts";
import type { DropPosition } from "../../design/operations/stacking.ts";
import type { Layer } from "../../design/records/index.ts";

/** Where the layers go when a key moves them one place up or down the list: past a neighbour, or into or out of a group. */
export function nextPlace(
  layers: readonly Layer[],
  ids: readonly string[],
  way: "up" | "down",
): { readonly target: string; readonly position: DropPosition } | null {
  const { byID } = layerTreeIndex(layers);
  const parent = byID.get(ids[0] ?? "")?.parent || null;
  // Topmost first, as in the list
  const siblings = childLayers(layers, parent).reverse();
  const moving = siblings.flatMap(({ id }, place) => (ids.includes(id) ? place : []));
  const past = way === "up" ? siblings[moving[0] - 1] : siblings[moving.at(-1)! + 1];
  const side = way === "up" ? "above" : "below";
  if (!past) return parent ? { target: parent, position: side } : null;
  if (past.kind !== "group" || past.collapsed) return { target: past.id, position: side };
  const contents = childLayers(layers, past.id);
  const nearest = way === "up" ? contents[0] : contents.at(-1);
  if (!nearest) return { target: past.id, position: "inside" };
  return { target: nearest.id, position: way === "up" ? "below" : "above" };
}
