import { troubleText } from "../../design/design-summary.ts";
import { activeArtboard } from "../../design/document.ts";
import { ownPages } from "../../design/own-pages.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { drawPage } from "../page-drawing/draw-page.ts";
import { preparePrintTables, printConditionById } from "../print-colour/index.ts";
import { blendsOfLight, plainColour } from "./pdf-colours.ts";
import { dotsPerInch, pdfSheet, sharpScale } from "./pdf-sheet.ts";
import { createVectorPdf } from "./write-vector-pdf.ts";

export interface PrintPdfSpec {
  /** The id of a print condition */
  readonly profile: string;
  /** "x1a": nothing is see-through; "cmyk" keeps transparency */
  readonly standard: "x1a" | "cmyk";
  readonly marks: boolean;
  /** Trim at the print set-up's cut, not at the edge of the artboard */
  readonly bleed: boolean;
  readonly boards: "all" | "active";
}

/** Every artboard as a page in the inks of a press. Warnings are sentences for the user. */
export async function printPdf(
  design: Design,
  images: ImageCache,
  title: string,
  spec: PrintPdfSpec,
): Promise<{ blob: Blob; warnings: string[] }> {
  const condition = printConditionById(spec.profile);
  void preparePrintTables(condition);
  const boards = spec.boards === "all" ? ownPages(design.artboards) : [activeArtboard(design)];
  const strict = spec.standard === "x1a";
  const swatches = design.colorSwatches ?? [];
  const pdf = createVectorPdf({ condition, swatches, strict });
  const warnings: string[] = [];
  const troubled = new Set<string>();
  for (const artboard of boards) {
    const scale = sharpScale(artboard);
    const {
      primitives,
      flattened,
      pictured = [],
    } = await drawPage(design, artboard, images, {
      scale,
      // Where nothing may be see-through, nothing is left to the press to blend.
      ...(strict ? { opaque: true } : { unlikeBlends: blendsOfLight }),
      solidPaints: true,
      onProblem: ({ layerID }) => troubled.add(layerID),
    });
    if (strict && flattened.length)
      warnings.push(flatWarning(artboard, Math.round(scale * dotsPerInch(artboard))));
    warnings.push(...lostInks(design, [...flattened, ...pictured]), ...mixedRamps(design, artboard));
    const { trim: _trim, ...uncut } = pdfSheet(artboard, spec.marks);
    const sheet = spec.bleed ? pdfSheet(artboard, spec.marks) : { ...uncut, folds: [] };
    await pdf.addPage(artboard, sheet, primitives);
  }
  const blob = await pdf.finish(title);
  if (troubled.size) warnings.unshift(troubleText(design, troubled));
  warnings.push(`Separated for ${condition.name.toLowerCase()} (${condition.outputCondition}).`);
  return { blob, warnings: [...new Set(warnings)] };
}

const flatWarning = ({ name }: Artboard, ppi: number): string =>
  `“${name}” has see-through effects, so it was flattened to a ${ppi} ppi CMYK picture (PDF/X-1a allows no transparency).`;

/** Inks of their own in gradients, whose colours run into those of other plates */
function mixedRamps({ colorSwatches = [] }: Design, artboard: Artboard): string[] {
  const painted = artboard.layers.filter(({ hidden }) => !hidden);
  const ramps = painted.flatMap(({ fillGradient, appearance = [] }) => [
    fillGradient,
    ...appearance.map(({ gradient }) => gradient),
  ]);
  const used = new Set(ramps.flatMap((ramp) => ramp?.stops ?? []).map(({ color }) => plainColour(color)));
  return colorSwatches
    .filter(({ spot, color }) => spot && used.has(plainColour(color)))
    .map(({ name }) => `Gradients with the ink “${name}” print as a mix of the four others.`);
}

/** Inks of their own that ended in a picture: the print shop would miss their plate. */
function lostInks({ colorSwatches = [] }: Design, flattened: readonly Layer[]): string[] {
  const used = JSON.stringify(flattened).toLowerCase();
  return colorSwatches
    .filter(({ spot, color }) => spot && used.includes(color.toLowerCase()))
    .map(
      ({ name }) =>
        `What is flattened of the ink “${name}” prints as a mix of the four others, not on a plate of its own.`,
    );
}
