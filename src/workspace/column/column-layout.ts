import { clamp } from "../../base/maths.ts";
import { createStore } from "../../base/store.ts";
import { readStoredText, writeStoredText } from "../../base/stored-json.ts";

/** How the panel column is divided, kept on the computer for all designs. */
export interface ColumnLayout {
  /** Pixels */
  readonly width: number;
  /** The dock's part of the height */
  readonly dockShare: number;
  readonly dockOpen: boolean;
  readonly colourGroup: "color" | "swatches" | "none";
  /** Which panel the dock shows; begins anew with each workspace */
  readonly dockPanel: string;
}

export const usualWidth = 300;
export const usualShare = 0.45;

const keys = {
  width: "vemble-panel-width",
  dockShare: "vemble-layers-split",
  dockOpen: "vemble-layers-open",
  colourGroup: "vemble-colour-group",
} as const;

export function readColumnLayout(): ColumnLayout {
  const width = Number(readStoredText(keys.width));
  const share = Number(readStoredText(keys.dockShare));
  const group = readStoredText(keys.colourGroup);
  return {
    width: width >= 260 && width <= 560 ? width : usualWidth,
    dockShare: share > 0.1 && share < 0.9 ? share : usualShare,
    dockOpen: readStoredText(keys.dockOpen) !== "0",
    colourGroup: group === "none" || group === "swatches" ? group : "color",
    dockPanel: "layers",
  };
}

export function createColumnLayout() {
  const store = createStore(readColumnLayout());
  const set = (patch: Partial<ColumnLayout>) => {
    store.patch(patch);
    for (const [name, key] of Object.entries(keys)) {
      const value = patch[name as keyof typeof keys];
      if (value === undefined) continue;
      writeStoredText(key, typeof value === "boolean" ? (value ? "1" : "0") : String(value));
    }
  };
  return {
    store,
    set,
    setWidth: (width: number) => set({ width: Math.round(clamp(width, 260, 560)) }),
    setDockShare: (share: number) => set({ dockShare: clamp(share, 0.18, 0.82) }),
  };
}

export type ColumnControl = ReturnType<typeof createColumnLayout>;
