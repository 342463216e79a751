import { effectsStep } from "./effects.ts";
import { gradeStep } from "./grade/grade.ts";
import { keyStep } from "./key.ts";
import type { LookStep } from "./look-work.ts";

/** What is done to a clip's own picture, in this order, before its masks cut it and it is placed in the frame */
export const layerSteps: readonly LookStep[] = [keyStep, gradeStep, effectsStep];

/** What an adjustment clip does to the picture below it */
export const adjustmentSteps: readonly LookStep[] = [gradeStep, effectsStep];
