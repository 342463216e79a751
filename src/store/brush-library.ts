import { useSyncExternalStore } from "react";
import { createStore, type ReadableStore } from "../base/store.ts";
import { brushPresetById, brushPresets } from "../design/brushes/brush-presets.ts";
import { normalizeBrushPreset } from "../design/brushes/normalize-brush.ts";
import type { BrushPreset } from "../design/records/index.ts";
import { deleteVembleBrush, listVembleBrushes, saveVembleBrush } from "./local-store.ts";
import { pictures } from "./pictures.ts";

const store = createStore<readonly BrushPreset[]>([]);
let asked = false;

/** The user's own brushes, newest first: empty until the local store has answered. */
const myBrushes: ReadableStore<readonly BrushPreset[]> = {
  get() {
    if (!asked && typeof window !== "undefined") {
      asked = true;
      void load();
    }
    return store.get();
  },
  subscribe: store.subscribe,
};

export const useMyBrushes = (): readonly BrushPreset[] =>
  useSyncExternalStore(myBrushes.subscribe, myBrushes.get);

/** The brush of the option `brushID`; one that was deleted gives way to the ink pen. */
export const brushOf = (id: string): BrushPreset =>
  brushPresetById(id) ?? myBrushes.get().find((preset) => preset.id === id) ?? brushPresets[0];

export async function saveMyBrush(preset: BrushPreset): Promise<void> {
  await saveVembleBrush(preset.id, preset);
  store.set((brushes) => [preset, ...brushes.filter(({ id }) => id !== preset.id)]);
}

export async function deleteMyBrush(id: string): Promise<void> {
  await deleteVembleBrush(id);
  store.set((brushes) => brushes.filter((preset) => preset.id !== id));
}

async function load(): Promise<void> {
  pictures.addHolder(() => [store.get()]);
  const stored = await listVembleBrushes().catch(() => []);
  const brushes = stored.flatMap(({ id, preset }) => {
    const { credit, locked } = preset;
    const normal = normalizeBrushPreset(preset, id);
    return normal ? { ...normal, ...(credit && { credit }), ...(locked && { locked }) } : [];
  });
  // A brush saved meanwhile is newer than what was read.
  store.set((now) => [...now, ...brushes.filter(({ id }) => !now.some((preset) => preset.id === id))]);
}
