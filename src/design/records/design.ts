import type { Layer } from "./layer.ts";
import type { Asset } from "./picture.ts";
import type { PrintSpec } from "./print.ts";
import type { BookData, TextStyle } from "./text.ts";

/** 0 columns or rows draw none; gutter and margin in artboard pixels. */
export interface LayoutGrid {
  readonly columns: number;
  readonly rows: number;
  readonly gutter: number;
  readonly margin: number;
  readonly show: boolean;
}

/** Lines that art can be laid on. Artboard pixels from its corner; the vanishing points lie on the horizon. */
export interface PerspectiveGrid {
  readonly show: boolean;
  readonly mode: "one" | "two";
  readonly horizon: number;
  readonly vp1: number;
  /** With two points only */
  readonly vp2: number;
  readonly ground: number;
}

export interface Artboard {
  readonly id: string;
  readonly name: string;
  /** Top-left corner in board pixels */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly background: string;
  readonly backgroundAlt: string;
  readonly gradient: boolean;
  readonly gradientType: "linear" | "radial";
  readonly gradientAngle: number;
  /** A flat list that forms a tree through each layer's `parent` */
  readonly layers: readonly Layer[];
  readonly transparent?: boolean;
  readonly print?: PrintSpec;
  readonly layoutGrid?: LayoutGrid;
  readonly perspective?: PerspectiveGrid;
}

export interface Carousel {
  readonly enabled: boolean;
  readonly continuity: boolean;
  readonly pageNumbers: boolean;
  readonly sharedBackground: boolean;
}

export interface ExportMark {
  readonly layerID: string;
  readonly boardID: string;
  readonly name: string;
}

/** A named colour of the design */
export interface Swatch {
  readonly id: string;
  readonly name: string;
  readonly color: string;
  /** What is painted with it follows it */
  readonly global?: boolean;
  /** An ink of its own in print, with the mix that stands in for it: fractions of cyan, magenta, yellow, black */
  readonly spot?: { readonly cmyk: readonly [number, number, number, number] };
}

/**
 * The document. Never changed in place: every edit gives a new record that shares whatever stayed the same.
 * `width` to `layers` mirror the active artboard for readers that know only one page.
 */
export interface Design {
  readonly version: 2;
  readonly engine: number;
  readonly width: number;
  readonly height: number;
  readonly background: string;
  readonly backgroundAlt: string;
  readonly gradient: boolean;
  readonly gradientType: "linear" | "radial";
  readonly gradientAngle: number;
  readonly layers: readonly Layer[];
  readonly assets: Readonly<Record<string, Asset>>;
  readonly activeArtboardID: string;
  readonly artboards: readonly Artboard[];
  readonly carousel: Carousel;
  readonly guides: { readonly safeArea: boolean; readonly rulers: boolean };
  readonly books?: Readonly<Record<string, BookData>>;
  /** Board pixels */
  readonly rulerGuides?: { readonly x: readonly number[]; readonly y: readonly number[] };
  readonly textStyles?: readonly TextStyle[];
  /** Artwork of which every copy follows the others */
  readonly symbols?: readonly SymbolDef[];
  readonly exportAssets?: readonly ExportMark[];
  readonly colorSwatches?: readonly Swatch[];
  /** The id of the paper and press that it is printed on */
  readonly printProfile?: string;
}

/** Its copies are groups with its id as their `symbolID`. */
export interface SymbolDef {
  readonly id: string;
  readonly name: string;
}

/** What is selected: an artboard's layers by id, or with `board` the artboard itself. */
export interface Selection {
  readonly boardID: string;
  readonly ids: readonly string[];
  readonly board: boolean;
}
