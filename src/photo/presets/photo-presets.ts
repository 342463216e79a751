import { isRecord, needing, number, readFields, record } from "../../base/field.ts";
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments, ColourGrade } from "../../design/records/index.ts";
import type { PhotoSize } from "../edits/crop.ts";
import { editsForPhoto, type PhotoEdits, tidyEdits } from "../edits/photo-edits.ts";
import { readEdits } from "../edits/read-edits.ts";

/** Edits that any photo may get: what belongs to one picture, such as its crop, isn't among them. */
export type LookEdits = Omit<PhotoEdits, "crop">;

export interface PhotoPreset extends LookEdits {
  readonly name: string;
  readonly adjustments: Adjustments;
}

export const colourGradePresets: readonly { readonly name: string; readonly grade: ColourGrade }[] = [
  {
    name: "Teal & orange",
    grade: {
      shadows: { h: 190, s: 34 },
      mids: { h: 30, s: 8 },
      highlights: { h: 35, s: 30 },
      blending: 55,
    },
  },
  {
    name: "Warm film",
    grade: {
      shadows: { h: 210, s: 14 },
      mids: { h: 38, s: 14 },
      highlights: { h: 45, s: 22, l: 4 },
      blending: 60,
    },
  },
  {
    name: "Moody blue",
    grade: {
      shadows: { h: 220, s: 38, l: -8 },
      mids: { h: 210, s: 12 },
      highlights: { h: 200, s: 10 },
      blending: 45,
    },
  },
  {
    name: "Rose gold",
    grade: { shadows: { h: 320, s: 18 }, highlights: { h: 30, s: 28, l: 5 }, blending: 60 },
  },
  {
    name: "Forest",
    grade: {
      shadows: { h: 150, s: 28, l: -6 },
      mids: { h: 90, s: 10 },
      highlights: { h: 50, s: 16 },
      blending: 50,
    },
  },
  {
    name: "Faded pastel",
    grade: { shadows: { h: 260, s: 16, l: 14 }, highlights: { h: 340, s: 14, l: 6 }, blending: 70 },
  },
];

const presetsKey = "vemble-photo-presets-v1";
const copiedKey = "vemble-photo-copied-v1";
export const mostPresets = 40;

/** The newest first */
export function loadPhotoPresets(): readonly PhotoPreset[] {
  const stored = readStoredJson<unknown>(presetsKey, []);
  if (!Array.isArray(stored)) return [];
  return stored.flatMap((entry: unknown) => {
    if (!isRecord(entry) || typeof entry.name !== "string") return [];
    const { adjustments = defaultAdjustments(), filters } = readEdits(entry) ?? {};
    return [{ name: entry.name, adjustments, ...(filters && { filters }) }];
  });
}

/** Takes the place of a preset of that name, and never of another. Answers whether there was room for it. */
export function savePhotoPreset(name: string, { adjustments, filters }: LookEdits): boolean {
  const { locals: _, ...look } = adjustments ?? defaultAdjustments();
  const others = loadPhotoPresets().filter((preset) => preset.name !== name);
  const preset: PhotoPreset = { name, adjustments: look, ...(filters?.length && { filters }) };
  return others.length < mostPresets && writeStoredJson(presetsKey, [preset, ...others]);
}

export function deletePhotoPreset(name: string): boolean {
  return writeStoredJson(
    presetsKey,
    loadPhotoPresets().filter((preset) => preset.name !== name),
  );
}

/** Edits of a photo, with its size where they have a crop: elsewhere that would be of another shape */
export interface CopiedEdits extends PhotoEdits {
  readonly from?: PhotoSize;
}

const sizeOf = needing(
  ["width", "height"],
  record({ width: number(1, Infinity), height: number(1, Infinity) }),
);

/**
 * Keeps a photo's edits, masks included, for other photos and other windows: from a design without a crop. Answers
 * whether storage took them.
 */
export const copyPhotoEdits = (edits: CopiedEdits = {}): boolean => writeStoredJson(copiedKey, edits);

/** Null when nothing was copied; the edits of an untouched photo are an empty record. */
export function copiedPhotoEdits(): CopiedEdits | null {
  const stored = readStoredJson<unknown>(copiedKey, null);
  return isRecord(stored) ? { ...readEdits(stored), ...readFields(stored, { from: sizeOf }) } : null;
}

/** The copied edits for another photo, which keeps its own crop when none was copied. */
export const pastedEdits = (
  copied: CopiedEdits,
  own: PhotoEdits | undefined,
  photo: PhotoSize,
): PhotoEdits | undefined =>
  editsForPhoto(
    tidyEdits({ ...copied, crop: copied.crop ?? own?.crop }),
    photo,
    copied.crop ? copied.from : photo,
  );
