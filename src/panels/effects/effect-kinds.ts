import {
  defaultColorOverlay,
  defaultDropShadow,
  defaultGradientOverlay,
  defaultInnerGlow,
  defaultInnerShadow,
  defaultOuterGlow,
  defaultStroke,
} from "../../design/layer-effects.ts";
import type { LayerEffects } from "../../design/records/index.ts";
import { defaultBevel } from "../../render/effects/bevel-options.ts";
import { defaultHalftoneShading } from "../../render/effects/halftone-options.ts";

interface EffectKind<Key extends keyof LayerEffects = keyof LayerEffects> {
  readonly key: Key;
  readonly label: string;
  /** What it is when it is switched on for the first time */
  readonly usual: NonNullable<LayerEffects[Key]>;
}

/** In the order in which lists and menus show them. */
export const layerEffectKinds: readonly EffectKind[] = [
  { key: "bevel", label: "Bevel & emboss", usual: defaultBevel },
  { key: "stroke", label: "Stroke", usual: defaultStroke },
  { key: "innerShadow", label: "Inner shadow", usual: defaultInnerShadow },
  { key: "innerGlow", label: "Inner glow", usual: defaultInnerGlow },
  { key: "colorOverlay", label: "Colour overlay", usual: defaultColorOverlay },
  { key: "gradientOverlay", label: "Gradient overlay", usual: defaultGradientOverlay },
  { key: "outerGlow", label: "Outer glow", usual: defaultOuterGlow },
  { key: "dropShadow", label: "Drop shadow", usual: defaultDropShadow },
  { key: "halftone", label: "Halftone shading", usual: defaultHalftoneShading },
];
