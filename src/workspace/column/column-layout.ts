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

/** A panel that fills the column keeps what was opened beside it apart from the others. */
const keyOf = (name: keyof typeof keys, tall: boolean): string =>
  tall && (name === "dockOpen" || name === "colourGroup") ? `${keys[name]}-tall` : keys[name];

export function readColumnLayout(tall = false): ColumnLayout {
  const width = Number(readStoredText(keys.width));
  const share = Number(readStoredText(keys.dockShare));
  const group = readStoredText(keyOf("colourGroup", tall)) ?? (tall ? "none" : "color");
  const dock = readStoredText(keyOf("dockOpen", tall)) ?? (tall ? "0" : "1");
  return {
    width: width >= 260 && width <= 560 ? width : usualWidth,
    dockShare: share > 0.1 && share < 0.9 ? share : usualShare,
    dockOpen: dock !== "0",
    colourGroup: group === "none" || group === "swatches" ? group : "color",
    dockPanel: "layers",
  };
}

export function createColumnLayout() {
  const store = createStore(readColumnLayout());
  let tall = false;
  const set = (patch: Partial<ColumnLayout>) => {
    store.patch(patch);
    for (const name of Object.keys(keys) as (keyof typeof keys)[]) {
      const value = patch[name];
      if (value === undefined) continue;
      writeStoredText(keyOf(name, tall), typeof value === "boolean" ? (value ? "1" : "0") : String(value));
    }
  };
  return {
    store,
    set,
    /** The shown panel wants all the height that it can get. */
    setTall: (next: boolean) => {
      if (next === tall) return;
      tall = next;
      const { dockOpen, colourGroup } = readColumnLayout(tall);
      store.patch({ dockOpen, colourGroup });
    },
    setWidth: (width: number) => set({ width: Math.round(clamp(width, 260, 560)) }),
    setDockShare: (share: number) => set({ dockShare: clamp(share, 0.18, 0.82) }),
  };
}

export type ColumnControl = ReturnType<typeof createColumnLayout>;
