import { childLayers, layerTreeIndex } from "../layer-tree.ts";
import { findArtboard } from "../operations/find.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Artboard, Design } from "../records/index.ts";
import { expandBlend } from "./blends.ts";
import { expandRepeat } from "./repeats.ts";

/**
 * What a repeat or blend is made of may have made way for another layer, as when it was grouped, united or became
 * pixels: that one takes its part. Where it can't, all that was made stays, as ordinary layers.
 */
export function withReplacedParts(
  before: Artboard | undefined,
  design: Design,
  boardID: string,
  groupID: string,
): Design {
  const { layers } = findArtboard(design, boardID)!;
  const { byID } = layerTreeIndex(layers);
  const { repeat, blendSpec } = byID.get(groupID) ?? {};
  const parts = repeat ? [repeat.source] : blendSpec ? [blendSpec.a, blendSpec.b] : [];
  const isGone = (id: string) => (repeat ? byID.get(id)?.parent !== groupID : !byID.get(id));
  const gone = parts.filter(isGone);
  if (!before || !gone.length) return design;
  const old = layerTreeIndex(before.layers).byID;
  const [added, ...others] = childLayers(layers, groupID).filter(
    ({ id, repeatCopy, blendStep }) => !repeatCopy && !blendStep && old.get(id)?.parent !== groupID,
  );
  // It was deleted.
  if (!added) return design;
  const isOne = gone.length === 1 && !others.length;
  // Pixels take the whole page: so far apart their copies would lie.
  if (repeat)
    return isOne && !added.paint
      ? updateLayers(design, boardID, [groupID], { repeat: { ...repeat, source: added.id } })
      : expandRepeat(design, boardID, groupID);
  if (!isOne || !/^(vector|shape)$/.test(added.kind)) return expandBlend(design, boardID, groupID, true);
  const [a, b] = parts.map((id) => (isGone(id) ? added.id : id)) as [string, string];
  return updateLayers(design, boardID, [groupID], { blendSpec: { ...blendSpec!, a, b } });
}
