/*
 * Holds the starting settings of layer effects and tells whether a layer's effects or mask count
 * as active. Each default is switched on, so a layer that takes one over has active effects at
 * once. The defaults are shared objects: changing one in place would reach all its users.
 */
import type {
  ColorOverlayEffect,
  GlowEffect,
  GradientOverlayEffect,
  Layer,
  ShadowEffect,
  StrokeEffect,
} from "./records/index.ts";

export const defaultDropShadow: ShadowEffect = {
  enabled: true,
  color: "#000000",
  opacity: 0.35,
  angle: 120,
  distance: 12,
  blur: 28,
  spread: 0,
};

export const defaultInnerShadow: ShadowEffect = {
  enabled: true,
  color: "#000000",
  opacity: 0.4,
  angle: 120,
  distance: 6,
  blur: 18,
  spread: 0,
};

export const defaultOuterGlow: GlowEffect = {
  enabled: true,
  color: "#fff3b0",
  opacity: 0.75,
  size: 24,
  spread: 0,
};

export const defaultInnerGlow: GlowEffect = {
  enabled: true,
  color: "#ffffff",
  opacity: 0.6,
  size: 18,
  spread: 0,
};

export const defaultStroke: StrokeEffect = {
  enabled: true,
  color: "#ffffff",
  size: 8,
  position: "outside",
  opacity: 1,
};

export const defaultColorOverlay: ColorOverlayEffect = {
  enabled: true,
  color: "#c94a70",
  opacity: 0.6,
  blend: "normal",
};

/**
 * A spread copy still shares the gradient and its stops.
 */
export const defaultGradientOverlay: GradientOverlayEffect = {
  enabled: true,
  gradient: {
    type: "linear",
    angle: 90,
    stops: [
      { offset: 0, color: "#f6d9e1" },
      { offset: 1, color: "#6f2d72" },
    ],
  },
  opacity: 0.7,
  blend: "normal",
};

export function hasActiveEffects(layer: Pick<Layer, "effects">): boolean {
  // An effect without the flag counts as off.
  return Object.values(layer.effects ?? {}).some((effect) => effect?.enabled === true);
}

export function hasActiveMask(layer: Pick<Layer, "mask">): boolean {
  const { mask } = layer;
  // Unlike an effect, a mask without the flag counts as on.
  if (!mask || mask.enabled === false) return false;
  // Inverting is enough by itself, even without strokes or ops.
  return Boolean(mask.strokes?.length || mask.ops?.length || mask.invert);
}
