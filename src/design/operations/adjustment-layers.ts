import { defaultAdjustments } from "../adjustments.ts";
import { updateArtboardLayers } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import { childLayers, reorderChildren } from "../layer-tree.ts";
import type { Adjustments, Design } from "../records/index.ts";
import { insertLayers } from "./layers.ts";

/** Lays an adjustment layer right above the given layer, or above everything. */
export function addAdjustmentLayer(
  design: Design,
  boardID: string,
  above: string | undefined,
  name = "Adjustments",
  values: Partial<Adjustments> = { contrast: 112, saturation: 110 },
): { doc: Design; id: string } {
  const artboard = design.artboards.find((board) => board.id === boardID);
  const neighbour = above ? artboard?.layers.find((layer) => layer.id === above) : undefined;
  const layer = createLayer("adjust", {
    name,
    x: 0,
    y: 0,
    w: 100,
    h: 100,
    parent: neighbour?.parent,
    adjustments: { ...defaultAdjustments(), ...values },
  });
  const inserted = insertLayers(design, boardID, [layer], neighbour?.parent);
  if (!neighbour) return { doc: inserted, id: layer.id };
  const doc = updateArtboardLayers(inserted, boardID, (layers) => {
    const siblings = childLayers(layers, neighbour.parent).flatMap(({ id }) => (id === layer.id ? [] : id));
    return reorderChildren(
      layers,
      neighbour.parent,
      siblings.toSpliced(siblings.indexOf(neighbour.id) + 1, 0, layer.id),
    );
  });
  return { doc, id: layer.id };
}
