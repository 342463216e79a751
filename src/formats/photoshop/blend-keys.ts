import type { BlendMode } from "../../design/records/index.ts";

/** What each blend mode is called in Photoshop's files */
export const blendKeys: Readonly<Record<BlendMode, string>> = {
  normal: "norm",
  multiply: "mul ",
  screen: "scrn",
  overlay: "over",
  darken: "dark",
  lighten: "lite",
  "color-dodge": "div ",
  "color-burn": "idiv",
  "hard-light": "hLit",
  "soft-light": "sLit",
  difference: "diff",
  exclusion: "smud",
  hue: "hue ",
  saturation: "sat ",
  color: "colr",
  luminosity: "lum ",
};

const modes = new Map(Object.entries(blendKeys).map(([mode, key]) => [key, mode as BlendMode]));

/** Modes that Vemble lacks, by their names, with the nearest that it has */
const foreign: Readonly<Record<string, readonly [name: string, nearest: BlendMode]>> = {
  diss: ["Dissolve", "normal"],
  lbrn: ["Linear Burn", "color-burn"],
  lddg: ["Linear Dodge", "color-dodge"],
  vLit: ["Vivid Light", "hard-light"],
  lLit: ["Linear Light", "hard-light"],
  pLit: ["Pin Light", "hard-light"],
  hMix: ["Hard Mix", "hard-light"],
  dkCl: ["Darker Color", "darken"],
  lgCl: ["Lighter Color", "lighten"],
  fsub: ["Subtract", "difference"],
  fdiv: ["Divide", "color-dodge"],
};

/** `foreign`: the name of the mode that was meant, where another one takes its place */
export function blendModeOf(key: string): { readonly mode: BlendMode; readonly foreign?: string } {
  const known = modes.get(key);
  if (known) return { mode: known };
  const [name, mode] = foreign[key] ?? [undefined, "normal"];
  return name ? { mode, foreign: name } : { mode };
}
