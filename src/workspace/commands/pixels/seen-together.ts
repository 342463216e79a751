import { clippingSetOf } from "../../../design/clipping-sets.ts";
import { ancestorGroups } from "../../../design/layer-tree.ts";
import { findLayers, wholesInPaintOrder, withDescendants } from "../../../design/operations/find.ts";
import type { Layer } from "../../../design/records/index.ts";

interface SeenTogether {
  /** Lowest first: the layers themselves, or the groups through whose opacity, mask and effects they are seen */
  readonly wholes: readonly Layer[];
  /** The page without what else those groups hold */
  readonly layers: readonly Layer[];
}

/** Layers of several groups, as they look from the innermost group around all of them. */
export function seenTogether(layers: readonly Layer[], ids: readonly string[]): SeenTogether {
  const merged = findLayers(layers, wholesInPaintOrder(layers, ids));
  const chains = merged.map((layer) => [layer, ...ancestorGroups(layers, layer)]);
  const around = chains[0]?.slice(1).find((group) => chains.every((chain) => chain.includes(group, 1)));
  const ways = chains.map((chain) => (around ? chain.slice(0, chain.indexOf(around)) : chain));
  const wholes = [...new Set(ways.map((way) => way.at(-1)!))];
  if (wholes.every((whole) => merged.includes(whole))) return { wholes, layers };

  const below = (some: Iterable<Layer>) => withDescendants(layers, new Set([...some].map(({ id }) => id)));
  const inside = below(wholes);
  const kept = new Set([...below(merged), ...ways.flat().map(({ id }) => id)]);
  // A frame that isn't merged still cuts what is.
  const frames = new Set(ways.flat().map((layer) => clippingSetOf(layers, layer)[0]));
  const shapes = below([...frames].filter(({ id }) => inside.has(id) && !kept.has(id)));
  return {
    wholes,
    layers: layers.flatMap((layer) => {
      if (!inside.has(layer.id) || kept.has(layer.id)) return layer;
      if (!shapes.has(layer.id)) return [];
      return frames.has(layer) ? { ...layer, maskOnly: true } : layer;
    }),
  };
}
