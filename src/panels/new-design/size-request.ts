import { clamp } from "../../base/maths.ts";
import type { CanvasPreset, PrintSpec, SizeSpec } from "../../design/records/index.ts";
import { printPixelSize, sheetOfPaper } from "../../design/sizes/print-geometry.ts";
import { type PrintSize, printProducts, trimSizes } from "../../design/sizes/print-tables.ts";

/** What the options say of how many artboards there are and how they stand */
export interface SetOptions {
  readonly count: number;
  readonly carousel: boolean;
  readonly seamless: boolean;
  readonly background: string;
  readonly layout: "row" | "grid";
  readonly columns: number;
  readonly spacing: number;
}

export type WantedSize = Pick<SizeSpec, "name" | "width" | "height" | "print">;

/** A set of the presets brings its own arrangement; only the background is the options'. */
export function requestFor(
  { name, width, height, print }: WantedSize,
  options: SetOptions,
  set?: CanvasPreset,
): SizeSpec {
  const seamless = set ? Boolean(set.seamless) : options.seamless;
  const count = set ? (set.artboards ?? 1) : options.count;
  // Pages of a magazine are sheets of paper: without their resolution they would print three times as large.
  const paper = print ?? (set?.group === "Print" ? sheetOfPaper(width, height) : undefined);
  const base: SizeSpec = {
    name,
    width,
    height,
    count,
    seamless,
    carousel: seamless || Boolean(set ? set.carousel : options.carousel),
    background: options.background,
    feed: Boolean(set?.feed),
    ...(paper && { print: paper }),
  };
  if (count < 2) return base;
  const columns = set ? set.columns : options.layout === "grid" ? options.columns : undefined;
  const gap = seamless ? 0 : set ? undefined : options.spacing;
  return { ...base, columns: columns ?? count, ...(gap !== undefined && { gap }) };
}

/** What the print page of the dialog has chosen */
export interface PrintChoice {
  readonly kind: "cover-wrap" | "page";
  readonly trim: string;
  readonly pages: number;
  readonly paper: NonNullable<PrintSpec["paper"]>;
  readonly printer: NonNullable<PrintSpec["printer"]>;
  readonly binding: NonNullable<PrintSpec["binding"]>;
  readonly product: string;
  readonly dpi: number;
}

const rowOf = (rows: readonly PrintSize[], id: string): PrintSize =>
  rows.find((row) => row.id === id) ?? rows[0];

export function printSpecFor(choice: PrintChoice): PrintSpec {
  const { kind, dpi, binding, pages, paper, printer } = choice;
  const wrap = kind === "cover-wrap";
  const { unit, w, h } = wrap ? rowOf(trimSizes, choice.trim) : rowOf(printProducts, choice.product);
  const page = { unit, dpi, trimW: w, trimH: h };
  if (!wrap) return { kind, ...page, bleed: unit === "mm" ? 3 : 0.125 };
  return { kind, ...page, bleed: unit === "mm" ? 3.175 : 0.125, binding, pages, paper, printer };
}

const bindingWord = ({ binding }: Pick<PrintSpec, "binding">): string =>
  binding === "hardcover" ? "Hardcover" : "Paperback";

export function printRequest(choice: PrintChoice): WantedSize {
  const print = printSpecFor(choice);
  const name =
    choice.kind === "cover-wrap" ? `${bindingWord(choice)} cover` : rowOf(printProducts, choice.product).name;
  return { name, ...printPixelSize(print), print };
}

export interface CustomChoice {
  readonly width: number;
  readonly height: number;
  readonly unit: "px" | "in" | "mm";
  readonly dpi: number;
  readonly bleed: number;
}

/** Of a new artboard, in pixels */
const sides = { shortest: 16, longest: 20_000 };
const side = (length: number) => clamp(Math.round(length) || 0, sides.shortest, sides.longest);

export function customRequest({ width, height, unit, dpi, bleed }: CustomChoice): WantedSize {
  if (unit === "px") return { name: "Custom", width: side(width), height: side(height) };
  const print: PrintSpec = { kind: "page", unit, dpi, trimW: width, trimH: height, bleed };
  const wanted = printPixelSize(print);
  const size = { width: side(wanted.width), height: side(wanted.height) };
  // A size that had to be limited is no longer the one that the set-up describes.
  const exact = size.width === wanted.width && size.height === wanted.height;
  return { name: "Custom print", ...size, ...(exact && { print }) };
}
