import { existsSync } from "node:fs";
import { basename, dirname, extname } from "node:path";
import type { FileFilter } from "../../bridge/records.ts";
import type { Dialogs, SaveQuestion } from "./dialogs.ts";

interface SaveDialog {
  /** Shows the dialog with this proposal; nothing when it was cancelled */
  pick(folder: string, name: string): Promise<string | undefined>;
  readonly ask: Dialogs["ask"];
  /** The dialog asks by itself before it replaces a file: but only of the name as it was typed. */
  readonly asks: boolean;
}

/** Lets the user name a file until the name, with its ending, is free or may be taken. */
export async function chooseName(
  { folder, name, filters }: SaveQuestion,
  { pick, ask, asks }: SaveDialog,
): Promise<string | null> {
  for (let place = { folder, name }; ; ) {
    const chosen = await pick(place.folder, place.name);
    if (!chosen) return null;
    const path = withEnding(chosen, filters);
    if (!existsSync(path) || (asks && path === chosen)) return path;
    const answer = await ask({
      message: `Replace “${basename(path)}”?`,
      detail: "A file of this name is already there.",
      buttons: ["Replace", "Cancel"],
      defaultId: 1,
    });
    if (answer === 0) return path;
    place = { folder: dirname(path), name: basename(path) };
  }
}

/** A typed name gets the first ending on offer, unless it has one of them already. */
function withEnding(path: string, filters: readonly FileFilter[]): string {
  const endings = filters.flatMap((filter) => filter.endings);
  if (!endings.length || endings.includes(extname(path).slice(1).toLowerCase())) return path;
  return `${path}.${endings[0]}`;
}
