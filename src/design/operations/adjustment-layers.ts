import { defaultAdjustments } from "../adjustments.ts";
import { createLayer } from "../layer-factory.ts";
import type { Adjustments, Design } from "../records/index.ts";
import { insertAbove, insertLayers } from "./layers.ts";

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
  const doc = neighbour
    ? insertAbove(design, boardID, [layer], neighbour)
    : insertLayers(design, boardID, [layer]);
  return { doc, id: layer.id };
}
