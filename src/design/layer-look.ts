import { refitToBox } from "./box-refit.ts";
import { withSteadyGradients } from "./fill-gradient.ts";
import type { BlendMode, Layer, LayerPatch, LayerRect } from "./records/index.ts";

/** How a layer is laid on what lies below: its own blend mode, or for a stroke that has none its brush's. */
export const layerBlend = ({ blendMode, brush }: Layer): BlendMode =>
  (blendMode && blendMode !== "normal" ? blendMode : brush?.blend) ?? "normal";

/** What holds for a layer as one, whatever it consists of: layers that take its place together get it as a group. */
export function lookAsWhole(layer: Layer): LayerPatch {
  const { opacity, effects, fillOpacity, blendIf, clip, maskOnly } = layer;
  const { z, parent, locked, hidden, label } = layer;
  return {
    ...{ opacity, blendMode: layerBlend(layer), effects, fillOpacity, blendIf, clip, maskOnly },
    ...{ z, parent, locked, hidden, label },
  };
}

/** The same for what takes the layer's place in another box (board pixels) */
export function lookOnBox(layer: Layer, before: LayerRect, after: LayerRect): LayerPatch {
  // Effects are not mirrored with their layer.
  const effects = { effects: layer.effects } as Layer;
  return { ...lookAsWhole(layer), ...refitToBox(withSteadyGradients(effects, before), before, after) };
}

/** The layer's own paint alone */
export const withoutLook = (layer: Layer): Layer => {
  const { blendMode, effects, fillOpacity, blendIf, clip, maskOnly, mask, hidden, locked, ...paint } = layer;
  return { ...paint, opacity: 1, locked: false };
};

/** Whether parts that overlap look otherwise when each of them has the layer's look */
export const needsGroup = ({ opacity, blendMode, effects, fillOpacity, blendIf, mask }: Layer): boolean =>
  opacity < 1 ||
  (blendMode ?? "normal") !== "normal" ||
  (fillOpacity ?? 1) < 1 ||
  Boolean(blendIf || mask || Object.values(effects ?? {}).some((effect) => effect?.enabled));
