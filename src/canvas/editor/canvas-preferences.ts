import { useSyncExternalStore } from "react";
import { readStoredJson, readStoredText, writeStoredJson } from "../../base/stored-json.ts";

/** Settings of this computer for moving about, snapping and measuring. */
export interface CanvasPrefs {
  readonly wheel: "zoom" | "scroll";
  readonly trackpad: "pan" | "zoom";
  readonly zoomSpeed: number;
  readonly invertZoom: boolean;
  readonly zoomToCursor: boolean;
  readonly smoothZoom: boolean;
  readonly scrollSpeed: number;
  readonly middlePan: boolean;
  readonly nudge: number;
  readonly bigNudge: number;
  /** Screen pixels */
  readonly snapDistance: number;
  readonly handles: "small" | "medium" | "large";
  readonly units: Unit;
  readonly scrollbars: "auto" | "always" | "hidden";
  readonly boardNames: boolean;
  /** Of artboards that are no print pages */
  readonly dpi: number;
}

export type Unit = "px" | "pt" | "in" | "mm" | "cm";

const canvasPrefDefaults: CanvasPrefs = {
  wheel: "zoom",
  trackpad: "pan",
  zoomSpeed: 1,
  invertZoom: false,
  zoomToCursor: true,
  smoothZoom: true,
  scrollSpeed: 1,
  middlePan: true,
  nudge: 1,
  bigNudge: 10,
  snapDistance: 6,
  handles: "medium",
  units: "px",
  scrollbars: "auto",
  boardNames: true,
  dpi: 72,
};

/** Screen pixels */
export const handleSizes: Readonly<Record<string, number>> = { small: 7, medium: 9, large: 12 };

const storageKey = "vemble-canvas-prefs-v1";
const changed = "vemble:canvas-prefs";
let cached: CanvasPrefs | null = null;

export function getCanvasPrefs(): CanvasPrefs {
  cached ??= { ...canvasPrefDefaults, ...readStoredJson<Partial<CanvasPrefs>>(storageKey, {}) };
  return cached;
}

export function setCanvasPrefs(patch: Partial<CanvasPrefs>): void {
  cached = { ...getCanvasPrefs(), ...patch };
  writeStoredJson(storageKey, cached);
  window.dispatchEvent(new Event(changed));
}

export const resetCanvasPrefs = (): void => setCanvasPrefs({ ...canvasPrefDefaults });

/** Follows changes of this window and of others. */
export const useCanvasPrefs = (): CanvasPrefs => useSyncExternalStore(subscribe, getCanvasPrefs);

function subscribe(listener: () => void): () => void {
  const fromElsewhere = (event: StorageEvent) => {
    if (event.key !== storageKey) return;
    cached = null;
    listener();
  };
  window.addEventListener(changed, listener);
  window.addEventListener("storage", fromElsewhere);
  return () => {
    window.removeEventListener(changed, listener);
    window.removeEventListener("storage", fromElsewhere);
  };
}

export function pixelsPerUnit(unit: Unit, dpi: number): number {
  const perInch = { px: dpi, pt: 72, in: 1, mm: 25.4, cm: 2.54 }[unit];
  return dpi / perInch;
}

export type RenderQuality = "fast" | "balanced" | "best";

export function renderQuality(): RenderQuality {
  const stored = readStoredText("vemble-quality");
  return stored === "fast" || stored === "best" ? stored : "balanced";
}

/** Canvas pixels for each screen pixel. */
export function renderPixelRatio(): number {
  const quality = renderQuality();
  if (typeof window === "undefined" || quality === "fast") return 1;
  return Math.min(quality === "best" ? 3 : 2, window.devicePixelRatio || 1);
}
