import type { Adjustments } from "../../design/records/index.ts";
import type { PhotoSize } from "./crop.ts";
import { editsForPhoto, type PhotoEdits, tidyEdits } from "./photo-edits.ts";

export type SyncGroupID =
  | "wb"
  | "tone"
  | "presence"
  | "curve"
  | "mixer"
  | "grading"
  | "detail"
  | "effects"
  | "look"
  | "masks"
  | "crop";

export interface DevelopSyncGroup {
  readonly id: SyncGroupID;
  readonly label: string;
  readonly keys: readonly (keyof Adjustments)[];
  /** Ticked at first */
  readonly on: boolean;
}

const group = (
  id: SyncGroupID,
  label: string,
  keys: readonly (keyof Adjustments)[],
  on = true,
): DevelopSyncGroup => ({ id, label, keys, on });

/** What one photo may take from another; "look" also takes all filters, "crop" the crop. */
export const developSyncGroups: readonly DevelopSyncGroup[] = [
  group("wb", "White balance", ["temperature", "tint"]),
  group("tone", "Exposure & tone", [
    "exposure",
    "contrast",
    "highlights",
    "shadows",
    "whites",
    "blackPoint",
    "brightness",
  ]),
  group("presence", "Presence (texture, clarity, dehaze, vibrance, saturation)", [
    "texture",
    "clarity",
    "dehaze",
    "vibrance",
    "saturation",
    "hue",
  ]),
  group("curve", "Tone curve", ["curves"]),
  group("mixer", "Colour mixer", ["hsl"]),
  group("grading", "Colour grading", ["grade"]),
  group("detail", "Sharpening & noise reduction", ["sharpen", "denoise", "blur"]),
  group("effects", "Effects (vignette, grain, fade, B&W, sepia)", [
    "vignette",
    "grain",
    "fade",
    "grayscale",
    "sepia",
  ]),
  group("look", "Look & LUT", ["look", "lookAmount"]),
  group("masks", "Masks", ["locals"], false),
  group("crop", "Crop & straighten", [], false),
];

/** The photo's edits with those groups taken from another photo, `from`, also where that has nothing */
export function mergeEditsByGroups(
  target: PhotoEdits | undefined,
  source: PhotoEdits | undefined,
  groups: readonly SyncGroupID[],
  photo: PhotoSize,
  from: PhotoSize = photo,
): PhotoEdits | undefined {
  const keys = developSyncGroups.filter(({ id }) => groups.includes(id)).flatMap((each) => each.keys);
  const merged: Record<string, unknown> = { ...target?.adjustments };
  for (const key of keys) {
    const value = source?.adjustments?.[key];
    if (value === undefined) delete merged[key];
    else merged[key] = value;
  }
  const adjustments = keys.length ? (merged as Adjustments) : target?.adjustments;
  const takesCrop = groups.includes("crop");
  return editsForPhoto(
    tidyEdits({
      adjustments: adjustments && Object.keys(adjustments).length ? adjustments : undefined,
      filters: (groups.includes("look") ? source : target)?.filters,
      crop: (takesCrop ? source : target)?.crop,
    }),
    photo,
    takesCrop ? from : photo,
  );
}
