import type { KivoClip } from "../../model/records/clip.ts";
import { effectsStep } from "./effects.ts";
import { gradeStep } from "./grade/grade.ts";
import { keyStep } from "./key.ts";
import type { LookStep } from "./look-work.ts";

/** What is done to a clip's own picture, in this order, before its masks cut it and it is placed in the frame */
export const layerSteps: readonly LookStep[] = [keyStep, gradeStep, effectsStep];

/** What an adjustment clip does to the picture below it */
export const adjustmentSteps: readonly LookStep[] = [gradeStep, effectsStep];

/** Which programs a clip needs on the GPU: equal for clips that need the same ones; null for one without looks */
export function programsOf({ effects, grade, key, transIn }: KivoClip): string | null {
  const used = [
    ...effects.filter(({ enabled }) => enabled).map(({ type }) => type),
    ...(grade?.nodes ?? []).map(
      ({ kind, blur, sharpen, midDetail }) => `node ${kind} ${blur > 0 || !!sharpen || !!midDetail}`,
    ),
    ...(key?.enabled ? ["key"] : []),
    ...(transIn ? [`to ${transIn.type}`] : []),
  ];
  return used.length ? [...new Set(used)].sort().join() : null;
}
