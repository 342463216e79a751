import { errorText } from "../../base/error-text.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { DialogKind } from "../../bridge/records.ts";
import { notify } from "../../kit/index.ts";
import { otherFormats } from "../offered-formats.ts";
import { readDesignFile } from "./design-files.ts";
import { forgetRecent, rememberRecent } from "./recent.ts";
import { activate, openDesignTab, tabOfFile } from "./tabs.ts";

/** A file from wherever it came; its path is empty when only its content is known. */
export interface OpenedFile {
  readonly path: string | null;
  readonly name: string;
  readonly data: Blob;
}

/** Opens the file in a tab of its own, or shows the tab that has it already. */
export async function openFile({ path, name, data }: OpenedFile): Promise<void> {
  try {
    if (showTabOf(path)) return;
    const result = await readDesignFile(name, data);
    // It may have been opened a second time while it was being read.
    if (showTabOf(path)) return;
    const filePath = result.fromVemble && path ? path : null;
    openDesignTab({ ...result, filePath });
    if (filePath) void rememberRecent(filePath, result.title, result.doc);
  } catch (error) {
    notify(errorText(error, `Vemble couldn't open ${name}.`), "error");
  }
}

function showTabOf(path: string | null): boolean {
  const tab = path ? tabOfFile(path) : undefined;
  if (tab) activate(tab.id);
  return tab !== undefined;
}

export async function openPaths(paths: readonly string[]): Promise<void> {
  for (const path of paths) {
    if (showTabOf(path)) continue;
    try {
      await openFile(await desktop().readFile(path));
    } catch (error) {
      notify(errorText(error, `Vemble couldn't open ${path}.`), "error");
      forgetRecent(path);
    }
  }
}

const dialogTitles = { open: "Open", import: `Import — ${otherFormats("or")}`, images: "Open a picture" };

export async function openFromDialog(kind: keyof typeof dialogTitles = "open"): Promise<void> {
  const offered: DialogKind = kind === "import" ? "open" : kind;
  const files = await desktop().openDialog({ kind: offered, multiple: true, title: dialogTitles[kind] });
  for (const file of files) await openFile(file);
}

export async function openDropped(files: readonly File[]): Promise<void> {
  for (const file of files) {
    await openFile({ path: await desktop().pathForFile(file), name: file.name, data: file });
  }
}
