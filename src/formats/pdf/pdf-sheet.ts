import type { Artboard } from "../../design/records/index.ts";
import { printTrimBox } from "../../design/sizes/print-geometry.ts";
import { numbers } from "./pdf-file.ts";

export interface PdfBox {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** The sheet of an artboard in points, 72 to the inch; y grows upwards from the bottom left corner. */
export interface PdfSheet {
  readonly width: number;
  readonly height: number;
  /** Between the artboard and the edge of the sheet, where crop marks stand */
  readonly margin: number;
  readonly pointsPerPixel: number;
  /** Where it is cut */
  readonly trim?: PdfBox;
  /** x of each fold */
  readonly folds: readonly number[];
}

const markMargin = 18;
const mark = { from: 3, to: 15, line: 0.4 };

/** Artboards without a print set-up are as large as on a screen, at 96 pixels to the inch. */
export const dotsPerInch = ({ print }: Artboard): number => print?.dpi || 96;

/** Pixels an inch of what has to be drawn for print */
const printResolution = 300;
/** Of a page that has more pixels only when it was made so */
const mostPixels = 48_000_000;

/** Pixels of what only a picture can show, for one of the artboard's, so that it prints sharply */
export function sharpScale(artboard: Artboard): number {
  const most = Math.sqrt(mostPixels / (artboard.width * artboard.height));
  return Math.max(1, Math.min(printResolution / dotsPerInch(artboard), most));
}

/** Print pages have enough pixels of their own, and those of a proof shall be few. Pages of points have too few. */
export const ownScale = (artboard: Artboard): number =>
  dotsPerInch(artboard) < 150 ? sharpScale(artboard) : 1;

export function pdfSheet(artboard: Artboard, marks: boolean): PdfSheet {
  const margin = marks ? markMargin : 0;
  const factor = 72 / dotsPerInch(artboard);
  const height = artboard.height * factor + 2 * margin;
  const printed = printTrimBox(artboard);
  return {
    width: artboard.width * factor + 2 * margin,
    height,
    margin,
    pointsPerPixel: factor,
    folds: (printed?.folds ?? []).map((x) => margin + x * factor),
    ...(printed && {
      trim: {
        x: margin + printed.trim.x * factor,
        y: height - margin - (printed.trim.y + printed.trim.h) * factor,
        w: printed.trim.w * factor,
        h: printed.trim.h * factor,
      },
    }),
  };
}

/** The boxes of a page: all of the sheet, what is printed, and what is left when it is cut. */
export function sheetBoxes({ width, height, margin, trim }: PdfSheet): string {
  const printed = numbers(margin, margin, width - margin, height - margin);
  const cut = trim ? numbers(trim.x, trim.y, trim.x + trim.w, trim.y + trim.h) : printed;
  return `/MediaBox [${numbers(0, 0, width, height)}] /BleedBox [${printed}] /TrimBox [${cut}]`;
}

/** Short lines in the margin at each cut, dashed ones at each fold; `colour` chooses the ink of lines. */
export function cropMarks({ width, height, margin, trim, folds }: PdfSheet, colour = "0 G"): string {
  if (!margin) return "";
  const cut = trim ?? { x: margin, y: margin, w: width - 2 * margin, h: height - 2 * margin };
  const ends = (side: number) => [
    [mark.from, mark.to],
    [side - mark.to, side - mark.from],
  ];
  const upright = (x: number) => ends(height).map(([a, b]) => `${numbers(x, a)} m ${numbers(x, b)} l S\n`);
  const level = (y: number) => ends(width).map(([a, b]) => `${numbers(a, y)} m ${numbers(b, y)} l S\n`);
  const cuts = [...[cut.x, cut.x + cut.w].flatMap(upright), ...[cut.y, cut.y + cut.h].flatMap(level)];
  const dashed = folds.length ? `[2 2] 0 d\n${folds.flatMap(upright).join("")}` : "";
  return `q ${colour} ${mark.line} w\n${cuts.join("")}${dashed}Q\n`;
}
