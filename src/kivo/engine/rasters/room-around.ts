import type { KivoClip } from "../../model/records/clip.ts";
import { effectPath } from "../../model/records/keyframe.ts";

/** The parameters whose sum is how far an effect carries light or shade beyond what it is done to */
const reaching: { readonly [effect: string]: readonly string[] } = {
  blur: ["radius"],
  bokeh: ["radius"],
  tilt: ["radius"],
  dirblur: ["length"],
  shadow: ["distance", "blur"],
  stroke: ["width"],
  glow: ["radius"],
  halation: ["radius"],
  streaks: ["length"],
};

/** A soft edge ends a little beyond its radius. */
const softEnd = 1.2;
/** The blur with which clips come and go */
const animatedBlur = 40;

/**
 * Project pixels that have to stay free around a drawn clip, or its glow would be cut off. The same for all its frames:
 * a clip whose picture grows would shift.
 */
export function roomAround({ effects, keys, anim }: KivoClip): number {
  const comesSoftly = anim?.in === "blur" || anim?.out === "blur";
  let room = comesSoftly ? animatedBlur : 0;
  for (const { id, type, enabled, params } of effects) {
    if (!enabled || !Object.hasOwn(reaching, type)) continue;
    for (const name of reaching[type])
      room += Math.max(params[name] ?? 0, ...(keys[effectPath(id, name)] ?? []).map((key) => key.v));
  }
  return Math.ceil(room * softEnd);
}
