import { newID } from "../../base/id.ts";
import type { ExportRow, WriteOrder, Writing } from "./job.ts";

export interface ExportFormat {
  /** The ending of its files */
  readonly id: string;
  readonly label: string;
  readonly mime: string;
  readonly quality?: boolean;
  readonly transparent?: boolean;
  /** Pixels that the format can count on one side */
  readonly longestSide?: number;
  /** Sharp at any size: it always has the artboard's own. */
  readonly vector?: boolean;
  /** A document: it can hold all artboards, each at its printed size, and takes no single layers. */
  readonly pages?: boolean;
  /** Draws and encodes one file of an export. */
  write(order: WriteOrder): Promise<Writing>;
}

/** One picture of any size, by the browser's encoder for this type */
const picture = (id: string, label: string, mime: string, more: Partial<ExportFormat>): ExportFormat => ({
  id,
  label,
  mime,
  ...more,
  write: async (order) =>
    (await import("./write-picture.ts")).writePicture(order, { mime, transparent: more.transparent }),
});

/** One line a format */
export const exportFormats: readonly ExportFormat[] = [
  picture("png", "PNG", "image/png", { transparent: true }),
  picture("jpg", "JPG", "image/jpeg", { quality: true, longestSide: 65_535 }),
  picture("webp", "WebP", "image/webp", { quality: true, transparent: true, longestSide: 16_383 }),
  {
    id: "svg",
    label: "SVG",
    mime: "image/svg+xml",
    transparent: true,
    vector: true,
    write: async (order) => (await import("./write-svg-file.ts")).writeSvgFile(order),
  },
  {
    id: "pdf",
    label: "PDF",
    mime: "application/pdf",
    pages: true,
    write: async (order) => (await import("./write-pdf.ts")).writePdf(order),
  },
];

export const exportFormat = (id: string): ExportFormat => exportFormats.find((format) => format.id === id)!;

export const exportScales = [0.5, 1, 1.5, 2, 3, 4] as const;

export const scaleSuffix = (scale: number): string => (scale === 1 ? "" : `@${scale}x`);

export function newExportRow(format = "png", scale = 1): ExportRow {
  return { id: newID(), format, scale, suffix: scaleSuffix(scale), quality: 92, transparent: false };
}
