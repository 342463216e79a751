import { lerp } from "../../../base/maths.ts";
import type { KivoClip } from "../records/clip.ts";
import type { BezierHandles, EaseName, KeyframeMap, KivoKeyframe } from "../records/keyframe.ts";
import { applyEase } from "./easing.ts";

/** `t` counts frames from the clip's start and may lie between two of them. */
export function keysValueAt(keys: readonly KivoKeyframe[] | undefined, t: number, fallback: number): number {
  if (!keys?.length) return fallback;
  const last = keys[keys.length - 1]!;
  if (t <= keys[0]!.f) return keys[0]!.v;
  if (t >= last.f) return last.v;
  // A keyframe's own frame counts to the stretch after it, so that a held value jumps there and not a frame later.
  const next = firstAfter(keys, t);
  const from = keys[next - 1]!;
  const to = keys[next]!;
  return lerp(from.v, to.v, applyEase(from.ease, (t - from.f) / (to.f - from.f), from.bz));
}

/** Graphs ask for hundreds of places along thousands of keyframes. */
function firstAfter(keys: readonly KivoKeyframe[], t: number): number {
  let [low, high] = [0, keys.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (keys[middle]!.f > t) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** The value of a property at a frame of the timeline; `fallback` is what it has without keyframes. */
export const clipValueAt = (clip: KivoClip, path: string, fallback: number, frame: number): number =>
  keysValueAt(clip.keys[path], frame - clip.start, fallback);

const keyframeFrame = (clip: KivoClip, frame: number): number => Math.round(frame - clip.start);

export function setKeyframe(
  clip: KivoClip,
  path: string,
  frame: number,
  value: number,
  ease: EaseName = "inout",
): KivoClip {
  const f = keyframeFrame(clip, frame);
  const keys = clip.keys[path] ?? [];
  const changed = keys.some((key) => key.f === f)
    ? keys.map((key) => (key.f === f ? { ...key, v: value } : key))
    : [...keys, { f, v: value, ease }].sort((a, b) => a.f - b.f);
  return { ...clip, keys: { ...clip.keys, [path]: changed } };
}

export function removeKeyframe(clip: KivoClip, path: string, frame: number): KivoClip {
  const f = keyframeFrame(clip, frame);
  const { [path]: keys = [], ...others } = clip.keys;
  const left = keys.filter((key) => key.f !== f);
  return { ...clip, keys: left.length ? { ...clip.keys, [path]: left } : others };
}

export function hasKeyframeAt(clip: KivoClip, path: string, frame: number): boolean {
  const f = keyframeFrame(clip, frame);
  return clip.keys[path]?.some((key) => key.f === f) ?? false;
}

export function makeKeyframe(
  frame: number,
  value: number,
  bz?: BezierHandles,
  ease: EaseName = bz ? "bezier" : "linear",
): KivoKeyframe {
  return { f: Math.round(frame), v: value, ease, ...(bz && { bz }) };
}

/** How a selection names a keyframe */
export const keyframeName = (path: string, f: number): string => `${path}|${f}`;

export type KeyframeEasing = "hold" | "linear" | BezierHandles;

/**
 * Eases the selected keyframes, or all when none is. The last one of a property has no stretch after it: selected
 * alone, it means the stretch that leads to it.
 */
export function applyEasingToKeys(
  clip: KivoClip,
  easing: KeyframeEasing,
  selection: ReadonlySet<string>,
): KivoClip {
  const eased = ({ f, v }: KivoKeyframe): KivoKeyframe =>
    typeof easing === "string" ? { f, v, ease: easing } : { f, v, ease: "bezier", bz: [...easing] };
  const changed: [string, readonly KivoKeyframe[]][] = Object.entries(clip.keys).map(([path, keys]) => {
    const chosen = new Set(
      keys.filter((key) => selection.size === 0 || selection.has(keyframeName(path, key.f))),
    );
    if (chosen.size === 1 && keys.length > 1 && chosen.delete(keys.at(-1)!)) chosen.add(keys.at(-2)!);
    return [path, chosen.size ? keys.map((key) => (chosen.has(key) ? eased(key) : key)) : keys];
  });
  return { ...clip, keys: Object.fromEntries(changed) };
}

/** Keyframes stay on whole frames, also where a clip's edge lies between two: nothing would find them there. */
export function shiftKeys(keys: KeyframeMap, frames: number): KeyframeMap {
  if (Math.round(frames) === 0) return keys;
  return mapKeys(keys, (key) => ({ ...key, f: Math.round(key.f + frames) }));
}

/** Lets a clip's keyframes run at another pace. Of those that meet on one frame the last stays, where the others led to. */
export function stretchKeys(keys: KeyframeMap, ratio: number): KeyframeMap {
  const stretched = mapKeys(keys, (key) => ({ ...key, f: Math.round(key.f * ratio) }));
  return Object.fromEntries(
    Object.entries(stretched).map(([path, list]) => [
      path,
      list.filter(({ f }, index) => f !== list[index + 1]?.f),
    ]),
  );
}

export function mapKeys(
  keys: KeyframeMap,
  change: (key: KivoKeyframe, path: string) => KivoKeyframe,
): KeyframeMap {
  const changed: { [path: string]: readonly KivoKeyframe[] } = {};
  for (const path in keys) changed[path] = keys[path]!.map((key) => change(key, path));
  return changed;
}
