import { lerp } from "../../../base/maths.ts";
import { isBend } from "../living/pose-angles.ts";
import { mix, vec3 } from "../mesh/vectors.ts";
import type { PoseAdjust, SceneKeyframe, SceneTransform, Vector } from "../records/index.ts";
import { sceneEasing } from "./easing.ts";

/** What a key can set */
export type KeyValues = Omit<Partial<SceneKeyframe>, "id" | "time" | "easing">;

/** What the keys of a track, sorted by time, say for a time; each value is absent when no key near it has one. */
export function keyValuesAt(keys: readonly SceneKeyframe[], time: number): KeyValues {
  const [first, last] = [keys[0], keys.at(-1)];
  if (!first || !last) return {};
  if (time <= first.time) return first;
  if (time >= last.time) return last;
  const next = keys.findIndex((key) => key.time > time);
  const [from, to] = [keys[next - 1]!, keys[next]!];
  const part = (time - from.time) / Math.max(0.0001, to.time - from.time);
  return blendKeys(from, to, sceneEasing(part, from.easing));
}

function blendKeys(from: SceneKeyframe, to: SceneKeyframe, part: number): KeyValues {
  return {
    transform: blend(from.transform, to.transform, part, blendTransforms),
    pose: choose(from.pose, to.pose, part),
    poseAdjust: blend(from.poseAdjust, to.poseAdjust, part, blendAdjusts),
    petPose: choose(from.petPose, to.petPose, part),
    brightness: blend(from.brightness, to.brightness, part, lerp),
    lens: choose(from.lens, to.lens, part),
    timeOfDay: blend(from.timeOfDay, to.timeOfDay, part, lerp),
    fog: blend(from.fog, to.fog, part, lerp),
  };
}

function blend<Value>(
  from: Value | undefined,
  to: Value | undefined,
  part: number,
  between: (from: Value, to: Value, part: number) => Value,
): Value | undefined {
  return from === undefined || to === undefined ? (from ?? to) : between(from, to, part);
}

const choose = <Value>(from: Value | undefined, to: Value | undefined, part: number): Value | undefined =>
  part < 0.5 ? (from ?? to) : (to ?? from);

const blendTransforms = (from: SceneTransform, to: SceneTransform, part: number): SceneTransform => ({
  position: mix(from.position, to.position, part),
  rotation: turnBetween(from.rotation, to.rotation, part),
  scale: mix(from.scale, to.scale, part),
});

/** Each angle goes the short way round. */
const turnBetween = (from: Vector, to: Vector, part: number): Vector =>
  vec3(turned(from.x, to.x, part), turned(from.y, to.y, part), turned(from.z, to.z, part));

function turned(start: number, end: number, part: number): number {
  const way = (end - start) % 360;
  return start + (way > 180 ? way - 360 : way < -180 ? way + 360 : way) * part;
}

function blendAdjusts(from: PoseAdjust, to: PoseAdjust, part: number): PoseAdjust {
  const blended = { ...from } as Record<keyof PoseAdjust, number>;
  for (const key of Object.keys(from) as (keyof PoseAdjust)[])
    blended[key] = (isBend(key) ? lerp : turned)(from[key], to[key] ?? 0, part);
  return blended;
}
