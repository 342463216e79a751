/*
 * Holds a table of named bevel looks, some with further effects to be set beside the bevel. Small
 * builders make the parts that entries have in common: paints, textures, a black shadow and a
 * metallic gradient. The table is plain data, built once when the module loads, and each builder
 * call returns a new object, so no two entries share one.
 */
import type {
  BevelEffect,
  BevelPaint,
  BevelTexture,
  GradientOverlayEffect,
  LayerEffects,
  ShadowEffect,
} from "../../design/records/index.ts";

/**
 * An entry names just the bevel fields that make its look: Debossed says nothing of highlight or
 * altitude, so those come from the bevel it is laid over.
 */
export interface EmbossPreset {
  readonly name: string;
  /** Fields over the default bevel */
  readonly bevel: Partial<BevelEffect>;
  /** Other effects that are set at the same time */
  readonly extra?: LayerEffects;
}

/**
 * Screen can only lighten what lies below, so a highlight does not darken the layer whatever its
 * colour.
 */
const lit = (color: string, opacity: number): BevelPaint => ({ color, opacity, blend: "screen" });
/**
 * Multiply can only darken: black at 0.9 leaves a fully shaded pixel a tenth of its brightness.
 */
const shaded = (color: string, opacity: number): BevelPaint => ({ color, opacity, blend: "multiply" });

/**
 * Scale comes before depth; both are plain numbers, so the type checker won't notice a swap.
 */
const texture = (kind: BevelTexture["kind"], scale: number, depth: number): BevelTexture => ({
  kind,
  scale,
  depth,
});

/**
 * Serves as inner and as drop shadow. With the angle fixed at 120, a distance of 2 moves it 1
 * pixel right and about 1.7 down at scale 1. Spread 0 leaves the whole blur as softness.
 */
const blackShadow = (opacity: number, distance: number, blur: number): ShadowEffect => ({
  enabled: true,
  color: "#000000",
  opacity,
  blend: "multiply",
  angle: 120,
  distance,
  blur,
  spread: 0,
});

/**
 * Normal blend at full opacity hides the layer's own paint and keeps its outline. In the calls
 * below a lighter stop follows the dark one at 0.45, which gives a band like a reflection.
 */
const metal = (angle: number, ...stops: [offset: number, color: string][]): GradientOverlayEffect => ({
  enabled: true,
  opacity: 1,
  blend: "normal",
  gradient: { type: "linear", angle, stops: stops.map(([offset, color]) => ({ offset, color })) },
});

/**
 * Paints and textures are replaced whole, not field by field, so an entry that wants another
 * highlight colour must state its opacity too.
 */
export const embossPresets: readonly EmbossPreset[] = [
  {
    name: "Blind emboss (leather)",
    bevel: {
      style: "emboss",
      size: 4,
      depth: 320,
      altitude: 26,
      angle: 120,
      contour: "rounded",
      highlight: lit("#e8ddd0", 0.38),
      shadow: shaded("#000000", 0.9),
      texture: texture("leather", 120, 40),
    },
    extra: {
      colorOverlay: { enabled: true, color: "#25211f", opacity: 1, blend: "normal" },
      innerShadow: blackShadow(0.55, 1, 3),
    },
  },
  {
    name: "Pewter on leather",
    bevel: {
      style: "emboss",
      size: 3,
      depth: 280,
      altitude: 32,
      angle: 120,
      gloss: "ring",
      highlight: lit("#f2eee8", 0.6),
      shadow: shaded("#000000", 0.9),
      texture: texture("leather", 120, 18),
    },
    extra: {
      gradientOverlay: metal(135, [0, "#6d6965"], [0.45, "#3b3836"], [0.6, "#5a5652"], [1, "#2a2826"]),
      dropShadow: blackShadow(0.55, 2, 4),
    },
  },
  {
    name: "Leather surface",
    bevel: {
      size: 3,
      depth: 220,
      altitude: 30,
      highlight: lit("#fff4e8", 0.34),
      shadow: shaded("#000000", 0.8),
      texture: texture("leather", 170, 100),
    },
  },
  {
    name: "Letterpress",
    bevel: {
      direction: "down",
      size: 3,
      depth: 120,
      altitude: 40,
      highlight: lit("#ffffff", 0.55),
      shadow: shaded("#000000", 0.5),
      texture: texture("paper", 100, 30),
    },
  },
  { name: "Debossed", bevel: { technique: "chiselSoft", direction: "down", size: 6, depth: 160, soften: 1 } },
  {
    name: "Gold foil",
    bevel: {
      size: 5,
      depth: 220,
      altitude: 45,
      gloss: "ring",
      highlight: lit("#fff6d8", 0.9),
      shadow: shaded("#5a3a00", 0.55),
    },
    extra: {
      gradientOverlay: metal(120, [0, "#f9e7a1"], [0.45, "#d3a443"], [0.55, "#f3d27a"], [1, "#9c6a14"]),
    },
  },
  {
    name: "Silver foil",
    bevel: {
      size: 5,
      depth: 220,
      altitude: 45,
      gloss: "ring",
      highlight: lit("#ffffff", 0.9),
      shadow: shaded("#20252c", 0.55),
    },
    extra: {
      gradientOverlay: metal(120, [0, "#f5f7fa"], [0.45, "#a9b1bc"], [0.55, "#e7ebf0"], [1, "#7c8592"]),
    },
  },
  {
    name: "Tooled leather",
    bevel: {
      style: "pillow",
      technique: "chiselSoft",
      size: 6,
      depth: 140,
      direction: "down",
      texture: texture("leather", 100, 60),
    },
  },
  {
    name: "Wax seal",
    bevel: {
      style: "emboss",
      size: 42,
      depth: 150,
      contour: "rounded",
      gloss: "rounded",
      highlight: lit("#ffd7d7", 0.55),
      shadow: shaded("#2a0006", 0.65),
    },
  },
  {
    name: "Engraved",
    bevel: { technique: "chiselHard", direction: "down", size: 4, depth: 250, altitude: 35 },
  },
  {
    name: "Carved stone",
    bevel: { technique: "chiselHard", size: 12, depth: 200, texture: texture("noise", 120, 70) },
  },
  {
    name: "Puffy sticker",
    bevel: { size: 22, depth: 90, contour: "rounded", gloss: "cove", soften: 2, altitude: 55 },
  },
  {
    name: "Glossy plastic",
    bevel: { size: 14, depth: 130, gloss: "ring", altitude: 60, soften: 1, highlight: lit("#ffffff", 1) },
  },
  { name: "Linen cover", bevel: { style: "emboss", size: 4, depth: 90, texture: texture("linen", 100, 55) } },
  {
    name: "Stamped canvas",
    bevel: { style: "pillow", size: 5, depth: 110, direction: "down", texture: texture("canvas", 100, 50) },
  },
];
