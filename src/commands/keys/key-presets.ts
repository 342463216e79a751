import type { Chord } from "./chord.ts";

/** In the order of their buttons. */
export const keyPresets = {
  vemble: { label: "Vemble", note: "Vemble's own shortcuts" },
  illustrator: { label: "Illustrator", note: "Feels like Adobe Illustrator" },
  photoshop: { label: "Photoshop", note: "Feels like Adobe Photoshop" },
};

export type PresetID = keyof typeof keyPresets;

/** By command id; an empty chord takes a built-in shortcut away */
export type KeyPresets = Readonly<Record<PresetID, Readonly<Record<string, Chord>>>>;
