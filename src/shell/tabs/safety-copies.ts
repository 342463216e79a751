import { createKeyedQueue } from "../../base/queue.ts";
import { desktop } from "../../bridge/desktop.ts";
import { UnreadablePicture, VembleProjectFileError } from "../../formats/vemble/project-error.ts";
import { notify } from "../../kit/index.ts";
import { shell } from "../shell.ts";
import { knownFile } from "./changed-outside.ts";
import { writeDesignFile, writeOver } from "./design-files.ts";
import type { TitledDesign } from "./design-tab.ts";
import { findTab, liveDesign } from "./tabs.ts";

const seconds = (): number => Number(shell.get().prefs.autosave) || 4;
const secondsAfterFailure = 30;

/** Writing and removing the copy of one design keep their order. */
const inOrder = createKeyedQueue();
const waiting = new Map<string, ReturnType<typeof setTimeout>>();
/** The file that each design is being saved to just now */
const savingTo = new Map<string, string>();
/** What lies in the copy of each tab */
const copied = new Map<string, TitledDesign>();
let failureTold = false;
/** Seconds that the last copy took, on its way to the disk */
let writing = 0;

/**
 * Counts from the first change that isn't safe yet: steady work is copied as well. Large designs and busy machines
 * begin earlier, so that the copy is written when its time has come.
 */
export function copySoon(id: string, delay = Math.max(seconds() / 2, seconds() - writing)): void {
  if (waiting.has(id)) return;
  waiting.set(
    id,
    setTimeout(() => void copyNow(id), delay * 1000),
  );
}

/** Answers whether the newest state of the tab is safe. */
export function copyNow(id: string): Promise<boolean> {
  stopWaiting(id);
  return inOrder(id, async () => {
    const tab = findTab(id);
    if (!tab) return true;
    if (!tab.dirty) return removeOutdated(id);
    const design = liveDesign(id);
    if (copied.get(id) === design) return true;
    const { doc, title } = design;
    // As it is now: one that is saved while the copy is made may hold newer work.
    const known = knownFile(id);
    const begin = performance.now();
    try {
      const whole = await writeDesignFile(doc, title, tab.meta).catch((error) => {
        if (error instanceof UnreadablePicture) return null;
        throw error;
      });
      // All the rest is worth a copy too.
      const content = whole ?? (await writeDesignFile(doc, title, tab.meta, true));
      // The design may have got its file since.
      const own = (findTab(id) ?? tab).filePath;
      const filePath = savingTo.get(id) ?? own;
      const file = filePath && filePath === own ? known : undefined;
      const usual = await writeOver(id, content, (data) =>
        desktop().autosave.write(id, data, { title, filePath, ...(file && { file }) }),
      );
      shell.patch({ copies: usual ? "usual" : "elsewhere" });
      if (!whole) throw new UnreadablePicture();
    } catch (error) {
      console.error(error);
      if (!(error instanceof UnreadablePicture)) shell.patch({ copies: "nowhere" });
      if (!failureTold) notify(whyNot(error), "error");
      failureTold = true;
      copySoon(id, secondsAfterFailure);
      return false;
    }
    writing = (performance.now() - begin) / 1000;
    copied.set(id, design);
    failureTold = false;
    // Undone while it was written
    return findTab(id)?.dirty === false ? removeOutdated(id) : true;
  });
}

/** What no file can hold is told while one undo still takes it back. */
const whyNot = (error: unknown): string =>
  error instanceof VembleProjectFileError && !(error instanceof UnreadablePicture)
    ? `${error.message} It can't be saved like this.`
    : "Vemble can't write safety copies now. Save your work to be safe.";

/** Undone or redone back to what its file holds: the next start must not offer what the copy has instead. */
async function removeOutdated(id: string): Promise<boolean> {
  if (!copied.has(id)) return true;
  try {
    await desktop().autosave.remove(id);
  } catch (error) {
    console.error(error);
    return false;
  }
  copied.delete(id);
  return true;
}

/** After each change: what isn't in the file gets its copy in time, and a copy that has become outdated goes at once. */
export function keepCopy(id: string, dirty: boolean): void {
  if (dirty) copySoon(id);
  else if (copied.has(id)) void copyNow(id);
}

export async function copyAllNow(): Promise<boolean> {
  const results = await Promise.all(shell.get().tabs.map(({ id }) => copyNow(id)));
  return results.every(Boolean);
}

/** Saves while the copy names the file: a studio that ends just then finds the file beside the older copy. */
export async function saveBesideCopy(id: string, title: string, filePath: string, save: () => Promise<void>) {
  savingTo.set(id, filePath);
  try {
    if (findTab(id)?.filePath !== filePath)
      await inOrder(id, () => desktop().autosave.describe(id, { title, filePath })).catch(() => undefined);
    await save();
  } finally {
    savingTo.delete(id);
  }
}

/** The tab closes, its copy stays for the next start. */
export function leaveCopy(id: string): void {
  stopWaiting(id);
  copied.delete(id);
}

/** A copy that can't be removed is offered once more at the next start. */
export function dropCopy(id: string): Promise<void> {
  leaveCopy(id);
  return inOrder(id, () => desktop().autosave.remove(id)).catch(() => undefined);
}

function stopWaiting(id: string): void {
  clearTimeout(waiting.get(id));
  waiting.delete(id);
}
