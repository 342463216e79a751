import type { Layer, LayerMask, LayerPatch, PictureRef } from "../../design/records/index.ts";

/** The mask operation that the cut-out is; brush strokes after it paint parts back or away. */
const id = "bg-remove";

const without = (mask: LayerMask): LayerMask["ops"] => (mask.ops ?? []).filter((op) => op.id !== id);

export function withBackgroundRemovalMask(layer: Layer, src: PictureRef): LayerPatch {
  const mask = layer.mask ?? { strokes: [], ops: [] };
  const ops = [{ type: "bitmap", id, mode: "erase", src } as const, ...without(mask)];
  return { mask: { ...mask, enabled: true, ops } };
}

export function withoutBackgroundRemovalMask({ mask }: Layer): LayerPatch {
  return mask ? { mask: { ...mask, ops: without(mask) } } : {};
}

export const hasBackgroundRemoval = ({ mask }: Layer): boolean =>
  (mask?.ops ?? []).some((op) => op.id === id);
