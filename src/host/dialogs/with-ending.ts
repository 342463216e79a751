import { extname } from "node:path";
import type { FileFilter } from "../../bridge/file-endings.ts";

/** A typed name gets the first ending on offer, unless it has one of them already. */
export function withEnding(path: string, filters: readonly FileFilter[]): string {
  const endings = filters.flatMap((filter) => filter.endings);
  if (!endings.length || endings.includes(extname(path).slice(1).toLowerCase())) return path;
  return `${path}.${endings[0]}`;
}
