/*
 * Turns a print specification into pixel sizes, cover positions, guides and a label. Lengths
 * arrive in the unit of the specification, are worked with in inches and become whole pixels by
 * way of the dpi; an eBook differs, as its trim size is in pixels already. `coverWrapLayout` is
 * the common source for a cover: sheet size, guides and trim box are all read from it and so
 * agree. The guides of a single page are measured inward from the edges of the artboard instead.
 */
import { roundTo } from "../../base/maths.ts";
import type { Artboard, PrintSpec, PrintUnit, Rect } from "../records/index.ts";
import { paperThickness } from "./print-tables.ts";

/** Inches */
const safeMargin = 0.25;
/**
 * The thickness of one board, the margin folded round it and the width of the strip beside the
 * spine.
 */
const hardcover = { board: 0.1, wrap: 0.625, hinge: 0.4 };
const barcodeSize = { w: 2, h: 1.2 };

export const inchesToUnit = (value: number, unit: PrintUnit): number =>
  unit === "mm" ? value * 25.4 : value;

const toInches = (value: number, unit: PrintUnit): number => (unit === "mm" ? value / 25.4 : value);

/** Inches */
export function spineWidth(
  pages: number,
  paper: PrintSpec["paper"] = "cream",
  printer: PrintSpec["printer"] = "kdp",
  binding: PrintSpec["binding"] = "paperback",
): number {
  // Page counts are rounded and negative ones count as 0. A hardcover adds both boards, 0.2 inches
  // in all, even without pages.
  const block = Math.max(0, Math.round(pages)) * paperThickness[printer][paper];
  return binding === "hardcover" ? block + 2 * hardcover.board : block;
}

/** Printers put no text on thinner spines. */
export const spineFitsText = (pages: number): boolean => pages >= 80;

/**
 * A stored spine wins over the computed one, even if it is 0. It is read as inches, also when the
 * unit of the specification is mm.
 */
const spineOf = (spec: PrintSpec): number =>
  spec.spine ?? spineWidth(spec.pages ?? 0, spec.paper, spec.printer, spec.binding);

export function pagePixelSize(spec: PrintSpec): { width: number; height: number; bleed: number } {
  const bleed = spec.kind === "ebook" ? 0 : toInches(spec.bleed, spec.unit);
  // Bleed is added unrounded on both sides. A trim of 6 in with 0.125 in bleed at 300 dpi gives
  // 1875 px, while the bleed returned on its own rounds from 37.5 to 38.
  const pixels = (trim: number) => Math.round((toInches(trim, spec.unit) + 2 * bleed) * spec.dpi);
  return { width: pixels(spec.trimW), height: pixels(spec.trimH), bleed: Math.round(bleed * spec.dpi) };
}

export function printPixelSize(spec: PrintSpec): { width: number; height: number } {
  // Neither unit nor dpi plays a part here, because the trim size is a pixel count.
  if (spec.kind === "ebook") return { width: Math.round(spec.trimW), height: Math.round(spec.trimH) };
  const { width, height } = spec.kind === "cover-wrap" ? coverWrapLayout(spec) : pagePixelSize(spec);
  return { width, height };
}

export interface CoverPanel {
  readonly x: number;
  readonly w: number;
}

/** Back, spine and front on one sheet, in whole pixels. */
export interface CoverWrapLayout {
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /** What folds round the boards of a hardcover, else 0 */
  readonly wrap: number;
  readonly back: CoverPanel;
  readonly spine: CoverPanel;
  readonly front: CoverPanel;
  readonly trim: Rect;
  /**
   * The margin to keep free inside each cover, in pixels; it also sets the barcode off from the
   * spine and the lower edge.
   */
  readonly safe: number;
  readonly barcode: Rect;
  /**
   * Present only for a hardcover.
   */
  readonly hinge?: number;
}

/** Every length is rounded on its own, so the panels need not add up exactly to the trim. */
export function coverWrapLayout(spec: PrintSpec): CoverWrapLayout {
  const pixels = (inches: number) => Math.round(inches * spec.dpi);
  const hard = spec.binding === "hardcover";
  const width = toInches(spec.trimW, spec.unit);
  const height = toInches(spec.trimH, spec.unit);
  const spine = spineOf(spec);
  // A hardcover has the wrap in place of bleed, so its `spec.bleed` is ignored. Only one of the
  // two is ever added to `edge`.
  const bleed = hard ? 0 : toInches(spec.bleed, spec.unit);
  const wrap = hard ? hardcover.wrap : 0;
  const edge = bleed + wrap;

  const safe = pixels(safeMargin);
  const back = { x: pixels(edge), w: pixels(width) };
  const barcode = { w: pixels(barcodeSize.w), h: pixels(barcodeSize.h) };
  // A paperback of 6 by 9 in with 0.125 in bleed and a 0.5 in spine at 300 dpi makes a sheet of
  // 3825 by 2775 px. The back starts at 38, the spine at 1838 and the front at 1988; the barcode
  // lands at (1163, 2303), 75 px short of the spine and of the lower trim.
  return {
    width: pixels(2 * edge + 2 * width + spine),
    height: pixels(2 * edge + height),
    bleed: pixels(bleed),
    wrap: pixels(wrap),
    back,
    spine: { x: pixels(edge + width), w: pixels(spine) },
    front: { x: pixels(edge + width + spine), w: pixels(width) },
    trim: { x: pixels(edge), y: pixels(edge), w: pixels(2 * width + spine), h: pixels(height) },
    safe,
    barcode: {
      x: back.x + back.w - safe - barcode.w,
      y: pixels(edge + height) - safe - barcode.h,
      ...barcode,
    },
    ...(hard ? { hinge: pixels(hardcover.hinge) } : {}),
  };
}

/** Artboard pixels */
export interface PrintGuide extends Rect {
  readonly kind: "trim" | "spine" | "safe" | "barcode" | "hinge" | "wrap";
  readonly label?: string;
}

/** A sheet of that many pixels without bleed: it comes out of a printer at the size that it was made for. */
export function sheetOfPaper(width: number, height: number, dpi = 300, unit: PrintUnit = "in"): PrintSpec {
  // Two decimals in the chosen unit: 1800 px at 300 dpi are 6 in or 152.4 mm.
  const length = (pixels: number) => roundTo((pixels / dpi) * (unit === "in" ? 1 : 25.4), 2);
  return { kind: "page", unit, dpi, trimW: length(width), trimH: length(height), bleed: 0 };
}

type PrintedArtboard = Pick<Artboard, "width" | "height" | "print">;

/**
 * The result is empty for an artboard without a print specification, for an eBook and for a page
 * without bleed.
 */
export function printGuides(artboard: PrintedArtboard): PrintGuide[] {
  const spec = artboard.print;
  if (spec?.kind === "cover-wrap") return coverGuides(artboard, spec);
  // A sheet without bleed ends where it is cut.
  if (spec?.kind !== "page" || !spec.bleed) return [];
  // The safe frame is inset by bleed and margin together: at 300 dpi with 0.125 in bleed, 38 + 38
  // = 76 px from the edge of the sheet.
  const { bleed } = pagePixelSize(spec);
  // Small pieces have half the margin of a book cover.
  const safe = bleed + Math.round(safeMargin * spec.dpi * 0.5);
  return [
    { kind: "trim", ...insetRect(artboard, bleed), label: "Trim" },
    { kind: "safe", ...insetRect(artboard, safe) },
  ];
}

/**
 * Positions come from the specification, not from the artboard, whose size is used only for the
 * frame of the wrap.
 */
function coverGuides(artboard: PrintedArtboard, spec: PrintSpec): PrintGuide[] {
  const { trim, spine, back, front, safe, barcode, hinge, wrap } = coverWrapLayout(spec);
  // Spine and hinges run the height of the trim and leave out bleed or wrap.
  const strip = { y: trim.y, h: trim.h };
  const safeArea = (panel: CoverPanel, label: string): PrintGuide => ({
    kind: "safe",
    x: panel.x + safe,
    y: trim.y + safe,
    w: panel.w - 2 * safe,
    h: trim.h - 2 * safe,
    label,
  });
  const guides: PrintGuide[] = [
    { kind: "trim", ...trim, label: "Trim" },
    {
      kind: "spine",
      ...spine,
      ...strip,
      label: spineFitsText(spec.pages ?? 0) ? "Spine" : "Spine (too thin for text)",
    },
    safeArea(back, "Back cover"),
    safeArea(front, "Front cover"),
    { kind: "barcode", ...barcode, label: "Barcode" },
  ];
  // The strips lie on the covers, one directly on each side of the spine.
  if (hinge) {
    guides.push({ kind: "hinge", x: spine.x - hinge, w: hinge, ...strip });
    guides.push({ kind: "hinge", x: spine.x + spine.w, w: hinge, ...strip });
  }
  // The guide frames the whole artboard, as the wrap reaches its outer edges; for a paperback it
  // is 0 and no guide is added.
  if (wrap) guides.push({ kind: "wrap", ...insetRect(artboard, 0), label: "Wraps round the boards" });
  return guides;
}

/** Where the sheet is cut, and the x positions where it is folded; artboard pixels. */
export interface PrintTrim {
  readonly trim: Rect;
  readonly folds: readonly number[];
}

/**
 * Unlike the guides, a page without bleed still gets a box here, the full artboard. Null means
 * that nothing is cut: an eBook or no specification.
 */
export function printTrimBox(artboard: PrintedArtboard): PrintTrim | null {
  const spec = artboard.print;
  if (spec?.kind === "cover-wrap") {
    const { trim, spine } = coverWrapLayout(spec);
    // Both edges of the spine, left one first.
    return { trim, folds: [spine.x, spine.x + spine.w] };
  }
  if (spec?.kind !== "page") return null;
  return { trim: insetRect(artboard, pagePixelSize(spec).bleed), folds: [] };
}

const insetRect = ({ width, height }: PrintedArtboard, by: number): Rect => ({
  x: by,
  y: by,
  w: width - 2 * by,
  h: height - 2 * by,
});

export function printSpecLabel(spec: PrintSpec): string {
  if (spec.kind === "ebook") return `${spec.trimW} × ${spec.trimH} px eBook cover`;
  // Three decimals keep an inch value such as 0.125 whole; for mm one is enough.
  const shown = (value: number) => roundTo(value, spec.unit === "mm" ? 1 : 3);
  const size = `${shown(spec.trimW)} × ${shown(spec.trimH)} ${spec.unit}`;
  if (spec.kind === "page") return `${size} + ${shown(spec.bleed)} ${spec.unit} bleed · ${spec.dpi} dpi`;
  const binding = spec.binding === "hardcover" ? "Hardcover" : "Paperback";
  // The spine is in inches, so it is converted before rounding, whereas the trim is already in the
  // shown unit.
  const spine = `spine ${shown(inchesToUnit(spineOf(spec), spec.unit))} ${spec.unit}`;
  return `${binding} wrap · ${size} · ${spec.pages ?? 0} pages · ${spine} · ${spec.dpi} dpi`;
}
