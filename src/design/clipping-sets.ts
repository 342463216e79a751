import { childLayers, layerTreeIndex } from "./layer-tree.ts";
import type { Layer } from "./records/index.ts";

/** A base with what is clipped to it, lowest first. What lies clipped on nothing is a base of its own. */
export type ClippingSet = readonly [Layer, ...Layer[]];

export function clippingSets(siblings: readonly Layer[]): ClippingSet[] {
  const sets: [Layer, ...Layer[]][] = [];
  for (const layer of siblings) {
    const set = sets.at(-1);
    // Nothing can be clipped to an adjustment, which has no shape.
    if (layer.clip && set && set[0].kind !== "adjust") set.push(layer);
    else sets.push([layer]);
  }
  return sets;
}

export const clippingSetOf = (layers: readonly Layer[], layer: Layer): ClippingSet =>
  clippingSets(childLayers(layers, layer.parent)).find((set) => set.includes(layer)) ?? [layer];

/** The same layers and, for each base among them, what is clipped to it: a photo goes where its frame goes. */
export function withClipped(layers: readonly Layer[], ids: readonly string[]): string[] {
  const { byID, kids } = layerTreeIndex(layers);
  const all = new Set(ids);
  const given = ids.flatMap((id) => byID.get(id) ?? []);
  const bases = new Set(given);
  for (const parent of new Set(given.map((layer) => layer.parent || null))) {
    let goesAlong = false;
    let base: Layer | undefined;
    for (const layer of kids.get(parent) ?? []) {
      if (!layer.clip || !base || base.kind === "adjust") {
        base = layer;
        goesAlong = bases.has(layer);
      } else if (goesAlong) all.add(layer.id);
    }
  }
  return [...all];
}

/** Without those that are clipped to another one of them: they go where that goes. */
export function withoutLed(layers: readonly Layer[], ids: readonly string[]): string[] {
  const { byID, kids } = layerTreeIndex(layers);
  const given = new Set(ids);
  const led = new Set<string>();
  for (const parent of new Set(ids.map((id) => byID.get(id)?.parent || null)))
    for (const [base, ...clipped] of clippingSets(kids.get(parent) ?? []))
      if (given.has(base.id)) for (const { id } of clipped) led.add(id);
  return ids.filter((id) => !led.has(id));
}
