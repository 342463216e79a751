/*
 * Finds the icon for an effect's tile: first by the effect's id, then by its group, and at last
 * the general one. An effect that is missing from both tables therefore still gets an icon.
 */
import type { IconName } from "../../../../kit/index.ts";
import type { EffectDef, EffectGroup } from "../../../model/catalogs/effects.ts";

const effectsByIcon: Readonly<Partial<Record<IconName, string>>> = {
  adjust: "blur bw invert",
  sparkle: "sharpen glow halation leak lightrays",
  speed: "dirblur stutter",
  zoom: "zoomblur",
  layers: "tilt posterize shadow",
  color: "vignette duotone rainbow thermal infrared watercolor",
  film: "letterbox vhs oldfilm static",
  compare: "mirror chroma prism rgbwave",
  grid: "pixelate blocks dither hexagon",
  shape: "stroke",
  solid: "overlay",
  bolt: "streaks glitch neon",
  particles: "grain halftone bokeh",
  eye: "lens bulge",
  star: "kaleido flare",
  wave: "wave ripple liquid heathaze",
  reset: "twirl shockwave",
  edit: "lineart comic sketch",
  safe: "crt",
  cube: "emboss hologram",
  hand: "shake",
};

/**
 * Turns the table around for lookup by id: "blur bw invert" under adjust becomes three entries
 * that each lead to adjust. An id listed under two icons would get the later one.
 */
const icons = new Map(
  Object.entries(effectsByIcon).flatMap(([icon, ids]) =>
    ids.split(" ").map((id) => [id, icon as IconName] as const),
  ),
);

const groupIcons: Readonly<Partial<Record<EffectGroup, IconName>>> = {
  Light: "sparkle",
  Distort: "wave",
  Retro: "film",
  Motion: "speed",
};

export const effectIcon = ({ id, group }: EffectDef): IconName => icons.get(id) ?? groupIcons[group] ?? "fx";
