/*
 * Names a step in a photo's history by comparing the edits before and after it. The first
 * difference decides, in the order crop, filters, adjustments, so a step that changes several of
 * these is named after the earliest. Adjustments are compared key by key through the table of
 * labels, which also supplies the words shown.
 */
import { isAlike } from "../../base/is-alike.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import { photoLooks } from "../../render/photo/looks.ts";
import type { PhotoEdits } from "./photo-edits.ts";

/**
 * A key without an entry here is passed over by the comparison; if nothing else changed, the step
 * is called "Edit".
 */
export const developValueLabels: { readonly [Key in keyof Adjustments]: string } = {
  exposure: "Exposure",
  contrast: "Contrast",
  highlights: "Highlights",
  shadows: "Shadows",
  whites: "Whites",
  blackPoint: "Blacks",
  brightness: "Brightness",
  temperature: "Temperature",
  tint: "Tint",
  vibrance: "Vibrance",
  saturation: "Saturation",
  texture: "Texture",
  clarity: "Clarity",
  dehaze: "Dehaze",
  sharpen: "Sharpening",
  denoise: "Noise reduction",
  vignette: "Vignette",
  grain: "Grain",
  fade: "Fade",
  grayscale: "Black & white",
  sepia: "Sepia",
  hue: "Hue",
  blur: "Blur",
  look: "Look",
  lookAmount: "Look strength",
  curves: "Tone curve",
  hsl: "Colour mixer",
  grade: "Colour grading",
  locals: "Masks",
};

/** Neutral at 100, all others at 0 */
const centredAtHundred: readonly string[] = ["contrast", "saturation", "brightness"];

/** What the history calls the step from one state of a photo's edits to the next. */
export function developHistoryLabel(before: PhotoEdits | undefined, after: PhotoEdits | undefined): string {
  if (!after) return "Reset";
  if (!isAlike(before?.crop, after.crop)) return cropLabel(before, after);
  if (!isAlike(before?.filters, after.filters)) return "LUT";
  // Defaults fill in both sides, so a missing value and one written out at its default count as
  // equal.
  const old: Adjustments = { ...defaultAdjustments(), ...before?.adjustments };
  const now: Adjustments = { ...defaultAdjustments(), ...after.adjustments };
  const keys = Object.keys({ ...old, ...now }) as (keyof Adjustments)[];
  const changed = keys.filter((key) => developValueLabels[key] && !isAlike(old[key], now[key]));
  if (!changed.length) return "Edit";
  if (changed.length > 3) return "Preset or paste";
  if (changed.length > 1) return changed.map((key) => developValueLabels[key]).join(", ");
  const [key] = changed;
  const value = now[key];
  if (key === "look") return `Look: ${photoLooks.find(({ id }) => id === value)?.name ?? "Original"}`;
  if (typeof value !== "number") return developValueLabels[key]!;
  // The label tells the new value, not the difference: contrast 92 gives -8, whatever it was
  // before.
  const shown = value - (centredAtHundred.includes(key) ? 100 : 0);
  return `${developValueLabels[key]} ${shown > 0 ? "+" : ""}${Math.round(shown)}`;
}

function cropLabel(before: PhotoEdits | undefined, { crop }: PhotoEdits): string {
  const old = before?.crop;
  // Both crops must exist. The width may shrink a little, as 1 to 0.99 with a turn of 2.5°, and
  // still count as straightening; from 0.02 on it is a crop.
  const isStraightened =
    old && crop && Math.abs(crop.angle - old.angle) > 0.01 && Math.abs(crop.w - old.w) < 0.02;
  return isStraightened ? `Straighten ${crop.angle.toFixed(1)}°` : "Crop";
}
