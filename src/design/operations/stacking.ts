import { clippingSets, withClipped } from "../clipping-sets.ts";
import { updateArtboardLayers } from "../document.ts";
import {
  ancestorGroups,
  childLayers,
  fitGroupsToChildren,
  layerTreeIndex,
  reorderChildren,
  replaceLayers,
} from "../layer-tree.ts";
import type { Design } from "../records/index.ts";
import { dropLostClips } from "./clipping.ts";
import { findArtboard, findLayers, withoutNested } from "./find.ts";
import { copyLayers, insertLayers, removeLayers } from "./layers.ts";

export type StackMove = "front" | "back" | "forward" | "backward";

/** Moves the layers among the siblings of the first; a selected block moves as a block. */
export function arrangeLayers(
  design: Design,
  boardID: string,
  ids: readonly string[],
  where: StackMove,
): Design {
  return updateArtboardLayers(design, boardID, (layers) => {
    const first = layerTreeIndex(layers).byID.get(ids[0] ?? "");
    if (!first) return layers;
    const selected = new Set(ids);
    const sets = clippingSets(childLayers(layers, first.parent)).map((set) => set.map(({ id }) => id));
    // A base moves with all that is clipped to it, and what is clipped moves within its set.
    const moved = new Map(
      sets.map(([base, ...clipped]) => [
        base!,
        [base!, ...(selected.has(base!) ? clipped : rearranged(clipped, selected, where))],
      ]),
    );
    const order = rearranged([...moved.keys()], selected, where);
    return reorderChildren(
      layers,
      first.parent,
      order.flatMap((base) => moved.get(base)!),
    );
  });
}

function rearranged(siblings: string[], selected: ReadonlySet<string>, where: StackMove): string[] {
  const order = [...siblings];
  const chosen = order.filter((id) => selected.has(id));
  const others = order.filter((id) => !selected.has(id));
  if (where === "front") return [...others, ...chosen];
  if (where === "back") return [...chosen, ...others];
  const step = where === "forward" ? 1 : -1;
  for (const id of where === "forward" ? chosen.reverse() : chosen) {
    const place = order.indexOf(id);
    const neighbour = order[place + step];
    if (neighbour === undefined || selected.has(neighbour)) continue;
    order[place] = neighbour;
    order[place + step] = id;
  }
  return order;
}

/** Gives the layers to another artboard, where they keep their place on the board and get new ids. */
export function moveLayersToArtboard(
  design: Design,
  sourceID: string,
  targetID: string,
  ids: readonly string[],
): { doc: Design; ids: string[] } {
  const { doc, newIDs } = moveAcross(design, sourceID, targetID, ids);
  if (!newIDs) return { doc, ids: [...ids] };
  const { layers } = findArtboard(design, sourceID)!;
  return { doc, ids: withoutNested(layers, ids).map((id) => newIDs.get(id)!) };
}

function moveAcross(
  design: Design,
  sourceID: string,
  targetID: string,
  ids: readonly string[],
): { doc: Design; newIDs: ReadonlyMap<string, string> | null } {
  const source = findArtboard(design, sourceID);
  const target = findArtboard(design, targetID);
  if (!source || !target || source === target) return { doc: design, newIDs: null };
  const moving = findLayers(source.layers, withClipped(source.layers, ids)).map((layer) => layer.id);
  const { copies, newIDs } = copyLayers(source.layers, moving, source, target);
  const moved = insertLayers(removeLayers(design, sourceID, moving), targetID, copies);
  const doc = updateArtboardLayers(moved, targetID, (layers) => dropLostClips(source.layers, layers, newIDs));
  return { doc, newIDs };
}

export type DropPosition = "above" | "below" | "inside";

/** Drops the layers beside or into the target, on this artboard or another; never into themselves. */
export function moveLayersInTree(
  design: Design,
  sourceID: string,
  ids: readonly string[],
  boardID: string,
  targetID: string | null | undefined,
  position: DropPosition,
): Design {
  const across = moveAcross(design, sourceID, boardID, ids);
  const artboard = findArtboard(across.doc, boardID);
  if (!artboard || (sourceID !== boardID && !across.newIDs)) return design;
  const { layers } = artboard;
  const all = withClipped(findArtboard(design, sourceID)?.layers ?? [], ids);
  const given = across.newIDs ? all.flatMap((id) => across.newIDs!.get(id) ?? []) : all;
  // On another artboard only what has no parent yet is still on its way.
  const moving = findLayers(layers, given)
    .filter((layer) => !across.newIDs || !layer.parent)
    .map((layer) => layer.id);
  const target = targetID ? layerTreeIndex(layers).byID.get(targetID) : undefined;
  const holders = target ? [target, ...ancestorGroups(layers, target)] : [];
  if (!moving.length || holders.some((layer) => moving.includes(layer.id))) return design;

  const inside = position === "inside" && target?.kind === "group";
  const parent = (inside ? target.id : target?.parent) || null;
  const leaving = findLayers(layers, moving).filter((layer) => (layer.parent || null) !== parent);
  const order = childLayers(layers, parent)
    .map((layer) => layer.id)
    .filter((id) => !moving.includes(id));
  const place = target && position !== "inside" ? order.indexOf(target.id) : -1;
  const spot = place < 0 ? order.length : place + (position === "above" ? 1 : 0);
  // Dropped between a frame and its photo, a layer is cut by that frame too.
  const joins = layerTreeIndex(layers).byID.get(order[spot] ?? "")?.clip === true;
  order.splice(spot, 0, ...moving);

  return updateArtboardLayers(across.doc, boardID, () => {
    const moved = replaceLayers(layers, new Set(leaving.map((layer) => layer.id)), (layer) => ({
      ...layer,
      parent,
    }));
    const ordered = reorderChildren(moved, parent, order);
    const kept = dropLostClips(layers, ordered, new Map(leaving.map((layer) => [layer.id, layer.id])));
    const joined = joins ? new Set(moving) : new Set<string>();
    return fitGroupsToChildren(
      replaceLayers(kept, joined, (layer) => (layer.clip ? layer : { ...layer, clip: true })),
    );
  });
}
