import { effectsStep } from "./effects.ts";
import type { LookStep, LookWork } from "./look-work.ts";

/** What is done to a clip's own picture, in this order, before its masks cut it and it is placed in the frame */
export const layerSteps: readonly LookStep[] = [effectsStep];

/** What an adjustment clip does to the picture below it */
export const adjustmentSteps: readonly LookStep[] = [effectsStep];

/** Where a clip's masks let its picture through, in the red channel; null for a clip without masks */
export const maskOf: ((work: LookWork, w: number, h: number) => WebGLTexture | null) | null = null;
