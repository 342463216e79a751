import type { Layer, LayerMask, LayerPatch, PictureRef } from "../../design/records/index.ts";

/** The mask operation that the cut-out is; brush strokes after it paint parts back or away. */
const id = "bg-remove";

const without = (mask: LayerMask): LayerMask["ops"] => (mask.ops ?? []).filter((op) => op.id !== id);

export function withBackgroundRemovalMask(layer: Layer, src: PictureRef): LayerPatch {
  const mask = withoutRefinedEdge(layer.mask ?? { strokes: [], ops: [] });
  // An inverted mask hides the subject, also by its next outline.
  const { mode = "erase" } = mask.ops?.find((op) => op.id === id) ?? {};
  const ops = [{ type: "bitmap", id, mode, src } as const, ...without(mask)];
  return { mask: { ...mask, enabled: true, ops } };
}

export function withoutBackgroundRemovalMask({ mask }: Layer): LayerPatch {
  if (!mask) return {};
  const ops = without(mask);
  // Inverted, a mask with nothing on it would hide the whole picture.
  const isBare = mask.invert && !ops?.length && !mask.strokes?.length;
  return { mask: { ...mask, ops, ...(isBare && { invert: false }) } };
}

export const hasBackgroundRemoval = ({ mask }: Layer): boolean =>
  (mask?.ops ?? []).some((op) => op.id === id);

const refined = "refined";

/** Whether the mask was made of what the picture shows, so that no other picture fits it */
export const hasCutOut = ({ mask }: Layer): boolean =>
  (mask?.ops ?? []).some((op) => op.id === id || op.id === refined);

/** It starts with everything hidden and shows what the picture says; brushes go on painting on it. */
export const refinedMask = (src: PictureRef): LayerMask => ({
  enabled: true,
  strokes: [],
  ops: [{ type: "bitmap", id: refined, mode: "restore", src }],
  invert: true,
});

/** The mask without such an edge, which would lie over whatever is cut out anew */
function withoutRefinedEdge(mask: LayerMask): LayerMask {
  if (!mask.ops?.some(({ id }) => id === refined)) return mask;
  return { ...mask, ops: mask.ops.filter(({ id }) => id !== refined), invert: false };
}
