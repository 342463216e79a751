import { desktop } from "../../bridge/desktop.ts";
import type { AutosaveEntry } from "../../bridge/records.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { ImportResult } from "../../formats/import-result.ts";
import { notify } from "../../kit/index.ts";
import { readDesignFile } from "./design-files.ts";
import { openPaths } from "./open.ts";
import { dropCopy } from "./safety-copies.ts";
import { liveDesign, openDesignTab, removeTab, tabOfFile } from "./tabs.ts";

export const titleOf = ({ title }: AutosaveEntry): string => title?.trim() || "Untitled design";

/** Brings the copies back as tabs; each keeps its copy until it is saved. */
export async function restoreCopies(entries: readonly AutosaveEntry[]): Promise<void> {
  for (const entry of entries) {
    const title = titleOf(entry);
    try {
      const result = await readDesignFile(`${title}.vemble`, entry.text);
      if (entry.fileIsNewer) await openBeside(entry, result);
      else openDesignTab({ ...result, filePath: freeFile(entry.filePath ?? null), restoredFrom: entry.id });
    } catch (error) {
      console.error(error);
      const place = await desktop()
        .autosave.setAside(entry.id)
        .catch(() => null);
      notify(`“${title}” couldn't be read.${place ? ` Its copy is kept as ${place}.` : ""}`, "error");
    }
  }
}

/**
 * The file was saved after the copy: by the studio just before it ended, or by another computer. The file opens as
 * it is; what the copy holds besides becomes a new design, so that saving it can't take the newer work away.
 */
async function openBeside({ id, filePath }: AutosaveEntry, result: ImportResult): Promise<void> {
  await openPaths([filePath!]);
  const tab = tabOfFile(filePath!);
  const text = JSON.stringify(normalizeDesign(result.doc));
  if (tab && JSON.stringify(liveDesign(tab.id).doc) === text) return dropCopy(id);
  openDesignTab({ ...result, title: `${result.title} (restored)`, restoredFrom: id });
}

/**
 * The file may have been opened since: an unchanged tab gives way to the newer work. Beside a changed one, the
 * restored design becomes a new one, so that neither overwrites the other.
 */
function freeFile(path: string | null): string | null {
  const tab = tabOfFile(path);
  if (tab?.dirty) return null;
  if (tab) removeTab(tab.id);
  return path;
}

export async function discardCopies(entries: readonly AutosaveEntry[]): Promise<void> {
  for (const { id } of entries) await dropCopy(id);
}
