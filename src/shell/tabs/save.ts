import { errorText } from "../../base/error-text.ts";
import { fileNameOf, titleAsFileName, titleFromFileName } from "../../base/file-names.ts";
import { createKeyedQueue } from "../../base/queue.ts";
import { answered } from "../../base/save-questions.ts";
import type { VembleDesktop } from "../../bridge/channels.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { SaveResult } from "../../bridge/records.ts";
import type { Design } from "../../design/records/index.ts";
import { isSameWork } from "../../design/same-work.ts";
import { UnreadablePicture } from "../../formats/vemble/project-error.ts";
import { notify, notifyWhile } from "../../kit/index.ts";
import { carryVembleVersions } from "../../store/local-store.ts";
import { shell } from "../shell.ts";
import { isChangedOutside, rememberFile } from "./changed-outside.ts";
import { writeDesignFile, writeOver } from "./design-files.ts";
import { type DesignTab, shownTitle } from "./design-tab.ts";
import { openPath } from "./open.ts";
import { rememberRecent } from "./recent.ts";
import { copyNow, dropCopy, saveBesideCopy } from "./safety-copies.ts";
import { findTab, leaveFile, liveDesign, markSaved, tabOfFile } from "./tabs.ts";

const oneByOne = createKeyedQueue();

const ask = (question: Parameters<VembleDesktop["confirm"]>[0]) => answered(desktop().confirm(question));

/** Answers whether the design is in its file; a cancelled dialog and a failure say no. */
export const saveDesignTab = (id: string, saveAs = false): Promise<boolean> =>
  oneByOne(id, async () => {
    const tab = findTab(id);
    if (!tab) return false;
    try {
      const { chooseSaveFile } = desktop();
      if (!chooseSaveFile) return await download(tab);
      const file = tab.filePath && !saveAs ? await ownFile(tab) : await chooseFile(tab, saveAs);
      if (!file) return false;
      const { doc } = liveDesign(id);
      await notifyWhile(`Saving “${fileNameOf(file.path)}”…`, saveTo(tab, file.path));
      // Its pictures go to the versions one by one, which nobody has to wait for.
      await keepOpened(tab, file.path, doc);
      return true;
    } catch (error) {
      notify(errorText(error, "That design couldn't be saved."), "error");
      return false;
    }
  });

/** Resolves when nothing is being saved any more. */
export async function savingEnds(): Promise<void> {
  await Promise.all(shell.get().tabs.map(({ id }) => oneByOne(id, async () => undefined)));
}

/** The tab's file, unless somebody else has changed it: then the user decides whose work it keeps. */
async function ownFile(tab: DesignTab): Promise<{ readonly path: string } | null> {
  const path = tab.filePath!;
  if (!(await isChangedOutside(tab))) return { path };
  const answer = await ask({
    message: `“${fileNameOf(path)}” was changed outside this window since you opened it.`,
    detail: "Saving here would replace those changes.",
    buttons: ["Replace them", "Save as…", "Open theirs", "Cancel"],
    defaultId: 1,
  });
  if (answer === 0) return { path };
  if (answer === 1) return chooseFile(tab, true);
  if (answer === 2) {
    // What was done here stays open beside it, as a design that has no file yet.
    leaveFile(tab.id);
    await openPath(path);
  }
  return null;
}

/** Two tabs never share a file: one would overwrite the other's work. */
async function chooseFile(tab: DesignTab, saveAs: boolean): Promise<SaveResult | null> {
  for (;;) {
    const choosing = desktop().chooseSaveFile!({
      suggestedName: proposedName(liveDesign(tab.id).title),
      kind: "vemble",
      title: saveAs ? "Save As" : "Save",
      beside: tab.filePath,
    });
    const file = await answered(choosing);
    const other = file && tabOfFile(file.path);
    if (!other || other.id === tab.id) return file;
    const answer = await ask({
      message: `“${file.name}” is open in another tab.`,
      detail: "Save under another name, or close that tab first.",
      buttons: ["Choose another name", "Cancel"],
    });
    if (answer !== 0) return null;
  }
}

/** Tabs that have been saved since they were opened */
const savedOnce = new WeakSet<DesignTab["session"]>();

/** The file that was opened stays among the versions when it is first saved over: whoever closes then can go back. */
async function keepOpened({ session, saved, filePath }: DesignTab, path: string, doc: Design): Promise<void> {
  const isFirst = !savedOnce.has(session);
  savedOnce.add(session);
  if (!isFirst || !saved || filePath !== path || isSameWork(saved.doc, doc)) return;
  try {
    const { keepVersion } = await import("../versions.ts");
    await keepVersion(path, saved, "As it was opened", true);
  } catch (error) {
    console.warn("No version of the opened file:", error);
  }
}

async function saveTo(tab: DesignTab, path: string): Promise<void> {
  const live = liveDesign(tab.id);
  const name = fileNameOf(path);
  const untitled = shownTitle(live.title).toLowerCase() === "untitled design";
  // Whoever types another name than the proposed one has named the design.
  const renamed = path !== tab.filePath && name !== proposedName(live.title);
  const title = untitled || renamed ? titleFromFileName(name) : live.title;
  const data = await writeDesignFile(live.doc, title, tab.meta).catch(async (error) => {
    if (!(error instanceof UnreadablePicture) || !(await goesWithoutPicture())) throw error;
    return writeDesignFile(live.doc, title, tab.meta, true);
  });
  await saveBesideCopy(tab.id, title, path, async () => {
    await writeOver(path, data, (data) => desktop().saveFile({ filePath: path, data, kind: "vemble" }));
    markSaved(tab.id, live, { doc: live.doc, title }, path);
  });
  await rememberFile(tab.id, path);
  const now = findTab(tab.id);
  // Whoever went on working meanwhile has changes that are not in the file.
  if (now?.dirty) await copyNow(tab.id);
  // Who left it on a disk that hung has them in the copy.
  else if (now) await dropCopy(tab.id);
  const before = tab.filePath ?? tab.id;
  if (before !== path) await carryVembleVersions(before, path, tab.filePath !== null).catch(() => undefined);
  void rememberRecent(path, title, live.doc);
  notify(`Saved “${name}”`);
}

/** Whoever can't get a picture back must be able to save all the rest. */
async function goesWithoutPicture(): Promise<boolean> {
  const answer = await ask({
    message: "A picture of this design can't be read just now.",
    detail: "Saved without it, its layer keeps its place but shows nothing.",
    buttons: ["Save without it", "Cancel"],
    defaultId: 1,
  });
  return answer === 0;
}

/** A plain browser only gives copies away, so the design stays unsaved. */
async function download(tab: DesignTab): Promise<boolean> {
  const { doc, title } = liveDesign(tab.id);
  const data = await writeDesignFile(doc, title, tab.meta);
  await desktop().saveFile({ suggestedName: proposedName(title), data, kind: "vemble" });
  return true;
}

const proposedName = (title: string): string => `${safeFileName(title)}.vemble`;

export const safeFileName = (title: string): string =>
  titleAsFileName(title, "Untitled design").slice(0, 120);
