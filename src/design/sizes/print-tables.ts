import type { PrintSpec, PrintUnit } from "../records/index.ts";

export interface PrintSize {
  readonly id: string;
  readonly name: string;
  readonly w: number;
  readonly h: number;
  readonly unit: PrintUnit;
}

/** Width and height in pixels */
export type DigitalSize = Omit<PrintSize, "unit">;

export const trimSizes: readonly PrintSize[] = [
  { id: "5x8", name: "5 × 8 in", w: 5, h: 8, unit: "in" },
  { id: "5.25x8", name: "5.25 × 8 in", w: 5.25, h: 8, unit: "in" },
  { id: "5.5x8.5", name: "5.5 × 8.5 in (digest)", w: 5.5, h: 8.5, unit: "in" },
  { id: "6x9", name: "6 × 9 in (US trade)", w: 6, h: 9, unit: "in" },
  { id: "6.14x9.21", name: "6.14 × 9.21 in (royal)", w: 6.14, h: 9.21, unit: "in" },
  { id: "7x10", name: "7 × 10 in", w: 7, h: 10, unit: "in" },
  { id: "8x10", name: "8 × 10 in", w: 8, h: 10, unit: "in" },
  { id: "8.5x8.5", name: "8.5 × 8.5 in (square)", w: 8.5, h: 8.5, unit: "in" },
  { id: "8.5x11", name: "8.5 × 11 in", w: 8.5, h: 11, unit: "in" },
  { id: "a5", name: "A5 · 148 × 210 mm", w: 148, h: 210, unit: "mm" },
  { id: "b-format", name: "B-format · 129 × 198 mm", w: 129, h: 198, unit: "mm" },
  { id: "demy", name: "Demy · 138 × 216 mm", w: 138, h: 216, unit: "mm" },
  { id: "royal", name: "Royal · 156 × 234 mm", w: 156, h: 234, unit: "mm" },
];

export const printProducts: readonly PrintSize[] = [
  { id: "bookmark", name: "Bookmark", w: 2, h: 6, unit: "in" },
  { id: "postcard", name: "Postcard · swag card", w: 4, h: 6, unit: "in" },
  { id: "business-card", name: "Business card", w: 3.5, h: 2, unit: "in" },
  { id: "bookplate", name: "Bookplate · signed sticker", w: 3, h: 4, unit: "in" },
  { id: "flyer", name: "Flyer · A5", w: 148, h: 210, unit: "mm" },
  { id: "poster-a3", name: "Poster · A3", w: 297, h: 420, unit: "mm" },
  { id: "poster-11x17", name: "Poster · 11 × 17 in", w: 11, h: 17, unit: "in" },
  { id: "sticker-sheet", name: "Sticker sheet · 8.5 × 11 in", w: 8.5, h: 11, unit: "in" },
];

export const digitalCoverSizes: readonly DigitalSize[] = [
  { id: "ebook", name: "eBook cover · 1600 × 2560", w: 1600, h: 2560 },
  { id: "audiobook", name: "Audiobook cover · 3000 × 3000", w: 3000, h: 3000 },
];

/** Inches a page */
export const paperThickness: Record<
  NonNullable<PrintSpec["printer"]>,
  Record<NonNullable<PrintSpec["paper"]>, number>
> = {
  kdp: { white: 0.002252, cream: 0.0025, colour: 0.002347 },
  ingram: { white: 0.002252, cream: 0.0025, colour: 0.0025 },
};
