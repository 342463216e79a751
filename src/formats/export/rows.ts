import { newID } from "../../base/id.ts";

export interface ExportFormat {
  readonly id: "png" | "jpg" | "webp" | "pdf";
  readonly label: string;
  readonly mime: string;
  readonly quality?: boolean;
  readonly transparent?: boolean;
  /** Pixels that the format can count on one side */
  readonly longestSide?: number;
}

/** One line a format; its id is the ending of its files. */
export const exportFormats: readonly ExportFormat[] = [
  { id: "png", label: "PNG", mime: "image/png", transparent: true },
  { id: "jpg", label: "JPG", mime: "image/jpeg", quality: true, longestSide: 65_535 },
  {
    id: "webp",
    label: "WebP",
    mime: "image/webp",
    quality: true,
    transparent: true,
    longestSide: 16_383,
  },
  { id: "pdf", label: "PDF", mime: "application/pdf" },
];

export const exportFormat = (id: ExportFormat["id"]): ExportFormat =>
  exportFormats.find((format) => format.id === id)!;

export const exportScales = [0.5, 1, 1.5, 2, 3, 4] as const;

/** One output format of an export: every chosen artboard comes out once for each row. */
export interface ExportRow {
  readonly id: string;
  readonly format: ExportFormat["id"];
  readonly scale: number;
  /** Pixels, in place of the scale */
  readonly width?: number;
  /** Stands behind the name of each file */
  readonly suffix: string;
  /** Percent */
  readonly quality: number;
  readonly transparent: boolean;
}

export const scaleSuffix = (scale: number): string => (scale === 1 ? "" : `@${scale}x`);

export function newExportRow(format: ExportFormat["id"] = "png", scale = 1): ExportRow {
  return { id: newID(), format, scale, suffix: scaleSuffix(scale), quality: 92, transparent: false };
}
