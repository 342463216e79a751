import type { ClipLabel, KivoClip } from "../../../model/records/clip.ts";

/** Labelled clips have these hues, in degrees, in place of their kind's. */
export const labelHues: Readonly<Record<ClipLabel, number>> = {
  red: 20,
  orange: 50,
  yellow: 95,
  green: 145,
  blue: 250,
  purple: 300,
};

/** Small signs behind a clip's name for what was done to it */
export function badgesOf(clip: KivoClip): readonly string[] {
  const { speed, reverse, freeze, effects, grade, key, masks, parent } = clip;
  return [
    speed !== 1 && `${Math.round(speed * 100)}%`,
    reverse && "◀",
    freeze && "freeze",
    effects.length > 0 && "fx",
    grade && "◐",
    key?.enabled && "key",
    masks.length > 0 && "mask",
    parent !== undefined && "child",
  ].filter((badge) => typeof badge === "string");
}

/** Whether two states of a clip look the same but for their place. Dragging many of them must not draw them anew. */
export function looksSame(a: KivoClip, b: KivoClip): boolean {
  if (a === b) return true;
  let fields = 0;
  for (const key in a) {
    if (key === "start" || key === "track" || key === "transIn") continue;
    if (a[key as keyof KivoClip] !== b[key as keyof KivoClip]) return false;
    fields++;
  }
  for (const key in b) if (key !== "start" && key !== "track" && key !== "transIn") fields--;
  return fields === 0;
}
