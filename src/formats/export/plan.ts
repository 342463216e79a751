import { slugifyName } from "../../base/file-names.ts";
import { ancestorGroups, replaceLayers } from "../../design/layer-tree.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import type { ExportJob, ExportOptions, ExportPlanEntry, ExportRow } from "./job.ts";
import { exportFormat } from "./rows.ts";

export function planExportFiles(design: Design, options: ExportOptions): ExportPlanEntry[] {
  return exportJobs(design, options).map(({ name, width, height }) => ({ name, width, height }));
}

export function exportJobs(design: Design, options: ExportOptions): ExportJob[] {
  const boards = design.artboards.filter((artboard) => options.boards.includes(artboard.id));
  const assets = options.assets.flatMap((asset) => {
    const board = design.artboards.find(({ id }) => id === asset.boardID);
    const layer = board?.layers.find(({ id }) => id === asset.layerID);
    return board && layer ? { asset, board: withInSight(board, layer) } : [];
  });
  const used = new Set<string>();
  return options.rows.flatMap((row): ExportJob[] => {
    const { pages: isDocument, label } = exportFormat(row.format);
    if (isDocument && options.pdf.onePDF) {
      if (!boards.length) return [];
      const name = uniqueName(`${slugifyName(options.prefix)}${row.suffix}.${row.format}`, used);
      return [{ row, name, label, boards, ...exportSize(row, boards[0]) }];
    }
    const pages = boards.map((board, index): ExportJob => {
      const name = uniqueName(exportFileName(options, index, board.name, row), used);
      return { row, name, label: board.name, boards: [board], ...exportSize(row, board) };
    });
    if (isDocument) return pages;
    const pieces = assets.map(({ asset, board }): ExportJob => {
      const name = uniqueName(exportFileName({ ...options, numbered: false }, 0, asset.name, row), used);
      return { row, name, label: asset.name, boards: [board], asset, width: 0, height: 0 };
    });
    return [...pages, ...pieces];
  });
}

/** Whoever chose a layer wants to see it, though the page hides it. */
function withInSight(board: Artboard, layer: Layer): Artboard {
  const ids = new Set([layer, ...ancestorGroups(board.layers, layer)].map(({ id }) => id));
  const show = (each: Layer) => (each.hidden ? { ...each, hidden: false } : each);
  return { ...board, layers: replaceLayers(board.layers, ids, show) };
}

/** Artboards with a print set-up have their own resolution in a PDF, and all of them in a drawing. */
export function exportScale(row: ExportRow, artboard: Artboard): number {
  const { pages, vector } = exportFormat(row.format);
  if (vector || (pages && artboard.print)) return 1;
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
