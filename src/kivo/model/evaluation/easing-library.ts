import { readStoredJson, writeStoredJson } from "../../../base/stored-json.ts";
import type { BezierHandles } from "../records/keyframe.ts";

export type EasingGroup = "Basic" | "In" | "Out" | "In & out" | "Expressive";

export interface EasingPreset {
  readonly id: string;
  readonly name: string;
  readonly bz: BezierHandles;
  readonly group: EasingGroup;
}

const presetsOf = (group: EasingGroup, rows: readonly (readonly [string, string, ...BezierHandles])[]) =>
  rows.map(([id, name, ...bz]): EasingPreset => ({ id, name, bz, group }));

export const easingPresets: readonly EasingPreset[] = [
  ...presetsOf("Basic", [
    ["linear", "Linear", 0, 0, 1, 1],
    ["easy", "Easy ease", 0.33, 0, 0.67, 1],
    ["ease", "Ease", 0.25, 0.1, 0.25, 1],
  ]),
  ...presetsOf("In", [
    ["inSine", "Sine in", 0.12, 0, 0.39, 0],
    ["inQuad", "Quad in", 0.11, 0, 0.5, 0],
    ["inCubic", "Cubic in", 0.32, 0, 0.67, 0],
    ["inQuart", "Quart in", 0.5, 0, 0.75, 0],
    ["inExpo", "Expo in", 0.7, 0, 0.84, 0],
    ["inCirc", "Circ in", 0.55, 0, 1, 0.45],
    ["inBack", "Back in", 0.36, 0, 0.66, -0.56],
  ]),
  ...presetsOf("Out", [
    ["outSine", "Sine out", 0.61, 1, 0.88, 1],
    ["outQuad", "Quad out", 0.5, 1, 0.89, 1],
    ["outCubic", "Cubic out", 0.33, 1, 0.68, 1],
    ["outQuart", "Quart out", 0.25, 1, 0.5, 1],
    ["outExpo", "Expo out", 0.16, 1, 0.3, 1],
    ["outCirc", "Circ out", 0, 0.55, 0.45, 1],
    ["outBack", "Back out", 0.34, 1.56, 0.64, 1],
  ]),
  ...presetsOf("In & out", [
    ["ioSine", "Sine in-out", 0.37, 0, 0.63, 1],
    ["ioQuad", "Quad in-out", 0.45, 0, 0.55, 1],
    ["ioCubic", "Cubic in-out", 0.65, 0, 0.35, 1],
    ["ioQuart", "Quart in-out", 0.76, 0, 0.24, 1],
    ["ioExpo", "Expo in-out", 0.87, 0, 0.13, 1],
    ["ioCirc", "Circ in-out", 0.85, 0, 0.15, 1],
    ["ioBack", "Back in-out", 0.68, -0.6, 0.32, 1.6],
  ]),
  ...presetsOf("Expressive", [
    ["snappy", "Snappy", 0.2, 0.9, 0.1, 1],
    ["whip", "Whip", 0.9, 0, 0.1, 1],
    ["anticipate", "Anticipate", 0.6, -0.35, 0.7, 1],
    ["overshoot", "Overshoot", 0.2, 1.45, 0.4, 1],
    ["settle", "Soft landing", 0.1, 0.7, 0.2, 1],
    ["slowmo", "Slow-mo middle", 0.1, 0.8, 0.9, 0.2],
  ]),
];

const storageKey = "kivo-flow-curves-v1";

/** The user's own curves, oldest first */
export function loadSavedCurves(): readonly EasingPreset[] {
  const stored = readStoredJson<unknown>(storageKey, []);
  return Array.isArray(stored) ? stored : [];
}

/** A curve of the same name goes. */
export function saveCurve(name: string, bz: BezierHandles): readonly EasingPreset[] {
  const others = loadSavedCurves().filter((curve) => curve.name !== name);
  return store([...others, { id: `u${Date.now()}`, name, bz: [...bz], group: "Expressive" }]);
}

export function deleteSavedCurve(id: string): readonly EasingPreset[] {
  return store(loadSavedCurves().filter((curve) => curve.id !== id));
}

function store(curves: readonly EasingPreset[]) {
  writeStoredJson(storageKey, curves);
  return curves;
}
