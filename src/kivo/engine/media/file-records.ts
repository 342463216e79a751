import { desktop } from "../../../bridge/desktop.ts";
import type { MediaRecord } from "../../../bridge/records.ts";

/** The host answers about so many files at once. */
const batch = 2000;

/** Of each path in order: its file as it is now, null where there is none */
export async function fileRecords(paths: readonly string[]): Promise<readonly (MediaRecord | null)[]> {
  const found: (MediaRecord | null)[] = [];
  for (let from = 0; from < paths.length; from += batch)
    found.push(...((await desktop().kivo?.stat(paths.slice(from, from + batch))) ?? []));
  return found;
}
