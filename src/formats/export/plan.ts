import type { Artboard, Design, ExportMark } from "../../design/records/index.ts";
import { slugifyName } from "../file-names.ts";
import type { ExportRow } from "./rows.ts";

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
  /** Several only in a PDF of all pages */
  readonly boards: readonly Artboard[];
  readonly asset?: ExportMark;
}

export function planExportFiles(design: Design, options: ExportOptions): ExportPlanEntry[] {
  return exportJobs(design, options).map(({ name, width, height }) => ({ name, width, height }));
}

export function exportJobs(design: Design, options: ExportOptions): ExportJob[] {
  const boards = design.artboards.filter((artboard) => options.boards.includes(artboard.id));
  const assets = options.assets.flatMap((asset) => {
    const board = design.artboards.find(({ id }) => id === asset.boardID);
    return board?.layers.some(({ id }) => id === asset.layerID) ? { asset, board } : [];
  });
  const used = new Set<string>();
  return options.rows.flatMap((row): ExportJob[] => {
    if (row.format === "pdf" && options.pdf.onePDF) {
      if (!boards.length) return [];
      const name = uniqueName(`${slugifyName(options.prefix)}${row.suffix}.pdf`, used);
      return [{ row, name, label: "PDF", boards, ...exportSize(row, boards[0]) }];
    }
    const pages = boards.map((board, index): ExportJob => {
      const name = uniqueName(exportFileName(options, index, board.name, row), used);
      return { row, name, label: board.name, boards: [board], ...exportSize(row, board) };
    });
    if (row.format === "pdf") return pages;
    const pieces = assets.map(({ asset, board }): ExportJob => {
      const name = uniqueName(exportFileName({ ...options, numbered: false }, 0, asset.name, row), used);
      return { row, name, label: asset.name, boards: [board], asset, width: 0, height: 0 };
    });
    return [...pages, ...pieces];
  });
}

/** Artboards with a print set-up have their own resolution in a PDF. */
export function exportScale(row: ExportRow, artboard: Artboard): number {
  if (row.format === "pdf" && artboard.print) return 1;
  return row.width ? row.width / artboard.width : row.scale;
}

function exportSize(row: ExportRow, artboard: Artboard): { width: number; height: number } {
  const scale = exportScale(row, artboard);
  return {
    width: Math.max(1, Math.round(artboard.width * scale)),
    height: Math.max(1, Math.round(artboard.height * scale)),
  };
}

export function exportFileName(
  { prefix, numbered }: Pick<ExportOptions, "prefix" | "numbered">,
  index: number,
  name: string,
  row: Pick<ExportRow, "suffix" | "format">,
): string {
  const slug = slugifyName(name);
  const before = prefix.trim() && slugifyName(prefix) !== slug ? `${slugifyName(prefix)}-` : "";
  const number = numbered ? `${String(index + 1).padStart(2, "0")}-` : "";
  return `${before}${number}${slug}${row.suffix}.${row.format}`;
}

/** A name that is taken gets "-2", "-3" and so on before its ending. */
export function uniqueName(name: string, used: Set<string>): string {
  const point = name.lastIndexOf(".");
  let free = name;
  for (let count = 2; used.has(free); count++) free = `${name.slice(0, point)}-${count}${name.slice(point)}`;
  used.add(free);
  return free;
}
