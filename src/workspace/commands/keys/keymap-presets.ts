import type { Chord } from "../../../commands/keys/chord.ts";

export type PresetID = "vemble" | "illustrator" | "photoshop";

interface KeymapPreset {
  readonly label: string;
  readonly note: string;
  /** By command id; an empty chord takes a built-in shortcut away */
  readonly map: Readonly<Record<string, Chord>>;
}

/** In the order of their buttons. */
export const keymapPresets: Readonly<Record<PresetID, KeymapPreset>> = {
  vemble: {
    label: "Vemble",
    note: "Vemble's own shortcuts",
    map: {
      "tool:width": "Shift+W",
      "tool:smooth": "Shift+N",
      "tool:blob": "Shift+B",
      "tool:shade": "Shift+H",
    },
  },
  illustrator: {
    label: "Illustrator",
    note: "Feels like Adobe Illustrator",
    map: {
      "tool:shape": "M",
      "tool:shape-builder": "Shift+M",
      "tool:width": "Shift+W",
      "tool:smooth": "",
      "tool:blob": "Shift+B",
      "tool:shade": "Shift+H",
      "tool:artboard": "Shift+O",
      "tool:mask-erase": "Shift+E",
      "tool:eraser": "",
      "tool:wand": "Y",
      "tool:crop": "Shift+C",
      "tool:clone": "",
      "tool:heal": "",
      "menu:Layer/Make clipping mask (top layer clips the rest)": "Mod+7",
      "menu:Object/Lock": "Mod+2",
      "menu:Object/Hide": "Mod+3",
      "menu:Object/Show all": "Mod+Alt+3",
      "menu:Type/Convert text to outlines": "Mod+Shift+O",
      "menu:View/Outline view": "Mod+Y",
      "tool:curvature": "Shift+`",
      "menu:Object/Transform/Transform again": "Mod+D",
      "menu:Edit/Duplicate": "Mod+J",
    },
  },
  photoshop: {
    label: "Photoshop",
    note: "Feels like Adobe Photoshop",
    map: {
      "tool:shape": "U",
      "tool:width": "Shift+W",
      "tool:smooth": "",
      "tool:eraser": "E",
      "tool:mask-erase": "",
      "tool:lasso": "L",
      "tool:wand": "W",
      "tool:crop": "C",
      "tool:clone": "S",
      "tool:heal": "J",
      "tool:shape-builder": "Shift+U",
      "menu:View/Rulers": "Mod+R",
      "menu:View/Guides": "Mod+;",
      "menu:View/Grid": "Mod+'",
    },
  },
};
