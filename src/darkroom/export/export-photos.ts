/*
 * Turns an export order into one action batch and its outcome into a line of text. The output
 * place is asked for first, so a cancelled choice ends everything before a photo is opened. The
 * batch then saves through that place, and finish is called once the batch has ended.
 */
import { dayOf } from "../../base/date-and-time.ts";
import { runActionBatch } from "../../photo/actions/batch.ts";
import { openOutputPlace } from "../../photo/actions/save-outputs.ts";
import { type Action, type ActionStep, newActionStep } from "../../photo/actions/steps.ts";
import { openLibraryPhoto } from "../../photo/edits/photo-design.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { isGiant, longestDeveloped } from "../photos/previews.ts";
import type { ExportPreset } from "./export-presets.ts";

export interface ExportOrder {
  readonly photos: readonly PhotoRecord[];
  readonly preset: ExportPreset;
  /** Runs before; its own exports drop out. */
  readonly action?: Action | undefined;
  readonly watermark: string;
  readonly onProgress: (done: number, total: number, label: string) => void;
}

/** Writes the developed photos into a new folder. Answers what became of them, or null when no place was chosen. */
export async function exportPhotos(order: ExportOrder): Promise<string | null> {
  const { photos, onProgress } = order;
  const place = await openOutputPlace(`Vemble photos ${dayOf(new Date())}`);
  if (!place) return null;
  const { failed, warnings } = await runActionBatch({
    items: photos.map((photo) => ({
      name: photo.name,
      // Each photo is opened only when the batch calls its load, not while the list of items is
      // built.
      load: async () => ({ doc: await openLibraryPhoto(photo, false), warnings: warningsOf(photo) }),
    })),
    action: { steps: exportSteps(order) },
    save: place.save,
    onProgress,
  });
  // Zero failures give 0, which the filter drops. With two failures and no warnings, "2 failed."
  // follows the text from finish.
  return [await place.finish(), failed.length && `${failed.length} failed.`, ...warnings]
    .filter(Boolean)
    .join(" ");
}

const warningsOf = (photo: PhotoRecord): string[] =>
  isGiant(photo)
    ? [`${photo.name} was made from a copy of ${longestDeveloped.toLocaleString("en")} px on its long side.`]
    : [];

function exportSteps({
  preset,
  action,
  watermark,
}: Pick<ExportOrder, "preset" | "action" | "watermark">): ActionStep[] {
  // A watermark of nothing but spaces counts as none.
  const text = watermark.trim();
  const mark = newActionStep("watermark", {
    text,
    position: "br",
    size: 3,
    opacity: 0.75,
    color: "#ffffff",
    font: "Inter",
  });
  // The order matters: the mark goes onto what the action has made, and the preset's export comes
  // last, as the only one.
  return [
    ...(action?.steps.filter(({ type }) => type !== "export") ?? []),
    ...(text ? [mark] : []),
    preset.step,
  ];
}
