import type { Artboard, Design, ExportMark } from "../../design/records/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { DrawProblem } from "../../render/state.ts";

/** One output format of an export: every chosen artboard comes out once for each row. */
export interface ExportRow {
  readonly id: string;
  /** The id of an `ExportFormat` */
  readonly format: string;
  readonly scale: number;
  /** Pixels, in place of the scale */
  readonly width?: number;
  /** Stands behind the name of each file */
  readonly suffix: string;
  /** Percent */
  readonly quality: number;
  readonly transparent: boolean;
}

export interface ExportOptions {
  /** Ids of the chosen artboards */
  readonly boards: readonly string[];
  readonly assets: readonly ExportMark[];
  readonly rows: readonly ExportRow[];
  readonly prefix: string;
  readonly numbered: boolean;
  readonly pdf: { readonly onePDF: boolean; readonly cropMarks: boolean };
  readonly credits: boolean;
}

export interface ExportPlanEntry {
  readonly name: string;
  /** Pixels; 0 for marked layers, which are cut to what they show */
  readonly width: number;
  readonly height: number;
}

/** One file to be made. The dialog's list and the export itself both come from these, so their names agree. */
export interface ExportJob extends ExportPlanEntry {
  readonly row: ExportRow;
  /** What the progress shows meanwhile */
  readonly label: string;
  /** Several only in a file of all pages */
  readonly boards: readonly Artboard[];
  readonly asset?: ExportMark;
}

export interface ExportFile {
  readonly name: string;
  readonly blob: Blob;
  /** Pixels */
  readonly width?: number;
  readonly height?: number;
}

/** What a format's `write` gets */
export interface WriteOrder {
  readonly design: Design;
  readonly job: ExportJob;
  readonly options: ExportOptions;
  readonly images: ImageCache;
  /** Pixels for one of the artboard's */
  scaleOf(artboard: Artboard): number;
  /** From 0 to 1, for what is written in parts */
  onProgress(share: number): void;
  onProblem?(problem: DrawProblem): void;
  readonly signal?: AbortSignal;
  /** Canvases of earlier files, for whoever writes one after another: fresh memory takes longer than drawing. */
  readonly spare?: HTMLCanvasElement[] | undefined;
}

/** Wrapped, so that waiting for the drawing doesn't wait for the encoding too. */
export interface Writing {
  readonly file: Promise<ExportFile>;
  /** In memory until the file is there */
  readonly pixels: number;
}
