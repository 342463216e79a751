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

/** What leaves little height: a panel that fills the column, or a low window. What is opened then is kept apart. */
interface Tightness {
  readonly tall: boolean;
  readonly low: boolean;
}

const roomy: Tightness = { tall: false, low: false };

function keyOf(name: keyof typeof keys, { tall, low }: Tightness): string {
  if (tall && (name === "dockOpen" || name === "colourGroup")) return `${keys[name]}-tall`;
  return low && name === "colourGroup" ? `${keys[name]}-low` : keys[name];
}

export function readColumnLayout(tightness = roomy): ColumnLayout {
  const { tall, low } = tightness;
  const width = Number(readStoredText(keys.width));
  const share = Number(readStoredText(keys.dockShare));
  const group = readStoredText(keyOf("colourGroup", tightness)) ?? (tall || low ? "none" : "color");
  const dock = readStoredText(keyOf("dockOpen", tightness)) ?? (tall ? "0" : "1");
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
  let tightness = roomy;
  const set = (patch: Partial<ColumnLayout>) => {
    store.patch(patch);
    for (const name of Object.keys(keys) as (keyof typeof keys)[]) {
      const value = patch[name];
      if (value === undefined) continue;
      writeStoredText(
        keyOf(name, tightness),
        typeof value === "boolean" ? (value ? "1" : "0") : String(value),
      );
    }
  };
  const tighten = (next: Tightness) => {
    if (next.tall === tightness.tall && next.low === tightness.low) return;
    tightness = next;
    const { dockOpen, colourGroup } = readColumnLayout(tightness);
    store.patch({ dockOpen, colourGroup });
  };
  return {
    store,
    set,
    /** The shown panel wants all the height that it can get. */
    setTall: (tall: boolean) => tighten({ ...tightness, tall }),
    setLow: (low: boolean) => tighten({ ...tightness, low }),
    setWidth: (width: number) => set({ width: Math.round(clamp(width, 260, 560)) }),
    setDockShare: (share: number) => set({ dockShare: clamp(share, 0.18, 0.82) }),
  };
}

export type ColumnControl = ReturnType<typeof createColumnLayout>;
