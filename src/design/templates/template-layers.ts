/*
 * Turns specs into layers in the same order and gathers parts of one thing under a collapsed
 * group, which is then fitted to its children.
 */
import { createLayer } from "../layer-factory.ts";
import { fitGroupsToChildren } from "../layer-tree.ts";
import type { Layer } from "../records/index.ts";
import type { LayerSpec } from "./template-layouts.ts";

/** The first is the lowest; the steps of ten leave room between them. */
export function layersFromSpecs(specs: readonly LayerSpec[]): readonly Layer[] {
  // Keyed by the partOf object itself, so two things with the same name stay two groups.
  const groups = new Map<LayerSpec["partOf"], Layer>();
  const layers = specs.map(({ partOf, ...spec }, place) => {
    const z = spec.z ?? 10 * (place + 1);
    // The group has to exist before its first part asks for its id; it takes that part's z.
    if (partOf && !groups.has(partOf))
      groups.set(partOf, createLayer("group", { ...partOf, z, collapsed: true }));
    return createLayer(spec.kind, { ...spec, z, parent: groups.get(partOf)?.id });
  });
  return groups.size ? fitGroupsToChildren([...layers, ...groups.values()]) : layers;
}
