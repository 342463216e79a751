import { clamp, roundTo } from "../../../base/maths.ts";
import type { Range } from "../../../kit/index.ts";
import { easeAsBezier } from "../../model/evaluation/easing.ts";
import { keysValueAt } from "../../model/evaluation/keyframes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { BezierHandles, KivoKeyframe } from "../../model/records/keyframe.ts";

export type Keys = readonly KivoKeyframe[];

export const curveColours = [
  "#ff9ec7",
  "#8ef0d2",
  "#b9a2ff",
  "#ffd98a",
  "#7ab8ff",
  "#ff8a6b",
  "#c6f27a",
  "#f5a3ff",
] as const;

export interface Curve {
  readonly at: (frame: number) => number;
  /** What the plot's height stands for, with some air */
  readonly range: Range;
}

interface Curves {
  readonly last: number;
  readonly fps: number;
  readonly value: Curve;
  speed?: Curve;
}

const known = new WeakMap<Keys, Curves>();

/** The value of a property over its clip, or how fast it changes, in units a second; kept for as long as its keyframes. */
export function curveOf(keys: Keys, last: number, fps: number, view: "value" | "speed"): Curve {
  let curves = known.get(keys);
  if (!curves || curves.last !== last || curves.fps !== fps) {
    curves = { last, fps, value: valueCurve(keys, last) };
    known.set(keys, curves);
  }
  if (view === "value") return curves.value;
  curves.speed ??= speedCurve(keys, last, fps);
  return curves.speed;
}

function valueCurve(keys: Keys, last: number): Curve {
  const at = (frame: number) => keysValueAt(keys, frame, 0);
  const step = Math.max(1, (last + 1) / 200);
  let [low, high] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
  const take = (value: number) => {
    low = Math.min(low, value);
    high = Math.max(high, value);
  };
  for (let frame = 0; frame <= last; frame += step) take(at(frame));
  for (const { v } of keys) take(v);
  return { at, range: withAir(low, high) };
}

function speedCurve(keys: Keys, last: number, fps: number): Curve {
  const between = (from: number, to: number) =>
    Math.abs(keysValueAt(keys, to, 0) - keysValueAt(keys, from, 0)) * fps;
  let high = 0;
  const take = (frame: number) => {
    if (frame >= 1 && frame <= last) high = Math.max(high, between(frame - 1, frame));
  };
  // In long clips not each frame, but the jumps at keyframes always
  const step = Math.ceil(last / 2000);
  for (let frame = 1; frame <= last; frame += step) take(frame);
  for (const { f } of keys) {
    take(f);
    take(f + 1);
  }
  return {
    at: (frame) => between(Math.max(0, frame - 0.5), Math.min(last, frame + 0.5)),
    range: withAir(0, high),
  };
}

function withAir(low: number, high: number): Range {
  const [from, to] = high - low < 1e-6 ? [low - 1, high + 1] : [low, high];
  const air = 0.12 * (to - from);
  return [from - air, to + air];
}

/** One keyframe at another place. It never reaches a neighbour, nor leaves the clip. */
export function moveKey(keys: Keys, index: number, frame: number, value: number, last: number): Keys {
  const key = keys[index];
  if (!key) return keys;
  // In a trimmed clip it may lie outside itself, and so may its neighbours.
  const low = Math.max(0, (keys[index - 1]?.f ?? -1) + 1);
  const high = Math.min(last, (keys[index + 1]?.f ?? last + 1) - 1);
  const f = Math.round(clamp(frame, Math.min(low, key.f), Math.max(high, key.f)));
  return keys.with(index, { ...key, f, v: value === key.v ? value : roundTo(value, 3) });
}

export type Handle = 0 | 1;

/** A straight way has its handles at its thirds, where they can be taken hold of: the keyframes would cover them. */
function curveAfter({ ease, bz }: KivoKeyframe): BezierHandles {
  const curve = easeAsBezier(ease, bz);
  const isStraight = curve[0] === curve[1] && curve[2] === curve[3];
  return isStraight ? [0.33, 0.33, 0.67, 0.67] : curve;
}

/** Where the two handles of the stretch after a keyframe stand; null where it has none */
export function handlesOf(keys: Keys, index: number) {
  const [key, next] = [keys[index], keys[index + 1]];
  if (!key || !next || key.ease === "hold") return null;
  const [x1, y1, x2, y2] = curveAfter(key);
  const place = (x: number, y: number) => ({
    x: key.f + x * (next.f - key.f),
    y: key.v + y * (next.v - key.v),
  });
  return [place(x1, y1), place(x2, y2)] as const;
}

/** Pulls a handle to a frame and a value; whatever easing there was becomes a curve. */
export function pullHandle(keys: Keys, index: number, handle: Handle, frame: number, value: number): Keys {
  const [key, next] = [keys[index], keys[index + 1]];
  if (!key || !next) return keys;
  const curve = curveAfter(key);
  const way = next.v - key.v;
  const x = roundTo(clamp((frame - key.f) / (next.f - key.f), 0, 1), 2);
  const y = Math.abs(way) > 1e-9 ? roundTo(clamp((value - key.v) / way, -2, 3), 2) : curve[handle ? 3 : 1];
  const bz: BezierHandles = handle ? [curve[0], curve[1], x, y] : [x, y, curve[2], curve[3]];
  return keys.with(index, { ...key, ease: "bezier", bz });
}

/** The clip with other keyframes of one property; without any it doesn't move any more. */
export function withKeys(clip: KivoClip, path: string, change: (keys: Keys) => Keys): KivoClip {
  const { [path]: keys = [], ...others } = clip.keys;
  const changed = change(keys);
  if (changed === keys) return clip;
  return { ...clip, keys: changed.length ? { ...clip.keys, [path]: changed } : others };
}
