import type { Adjustments, LocalAdjustment, PixelPicture } from "../../design/records/index.ts";
import { blurPixels } from "./blur.ts";
import { type Frame, gradePlan } from "./grade-plan.ts";
import { buildMaskField } from "./mask-field.ts";
import { plainGrade } from "./plain-grade.ts";

/**
 * Develops a picture in place. `scale`: picture pixels per artboard pixel, by which sizes meant in artboard
 * pixels are multiplied.
 */
export function applyAdjustments(picture: PixelPicture, adjustments: Adjustments, scale = 1): void {
  const frame = { top: 0, height: picture.height };
  const plan = gradePlan(adjustments, picture.width, frame.height, scale);
  plainGrade(picture, plan, frame);
  if (plan.blur) picture.data.set(blurPixels(picture, plan.blur));
  if (adjustments.locals?.length) applyLocalAdjustments(picture, adjustments.locals, scale, frame);
}

/** Each local grades a copy and mixes it in by its mask; a sky sees the picture as the locals before left it. */
export function applyLocalAdjustments(
  picture: PixelPicture,
  locals: readonly LocalAdjustment[],
  scale: number,
  frame: Frame = { top: 0, height: picture.height },
): void {
  const { data, width, height } = picture;
  for (const local of locals) {
    if (local.on === false || !Object.values(local.adj).some(Boolean)) continue;
    const copy = { data: data.slice(), width, height };
    plainGrade(copy, gradePlan(localRecord(local), width, frame.height, scale), frame);
    const field = buildMaskField(local, width, height, data, frame);
    for (let i = 0; i < field.length; i++) {
      const weight = field[i]!;
      if (!weight) continue;
      for (let at = i * 4; at < i * 4 + 3; at++) data[at] = data[at]! + (copy.data[at]! - data[at]!) * weight;
    }
  }
}

export const localRecord = ({ adj }: LocalAdjustment): Adjustments => ({
  ...adj,
  contrast: 100 + (adj.contrast ?? 0),
  saturation: 100 + (adj.saturation ?? 0),
});
