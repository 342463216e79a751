import type { Sample } from "../../../tests/sheet/sample.ts";
import {
  defaultColorOverlay,
  defaultDropShadow,
  defaultGradientOverlay,
  defaultInnerGlow,
  defaultInnerShadow,
  defaultOuterGlow,
  defaultStroke,
} from "../../design/layer-effects.ts";
import type { Layer, LayerEffects } from "../../design/records/index.ts";
import { layersSample } from "../artboard/sample-sheet.ts";
import { bevelStyles, defaultBevel } from "./bevel-options.ts";
import { embossPresets } from "./emboss-presets.ts";
import { halftoneShadingPreset, halftoneShadingPresets } from "./halftone-options.ts";

const badge: Partial<Layer> = {
  shape: "star",
  sides: 8,
  innerRatio: 0.7,
  x: 8,
  y: 8,
  w: 50,
  h: 50,
  background: "#c94a70",
};
const word: Partial<Layer> = {
  kind: "text",
  text: "Tide",
  fontFamily: "Playfair Display",
  fontWeight: 800,
  fontSize: 150,
  color: "#8c6bb1",
  x: 18,
  y: 50,
  w: 80,
  h: 45,
};

const effect = (name: string, effects: LayerEffects, more: Partial<Layer> = {}): Sample =>
  layersSample(
    name,
    [
      { ...badge, effects, ...more },
      { ...word, effects, ...more },
    ],
    { background: "#e9e2d6" },
  );

const effects = [
  effect("drop shadow", { dropShadow: defaultDropShadow }),
  effect("drop shadow, spread 100", {
    dropShadow: { ...defaultDropShadow, spread: 100, blur: 16, opacity: 0.7 },
  }),
  effect("outer glow", { outerGlow: { ...defaultOuterGlow, color: "#2f7fd8", blend: "normal" } }),
  effect("inner shadow", { innerShadow: { ...defaultInnerShadow, opacity: 0.8 } }),
  effect("inner glow", { innerGlow: { ...defaultInnerGlow, opacity: 0.9 } }),
  effect("stroke outside", { stroke: { ...defaultStroke, color: "#1d2b53" } }),
  effect("stroke inside", { stroke: { ...defaultStroke, color: "#1d2b53", position: "inside", size: 5 } }),
  effect("stroke centre", { stroke: { ...defaultStroke, color: "#1d2b53", position: "center" } }),
  effect(
    "fill 0, stroke and shadow",
    { stroke: { ...defaultStroke, color: "#1d2b53", size: 3 }, dropShadow: defaultDropShadow },
    { fillOpacity: 0 },
  ),
  effect("colour overlay", { colorOverlay: { ...defaultColorOverlay, color: "#2f6f73", opacity: 1 } }),
  effect("gradient overlay", { gradientOverlay: { ...defaultGradientOverlay, opacity: 1 } }),
  effect("bevel and all", {
    bevel: defaultBevel,
    stroke: { ...defaultStroke, size: 6 },
    dropShadow: defaultDropShadow,
    innerShadow: defaultInnerShadow,
  }),
  effect(
    "faint shapes",
    {
      dropShadow: { ...defaultDropShadow, opacity: 1, spread: 60 },
      stroke: { ...defaultStroke, color: "#1d2b53" },
    },
    {
      background: "rgba(201,74,112,.3)",
      color: "rgba(140,107,177,.3)",
    },
  ),
];

const styles = bevelStyles.flatMap(({ key, label }) =>
  (["smooth", "chiselHard"] as const).map((technique) =>
    effect(`${label}, ${technique}`, {
      bevel: { ...defaultBevel, style: key, technique, size: 14, depth: 140 },
    }),
  ),
);

const bevels = embossPresets.map(({ name, bevel, extra }) =>
  effect(
    name,
    { ...extra, bevel: { ...defaultBevel, ...bevel, enabled: true } },
    { background: "#a4573a", color: "#7d4c33" },
  ),
);

const halftones = halftoneShadingPresets.map(({ name }) =>
  layersSample(name, [
    {
      kind: "image",
      assetID: "scene",
      x: 6,
      y: 6,
      w: 42,
      h: 88,
      effects: { halftone: halftoneShadingPreset(name) },
    },
    {
      shape: "heart",
      x: 52,
      y: 8,
      w: 42,
      h: 40,
      background: "#f0a53c",
      effects: { halftone: halftoneShadingPreset(name) },
    },
    {
      shape: "rect",
      x: 56,
      y: 58,
      w: 34,
      h: 30,
      rotation: 20,
      background: "#3aa6b9",
      effects: { halftone: halftoneShadingPreset(name) },
    },
  ]),
);

export default [...effects, ...styles, ...bevels, ...halftones] satisfies Sample[];
