import { desktop } from "../../bridge/desktop.ts";
import type { AutosaveEntry } from "../../bridge/records.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import type { ImportResult } from "../../formats/import-result.ts";
import { notify } from "../../kit/index.ts";
import { shell } from "../shell.ts";
import { expectFile, rememberFile } from "./changed-outside.ts";
import { readDesignFile } from "./design-files.ts";
import { shownTitle } from "./design-tab.ts";
import { openInTurn, openPath } from "./open.ts";
import { dropCopy } from "./safety-copies.ts";
import { findTab, liveDesign, openDesignTab, removeTab, tabOfFile } from "./tabs.ts";

const offered = new Set<string>();

/** There was unsaved work of this design when the studio started. */
export const hadCopy = (id: string): boolean => offered.has(id);

/** Unsaved work of earlier runs that wasn't offered yet, the newest first: the first one restored is in front. */
export async function copiesToOffer(): Promise<readonly AutosaveEntry[]> {
  const copies = await desktop().autosave.list();
  const unheard = copies.filter(({ id }) => !offered.has(id) && !findTab(id));
  for (const { id } of unheard) offered.add(id);
  return unheard.toSorted((a, b) => b.modified - a.modified);
}

/** Brings the copies back as tabs; each keeps its copy until it is saved. */
export const restoreCopies = (entries: readonly AutosaveEntry[]): Promise<void> =>
  openInTurn(entries, restoreCopy);

async function restoreCopy(entry: AutosaveEntry, behind: boolean): Promise<boolean> {
  const title = shownTitle(entry.title);
  try {
    const result = await readDesignFile(`${title}.vemble`, entry.text);
    if (entry.fileIsNewer) await openBeside(entry, result, behind);
    else {
      const { active } = shell.get();
      const filePath = freeFile(entry.filePath ?? null);
      // The tab that gave way may have been the one in view.
      const stays = behind && shell.get().active === active;
      openDesignTab({ ...result, filePath, restoredFrom: entry.id, behind: stays });
      if (filePath && entry.file) expectFile(entry.id, entry.file);
      // A cloud may bring newer work into it only now.
      if (filePath) await rememberFile(entry.id, filePath);
    }
    return true;
  } catch (error) {
    console.error(error);
    const place = await desktop()
      .autosave.setAside(entry.id)
      .catch(() => null);
    notify(`“${title}” couldn't be read.${place ? ` Its copy is kept as ${place}.` : ""}`, "error");
    return false;
  }
}

/**
 * The file was saved after the copy: by the studio just before it ended, or by another computer. The file opens as
 * it is; what the copy holds besides becomes a new design, so that saving it can't take the newer work away.
 */
async function openBeside(
  { id, filePath }: AutosaveEntry,
  result: ImportResult,
  behind: boolean,
): Promise<void> {
  await openPath(filePath!, behind);
  const tab = tabOfFile(filePath!);
  const text = JSON.stringify(normalizeDesign(result.doc));
  if (tab && JSON.stringify(liveDesign(tab.id).doc) === text) return dropCopy(id);
  openDesignTab({
    ...result,
    title: `${result.title} (restored)`,
    restoredFrom: id,
    behind: behind || tab !== undefined,
  });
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
