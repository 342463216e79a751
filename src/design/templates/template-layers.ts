import { createLayer } from "../layer-factory.ts";
import type { Layer } from "../records/index.ts";
import type { LayerSpec } from "./template-layouts.ts";

/** The first is the lowest; the steps of ten leave room between them. */
export const layersFromSpecs = (specs: readonly LayerSpec[]): Layer[] =>
  specs.map((spec, place) => createLayer(spec.kind, { z: 10 * (place + 1), ...spec }));
