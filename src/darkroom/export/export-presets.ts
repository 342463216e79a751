/*
 * Lists the ready-made export choices, each with its texts for the sheet and a complete export
 * step that can end an action.
 */
import { type ActionStep, newActionStep } from "../../photo/actions/steps.ts";

export interface ExportPreset {
  readonly id: string;
  readonly label: string;
  readonly note: string;
  readonly step: ActionStep;
}

type ExportFields = Parameters<typeof newActionStep<"export">>[1];

/**
 * The preset's fields are spread last and win over the defaults: "web" replaces longEdge 0 with
 * 2048, "full" keeps it. The fixed step id stands after newActionStep's result, so it replaces
 * whatever id that has.
 */
const preset = (id: string, label: string, note: string, fields: ExportFields): ExportPreset => ({
  id,
  label,
  note,
  step: { ...newActionStep("export", { suffix: "", longEdge: 0, ...fields }), id: "export" },
});

export const exportPresets: readonly ExportPreset[] = [
  preset("full", "Full size JPEG", "Highest quality, every pixel", { format: "jpg", quality: 95 }),
  preset("web", "Web (2048 px)", "Websites, newsletters, Plimsa", {
    format: "jpg",
    quality: 85,
    longEdge: 2048,
    suffix: "-web",
  }),
  preset("insta", "Instagram (1080 px)", "Sharp in the feed", {
    format: "jpg",
    quality: 90,
    longEdge: 1080,
    suffix: "-ig",
  }),
  preset("webp", "WebP (2560 px)", "Small files for the web", {
    format: "webp",
    quality: 82,
    longEdge: 2560,
  }),
  preset("png", "PNG (full size)", "Lossless, for print and editing", { format: "png", quality: 100 }),
];
