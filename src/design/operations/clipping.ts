import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboardLayers } from "../document.ts";
import { childLayers, layerTreeIndex, replaceLayers } from "../layer-tree.ts";
import type { Design, Layer } from "../records/index.ts";
import { findArtboard, findLayers } from "./find.ts";

type Layers = readonly Layer[];

/** Clips the layers to what lies below them, or frees them when all are clipped. */
export function toggleClipping(design: Design, boardID: string, ids: readonly string[]): Design {
  const before = findArtboard(design, boardID)?.layers ?? [];
  const { byID } = layerTreeIndex(before);
  const release = ids.every((id) => byID.get(id)?.clip);
  return updateArtboardLayers(design, boardID, (layers) =>
    replaceLayers(layers, new Set(ids), (layer) => {
      const hasBelow = () => childLayers(before, layer.parent).some((sibling) => sibling.z < layer.z);
      return patchRecord(layer, { clip: !release && hasBelow() });
    }),
  );
}

/** Ends all clipping inside the given groups, and inside the groups around the other given layers. */
export function releaseClipping(design: Design, boardID: string, ids: readonly string[]): Design {
  return updateArtboardLayers(design, boardID, (layers) => {
    const groups = new Set(
      findLayers(layers, ids).map((layer) => (layer.kind === "group" ? layer.id : layer.parent)),
    );
    const children = layers.filter((layer) => layer.parent && groups.has(layer.parent));
    return replaceLayers(layers, new Set(children.map((layer) => layer.id)), (layer) =>
      patchRecord(layer, { clip: false, maskOnly: false }),
    );
  });
}

/**
 * Ends the clipping of moved layers whose base stayed behind. `moved` maps their ids before the move to those after it;
 * a layer that still lies above its own base goes on showing only what it showed before.
 */
export function dropLostClips(before: Layers, after: Layers, moved: ReadonlyMap<string, string>): Layers {
  const bases = new Map<string, string | undefined>();
  for (const layer of findLayers(before, moved.keys())) {
    if (!layer.clip) continue;
    const siblings = childLayers(before, layer.parent);
    const base = siblings.slice(0, siblings.indexOf(layer)).findLast((sibling) => !sibling.clip);
    bases.set(moved.get(layer.id)!, base && moved.get(base.id));
  }
  if (!bases.size) return after;
  const lost = new Set<string>();
  for (const parent of new Set(findLayers(after, bases.keys()).map((layer) => layer.parent || null))) {
    let base: string | undefined;
    for (const sibling of childLayers(after, parent)) {
      const keeps = sibling.clip && (!bases.has(sibling.id) || (base && bases.get(sibling.id) === base));
      if (keeps) continue;
      if (sibling.clip) lost.add(sibling.id);
      base = sibling.id;
    }
  }
  return replaceLayers(after, lost, (layer) => ({ ...layer, clip: false }));
}
