import type { BevelContour, BevelEffect, BevelTexture } from "../../design/records/index.ts";

type Options<Key> = readonly { readonly key: Key; readonly label: string }[];

export const defaultBevel: BevelEffect = {
  enabled: true,
  style: "inner",
  technique: "smooth",
  depth: 100,
  direction: "up",
  size: 10,
  soften: 0,
  angle: 120,
  altitude: 30,
  contour: "linear",
  gloss: "linear",
  highlight: { color: "#ffffff", opacity: 0.75, blend: "screen" },
  shadow: { color: "#000000", opacity: 0.6, blend: "multiply" },
};

export const bevelStyles: Options<BevelEffect["style"]> = [
  { key: "inner", label: "Inner bevel" },
  { key: "outer", label: "Outer bevel" },
  { key: "emboss", label: "Emboss" },
  { key: "pillow", label: "Pillow emboss" },
  { key: "stroke", label: "Stroke emboss" },
];

export const bevelTechniques: Options<BevelEffect["technique"]> = [
  { key: "smooth", label: "Smooth" },
  { key: "chiselHard", label: "Chisel hard" },
  { key: "chiselSoft", label: "Chisel soft" },
];

/** For the slope's edge and for its gloss alike */
export const bevelContours: Options<BevelContour> = [
  { key: "linear", label: "Linear" },
  { key: "rounded", label: "Rounded" },
  { key: "cove", label: "Cove" },
  { key: "cone", label: "Cone" },
  { key: "ring", label: "Ring (metal)" },
  { key: "steps", label: "Steps" },
];

export const bevelTextures: Options<BevelTexture["kind"]> = [
  { key: "none", label: "None" },
  { key: "paper", label: "Paper" },
  { key: "linen", label: "Linen" },
  { key: "leather", label: "Leather" },
  { key: "canvas", label: "Canvas" },
  { key: "noise", label: "Grain" },
];
