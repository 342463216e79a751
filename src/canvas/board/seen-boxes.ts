import { clippingSets } from "../../design/clipping-sets.ts";
import { commonBounds, layerRectPx, rotatedBounds } from "../../design/geometry.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import { layersBounds } from "../../design/operations/transform.ts";
import type { Artboard, Layer, Rect } from "../../design/records/index.ts";

export interface SeenBox {
  readonly layer: Layer;
  /** Board pixels */
  readonly box: Rect;
}

/** Where the other layers are seen while some move: hidden ones nowhere, and those clipped to a frame only within it. */
export function seenBoxes(artboard: Artboard, movingIDs: ReadonlySet<string>): SeenBox[] {
  const { kids } = layerTreeIndex(artboard.layers);
  const seen: SeenBox[] = [];
  const look = (layer: Layer, frame: Rect | null) => {
    if (layer.hidden || movingIDs.has(layer.id)) return;
    if (layer.kind === "group") return lookInto(layer.id, frame);
    const whole = rotatedBounds(layerRectPx(artboard, layer));
    const box = frame ? commonBounds(whole, frame) : whole;
    if (box) seen.push({ layer, box });
  };
  const lookInto = (parent: string | null, frame: Rect | null) => {
    for (const [base, ...clipped] of clippingSets(kids.get(parent) ?? [])) {
      look(base, frame);
      const own = clipped.length ? layersBounds(artboard, [base.id]) : null;
      const inner = own && frame ? commonBounds(own, frame) : own;
      if (inner) for (const layer of clipped) look(layer, inner);
    }
  };
  lookInto(null, null);
  return seen;
}
