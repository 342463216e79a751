import { errorText } from "../../base/error-text.ts";
import { fileNameOf } from "../../base/file-names.ts";
import { within } from "../../base/patience.ts";
import { desktop, readWhole } from "../../bridge/desktop.ts";
import type { DialogKind } from "../../bridge/records.ts";
import type { HostedFile } from "../../commands/hosted-app.ts";
import { notify, notifyWhile } from "../../kit/index.ts";
import { appOfFile, studioApps } from "../apps.ts";
import { otherFormats } from "../offered-formats.ts";
import { shell } from "../shell.ts";
import { openInApp } from "./app-tabs.ts";
import { rememberFile } from "./changed-outside.ts";
import { readDesignFile } from "./design-files.ts";
import { forgetRecent, rememberRecent } from "./recent.ts";
import { activate, findTab, openDesignTab, removeTab, tabOfFile } from "./tabs.ts";

/**
 * One after another. The first that opens shows at once and the others stay behind it, so that none takes the screen
 * from somebody who has begun to work.
 */
export async function openInTurn<Item>(
  items: readonly Item[],
  open: (item: Item, behind: boolean) => Promise<boolean>,
): Promise<void> {
  let shown = false;
  // What hangs, such as a network disk, opens when it can and holds up none of the others.
  for (const item of items) shown = (await within(10_000, open(item, shown), false)) || shown;
}

/** Opens the file in a tab of its own, or shows the tab that has it already; answers whether there is one. */
export const openFile = (file: HostedFile, behind = false): Promise<boolean> =>
  notifyWhile(`Opening ${file.name}…`, openReadFile(file, behind));

/** Where the file is to be saved again; null for one that wouldn't stay there. */
async function homeOf(path: string | null): Promise<string | null> {
  const { passingFolders } = shell.get().info ?? (await desktop().info());
  return passingFolders.some((folder) => path?.startsWith(folder)) ? null : path;
}

/** `inPlaceOf`: the tab that shows what the file held before */
async function openReadFile(file: HostedFile, behind: boolean, inPlaceOf?: string): Promise<boolean> {
  const { path, name, data, modified } = file;
  try {
    const app = appOfFile(name);
    if (app) {
      await openInApp(app.id, { path: await homeOf(path), name, data }, behind);
      return true;
    }
    if (!inPlaceOf && showTabOf(path, behind)) return true;
    const home = await homeOf(path);
    const result = await readDesignFile(name, data, { place: { path, modified } });
    // It may have been opened a second time while it was being read.
    if (!inPlaceOf && showTabOf(path, behind)) return true;
    const old = inPlaceOf === undefined ? null : findTab(inPlaceOf);
    // Somebody has closed it meanwhile, or begun to work on it.
    if (old === undefined) return false;
    if (old?.dirty) {
      notify(`${name} was changed while it was being opened. Open it again.`, "error");
      return false;
    }
    const filePath = result.fromVemble ? home : null;
    const id = openDesignTab({ ...result, filePath, behind });
    if (old) removeTab(old.id);
    void followFile(file, id, result.kept);
    if (filePath) {
      void rememberFile(id, filePath, modified);
      void rememberRecent(filePath, result.title, result.doc);
    }
    return true;
  } catch (error) {
    const newer = await openNewer(file, behind, inPlaceOf);
    if (newer === null) notify(errorText(error, `Vemble couldn't open ${name}.`), "error");
    return newer ?? false;
  }
}

/** Another program may have written the file while it was read: then the tab shows what that wrote. */
async function followFile(file: HostedFile, id: string, kept: Promise<unknown> | undefined): Promise<void> {
  const opened = findTab(id)?.saved;
  const failure = await Promise.resolve(kept).then(
    () => null,
    (error: unknown) => ({ error }),
  );
  const tab = findTab(id);
  const isUntouched = tab && !tab.dirty && tab.saved === opened;
  const newer = isUntouched ? await openNewer(file, shell.get().active !== id, id) : null;
  if (failure && newer === null)
    notify(errorText(failure.error, `${file.name} couldn't be read to its end.`), "error");
}

/** Milliseconds for which a file has to stay as it is, and how often that is waited for */
const restOfFile = 500;
const mostRests = 60;

/** Opens the file as `openReadFile` does if another program has written it since it was read; else gives null. */
async function openNewer(
  { path, modified }: HostedFile,
  behind: boolean,
  inPlaceOf?: string,
): Promise<boolean | null> {
  const timeNow = () =>
    desktop()
      .readFile(path!, 0)
      .then(({ modified: now }) => now);
  if (!path || !modified) return null;
  try {
    let time = await timeNow();
    if (time === modified) return null;
    for (let rests = 0, before = 0; time !== before && rests < mostRests; rests++) {
      before = time;
      await new Promise((resolve) => setTimeout(resolve, restOfFile));
      time = await timeNow();
    }
    return await openReadFile(await readWhole(path), behind, inPlaceOf);
  } catch {
    return null;
  }
}

function showTabOf(path: string | null, behind: boolean): boolean {
  const tab = path ? tabOfFile(path) : undefined;
  if (tab && !behind) activate(tab.id);
  return tab !== undefined;
}

/** Files on their way into a tab. They count as open when the studio closes meanwhile. */
export const openingPaths = new Set<string>();

export async function openPaths(paths: readonly string[]): Promise<void> {
  for (const path of paths) openingPaths.add(path);
  await openInTurn(paths, (path, behind) => openPath(path, behind).finally(() => openingPaths.delete(path)));
}

export async function openPath(path: string, behind = false): Promise<boolean> {
  if (showTabOf(path, behind)) return true;
  try {
    const name = fileNameOf(path);
    const reading = readWhole(path);
    return await notifyWhile(
      `Opening ${name}…`,
      reading.then((file) => openReadFile(file, behind)),
    );
  } catch (error) {
    notify(errorText(error, `Vemble couldn't open ${path}.`), "error");
    void forgetRecent(path);
    return false;
  }
}

const dialogTitles = { open: "Open", import: `Import — ${otherFormats("or")}`, images: "Open a picture" };

export async function openFromDialog(kind: keyof typeof dialogTitles = "open"): Promise<void> {
  const offered: DialogKind = kind === "import" ? "open" : kind;
  try {
    const files = await desktop().openDialog({
      kind: offered,
      multiple: true,
      title: dialogTitles[kind],
      more: studioApps.flatMap((app) => app.files ?? []),
      lend: true,
    });
    await openInTurn(files, (file, behind) =>
      file.data.size < file.size ? openPath(file.path, behind) : openFile(file, behind),
    );
  } catch (error) {
    notify(errorText(error, "Those files couldn't be opened."), "error");
  }
}

export async function openDropped(files: readonly File[]): Promise<void> {
  await openInTurn(files, async (file, behind) => {
    const path = await desktop().pathForFile(file);
    return openFile({ path, name: file.name, data: file }, behind);
  });
}
