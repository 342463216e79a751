import { createStore, type ReadableStore } from "../../base/store.ts";
import { readStoredText, writeStoredText } from "../../base/stored-json.ts";
import type { QualityName } from "../model/quality.ts";
import { detectGraphics, type GraphicsInfo } from "../stage/quality/graphics.ts";
import { qualityTierOrder } from "../stage/quality/tiers.ts";

export type QualityPreference = "auto" | QualityName;

const key = "brontivo.quality";

export function readQualityPreference(): QualityPreference {
  return qualityTierOrder.find((name) => name === readStoredText(key)) ?? "auto";
}

const preference = createStore(readQualityPreference());

export const qualityPreference: ReadableStore<QualityPreference> = preference;

export function preferQuality(next: QualityPreference): void {
  preference.set(next);
  writeStoredText(key, next);
}

let known: GraphicsInfo | undefined;

/** Asked once, since it takes a moment */
export const graphics = (): GraphicsInfo => (known ??= detectGraphics());

export const preferredTier = (): QualityName =>
  preference.get() === "auto" ? graphics().tier : (preference.get() as QualityName);
