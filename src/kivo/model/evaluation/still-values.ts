import { effectById } from "../catalogs/effects.ts";
import { isThereAt } from "../operations/edges.ts";
import type { KivoClip } from "../records/clip.ts";
import { isTransformPath } from "../records/transform.ts";
import { keysValueAt, setKeyframe } from "./keyframes.ts";

/** Sets what a property has while it has no keyframes. */
export function setStillValue(clip: KivoClip, path: string, value: number): KivoClip {
  if (isTransformPath(path)) return { ...clip, transform: { ...clip.transform, [path]: value } };
  if (path === "volume") return { ...clip, volume: value };
  const [owner, id, field] = path.split(".") as [string, string, string];
  if (owner === "mask")
    return {
      ...clip,
      masks: clip.masks.map((mask) => (mask.id === id ? { ...mask, [field]: value } : mask)),
    };
  return {
    ...clip,
    effects: clip.effects.map((effect) =>
      effect.id === id ? { ...effect, params: { ...effect.params, [field]: value } } : effect,
    ),
  };
}

/** The clip without keyframes, as it stands at a frame of the timeline. */
export function withoutMotion(clip: KivoClip, frame: number): KivoClip {
  let still: KivoClip = { ...clip, keys: {} };
  for (const [path, keys] of Object.entries(clip.keys))
    still = setStillValue(still, path, keysValueAt(keys, frame - clip.start, 0));
  return still;
}

/**
 * What a control or handle writes at a frame of the timeline: a keyframe where the property moves, else the value that
 * it has all the time.
 */
export function setValueAt(clip: KivoClip, path: string, frame: number, value: number): KivoClip {
  return isThereAt(clip, frame) && clip.keys[path]?.length
    ? setKeyframe(clip, path, frame, value)
    : setStillValue(clip, path, value);
}

/** What a property has while it has no keyframes */
export function stillValue(clip: KivoClip, path: string): number {
  if (isTransformPath(path)) return clip.transform[path] ?? 0;
  if (path === "volume") return clip.volume;
  const [owner, id, field] = path.split(".") as [string, string, string];
  if (owner === "mask") {
    const mask = clip.masks.find((one) => one.id === id);
    return Number(mask?.[field as keyof typeof mask]) || 0;
  }
  const effect = clip.effects.find((one) => one.id === id);
  const usual = effectById(effect?.type ?? "")?.params.find(({ k }) => k === field)?.def;
  return effect?.params[field] ?? usual ?? 0;
}
