import { updateArtboardLayers } from "../../design/document.ts";
import { fitGroupsToChildren } from "../../design/layer-tree.ts";
import { reflowUnderMask } from "../../design/operations/text-reflow.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { familiesOf } from "./fonts/css-font.ts";

/** Milliseconds of measuring between two breaths of the page */
const slice = 12;

/**
 * After fonts have arrived: measures the texts set in them again, without a long task, and gives the change to lay
 * over whatever the design has become meanwhile. Layers whose size stayed are the same records as before.
 */
export async function refitTexts(
  design: Design,
  families: ReadonlySet<string>,
): Promise<(newest: Design) => Design> {
  const refitted = new Map<Layer, Layer>();
  let started = performance.now();
  for (const artboard of design.artboards) {
    for (const layer of artboard.layers) {
      if (layer.kind !== "text" || !familiesOf(layer).some((family) => families.has(family))) continue;
      const fitting = reflowUnderMask(layer, artboard, design);
      if (!sameBox(fitting, layer)) refitted.set(layer, fitting);
      if (performance.now() - started < slice) continue;
      await new Promise((resolve) => setTimeout(resolve));
      started = performance.now();
    }
  }
  return (newest) => replaceTexts(newest, refitted);
}

/** Measures of the same letters differ in the last digits. */
const sameBox = (a: Layer, b: Layer): boolean => Math.abs(a.w - b.w) < 1e-6 && Math.abs(a.h - b.h) < 1e-6;

function replaceTexts(design: Design, refitted: ReadonlyMap<Layer, Layer>): Design {
  if (!refitted.size) return design;
  return design.artboards.reduce(
    (changed, { id }) =>
      updateArtboardLayers(changed, id, (layers) =>
        layers.some((layer) => refitted.has(layer))
          ? fitGroupsToChildren(layers.map((layer) => refitted.get(layer) ?? layer))
          : layers,
      ),
    design,
  );
}
