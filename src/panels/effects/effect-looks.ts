import {
  defaultDropShadow,
  defaultGradientOverlay,
  defaultInnerGlow,
  defaultInnerShadow,
  defaultOuterGlow,
  defaultStroke,
} from "../../design/layer-effects.ts";
import type { LayerEffects } from "../../design/records/index.ts";

interface LayerStylePreset {
  readonly name: string;
  readonly effects: LayerEffects;
}

export const layerStylePresets: readonly LayerStylePreset[] = [
  {
    name: "Soft shadow",
    effects: { dropShadow: { ...defaultDropShadow, opacity: 0.28, distance: 14, blur: 36 } },
  },
  {
    name: "Sticker",
    effects: {
      stroke: { ...defaultStroke, size: 14 },
      dropShadow: { ...defaultDropShadow, opacity: 0.22, distance: 6, blur: 12 },
    },
  },
  {
    name: "Neon",
    effects: {
      outerGlow: { ...defaultOuterGlow, color: "#ff7bd5", size: 30, opacity: 0.9 },
      innerGlow: { ...defaultInnerGlow, size: 6 },
    },
  },
  {
    name: "Letterpress",
    effects: { innerShadow: { ...defaultInnerShadow, opacity: 0.55, distance: 3, blur: 4 } },
  },
  {
    name: "Foil",
    effects: {
      gradientOverlay: {
        ...defaultGradientOverlay,
        opacity: 1,
        gradient: {
          type: "linear",
          angle: 120,
          stops: [
            { offset: 0, color: "#b8862e" },
            { offset: 0.45, color: "#fff2c4" },
            { offset: 0.55, color: "#e3b55a" },
            { offset: 1, color: "#8a5a1a" },
          ],
        },
      },
      dropShadow: { ...defaultDropShadow, opacity: 0.3, distance: 4, blur: 8 },
    },
  },
  {
    name: "Lifted",
    effects: { dropShadow: { ...defaultDropShadow, opacity: 0.45, distance: 26, blur: 40, angle: 100 } },
  },
];
