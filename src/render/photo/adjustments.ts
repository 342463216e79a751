/*
 * Develops a picture, or a band of rows cut from one, in place: first the grade for the whole,
 * then the blur, then each active local through its mask. Every step reads what the one before
 * left, so the rows to be worked on are found backwards, from the rows wanted at the end to the
 * wider ones that earlier steps have to supply. The reach functions add up the same widths for
 * callers that cut the bands.
 */
import type { Adjustments, LocalAdjustment, PixelPicture } from "../../design/records/index.ts";
import { blurPixels, blurReach } from "./blur.ts";
import { gradePixels } from "./grade-pixels.ts";
import { type Frame, framedFor, type GradePlan, gradePlan } from "./grade-plan.ts";
import { buildMaskField, skyReach } from "./mask-field.ts";

/**
 * Develops a picture in place. `scale`: picture pixels per artboard pixel, by which sizes meant in artboard
 * pixels are multiplied.
 */
export function applyAdjustments(
  picture: PixelPicture,
  adjustments: Adjustments,
  scale = 1,
  frame: Frame = { top: 0, height: picture.height },
): void {
  const { width } = picture;
  const plan = gradePlan(adjustments, width, frame.height, scale);
  // The locals come last and read their neighbours, so the blur has to deliver their reach as
  // well, and the grade the reach of the blur on top.
  const blurred = framedFor(frame, localsReach(adjustments.locals, width, frame.height, scale));
  gradePixels(picture, plan, plan.blur ? framedFor(blurred, blurReach(plan.blur)) : blurred);
  if (plan.blur) blurPixels(picture, plan.blur, picture.data, blurred.wanted);
  if (adjustments.locals?.length) applyLocalAdjustments(picture, adjustments.locals, scale, frame);
}

/** Each local is mixed in by its mask; a sky sees the picture as the locals before left it. */
export function applyLocalAdjustments(
  picture: PixelPicture,
  locals: readonly LocalAdjustment[],
  scale: number,
  frame: Frame = { top: 0, height: picture.height },
): void {
  const { data, width, height } = picture;
  const active = locals.filter(isActiveLocal);
  for (const [place, local] of active.entries()) {
    // Has to come before the grading below, which overwrites the pixels that the mask may be made
    // from.
    const mask = buildMaskField(local, width, height, data, frame);
    const plan = gradePlan(localRecord(local), width, frame.height, scale);
    // Only the locals still to come need extra rows; the last one gets by with the frame itself.
    const later = localsReach(active.slice(place + 1), width, frame.height, scale);
    gradePixels(picture, plan, framedFor(frame, later), mask);
  }
}

/**
 * A local counts contrast and saturation from 0, a plan from 100: -20 becomes 80. `adj` has to be
 * there, which `isActiveLocal` makes sure of beforehand.
 */
const localRecord = ({ adj }: LocalAdjustment): Adjustments => ({
  ...adj,
  contrast: 100 + (adj.contrast ?? 0),
  saturation: 100 + (adj.saturation ?? 0),
});

/**
 * A missing `on` counts as on. Settings that are all 0 make a local inactive, and it then adds no
 * reach either.
 */
const isActiveLocal = ({ on, adj }: LocalAdjustment): boolean =>
  on !== false && Object.values(adj ?? {}).some(Boolean);

/** Rows above and below a band that change what the band becomes. */
export function adjustmentReach(
  adjustments: Adjustments,
  width: number,
  height: number,
  scale: number,
): number {
  const plan = gradePlan(adjustments, width, height, scale);
  const blur = plan.blur ? blurReach(plan.blur) : 0;
  return detailReach(plan) + blur + localsReach(adjustments.locals, width, height, scale);
}

const localsReach = (
  locals: readonly LocalAdjustment[] = [],
  width: number,
  height: number,
  scale: number,
): number =>
  locals.filter(isActiveLocal).reduce((sum, local) => {
    // Reaches add up along the chain: locals of 3 and 5 rows need 8. Within one local the mask and
    // the detail read the same pixels, so the larger of the two is enough.
    const own = detailReach(gradePlan(localRecord(local), width, height, scale));
    return sum + Math.max(own, local.kind === "sky" ? 2 * skyReach(width) : 0);
  }, 0);

const detailReach = ({ detail }: GradePlan): number =>
  Math.max(...Object.values(detail).map(({ amount, radius }) => (amount ? Math.round(radius) : 0)));
