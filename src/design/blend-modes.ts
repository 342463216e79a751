import type { BlendMode } from "./records/index.ts";

export interface BlendModeGroup {
  readonly name: string;
  readonly modes: readonly BlendMode[];
}

/** The names of the modes are also the compositing operations of the 2D canvas. */
export const blendModeGroups: readonly BlendModeGroup[] = [
  { name: "Normal", modes: ["normal"] },
  { name: "Darken", modes: ["darken", "multiply", "color-burn"] },
  { name: "Lighten", modes: ["lighten", "screen", "color-dodge"] },
  { name: "Contrast", modes: ["overlay", "soft-light", "hard-light"] },
  { name: "Inversion", modes: ["difference", "exclusion"] },
  { name: "Component", modes: ["hue", "saturation", "color", "luminosity"] },
];

export const layerBlendModes: readonly BlendMode[] = blendModeGroups.flatMap((group) => group.modes);

export function blendModeLabel(mode?: string): string {
  const name = mode || "normal";
  return name[0].toUpperCase() + name.slice(1).replace("-", " ");
}
