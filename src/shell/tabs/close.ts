import { errorText } from "../../base/error-text.ts";
import { within } from "../../base/patience.ts";
import { isAskingToSave } from "../../base/save-questions.ts";
import { unfinishedWork } from "../../base/unfinished-work.ts";
import { writeWaiting } from "../../base/waiting-writes.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { CloseReason } from "../../bridge/records.ts";
import type { HostedAppHandle } from "../../commands/hosted-app.ts";
import { finishTyping, notify } from "../../kit/index.ts";
import { appByID } from "../apps.ts";
import { setPrefs } from "../preferences.ts";
import { shell } from "../shell.ts";
import { appHandle, removeApp } from "./app-tabs.ts";
import { shownTitle } from "./design-tab.ts";
import { openingPaths } from "./open.ts";
import { copyAllNow, copyNow, dropCopy, leaveCopy } from "./safety-copies.ts";
import { saveDesignTab, savingEnds } from "./save.ts";
import { activate, findTab, liveDesign, removeTab } from "./tabs.ts";

type Answer = "save" | "drop" | "cancel";

async function askToSave(message: string, detail: string, save = "Save"): Promise<Answer> {
  const buttons = [save, "Don't Save", "Cancel"];
  const pressed = await desktop().confirm({ message, detail, buttons, cancelId: 2, defaultId: 0 });
  return (["save", "drop"] as const)[pressed] ?? "cancel";
}

/** Milliseconds after which a save is asked about: a network disk out of reach may hold it up for good. */
const patience = 8000;

/** One question about closing at a time; whatever comes meanwhile changes nothing. `hangs`: a save never ended. */
let busy = false;

async function exclusively(close: (hangs: boolean) => Promise<boolean>): Promise<boolean> {
  if (busy) return false;
  busy = true;
  try {
    const hangs = await doesSavingHang();
    return (!hangs || (await leavesSaving())) && (await close(hangs));
  } catch (error) {
    notify(errorText(error, "Vemble couldn't close that. Please try again."), "error");
    return false;
  } finally {
    busy = false;
  }
}

async function doesSavingHang(): Promise<boolean> {
  const ended = savingEnds().then(() => false);
  let hangs = await within(patience, ended, true);
  // Whoever still chooses a name is held up by no disk.
  while (hangs && isAskingToSave()) hangs = await within(patience, ended, true);
  return hangs;
}

async function leavesSaving(
  what = "A design",
  outcome = "your work is kept and offered at the next start",
): Promise<boolean> {
  const answer = await desktop().confirm({
    message: `${what} is still being saved.`,
    detail: `Its disk may be out of reach. If you leave now, ${outcome}.`,
    buttons: ["Keep saving", "Leave"],
    defaultId: 0,
    cancelId: 0,
  });
  return answer === 1;
}

/** How a save ended that closing waits for; "left" when its disk holds it up and the user goes without it */
async function savedOrLeft(
  saving: Promise<boolean>,
  leaves: () => Promise<boolean>,
): Promise<boolean | "left"> {
  for (let wait = patience; ; ) {
    const saved = await within(wait, saving, null);
    if (saved !== null) return saved;
    if (isAskingToSave()) continue;
    if (await Promise.race([leaves(), saving.then(() => false)])) return "left";
    wait *= 4;
  }
}

/** Who doesn't want to be asked gets the unsaved work offered at the next start. */
const asks = (): boolean => shell.get().prefs.confirmClose !== false;

/** Also what is still changed while it is written: that would go with the tab. */
async function saveWhole(id: string): Promise<boolean> {
  for (;;) {
    const before = liveDesign(id);
    if (!(await saveDesignTab(id))) return false;
    // In a plain browser a design stays unsaved for good.
    if (!findTab(id)?.dirty || liveDesign(id) === before) return true;
  }
}

/** The tab closes, and the next start offers what it holds; false when no copy can be written. */
async function leaveDesignTab(id: string): Promise<boolean> {
  if (!(await copyNow(id))) return false;
  leaveCopy(id);
  removeTab(id);
  return true;
}

/** Answers whether the tab is gone. */
export const closeDesignTab = (id: string): Promise<boolean> =>
  exclusively(async (hangs) => {
    if (findTab(id)?.dirty) {
      if ((hangs || !asks()) && (await leaveDesignTab(id))) return true;
      activate(id);
      const answer = await askToSave(
        `Save changes to “${shownTitle(liveDesign(id).title)}”?`,
        "If you don't save, your changes since the last save will be lost.",
      );
      if (answer === "cancel") return false;
      const saved = answer === "drop" || (await savedOrLeft(saveWhole(id), leavesSaving));
      if (saved === "left") return leaveDesignTab(id);
      if (!saved) return false;
    }
    removeTab(id);
    await dropCopy(id);
    return true;
  });

/** Answers whether the app is gone. */
export const closeApp = (id: string): Promise<boolean> =>
  exclusively(async () => {
    const leave = await secureApp(id);
    if (!leave) return false;
    await leave();
    removeApp(id);
    return true;
  });

/**
 * Sees to the work that is open in an app. Null means that the user stays; else what is left to do once nothing can
 * stop the closing any more: what was not to be saved is thrown away only then.
 */
async function secureApp(id: string): Promise<(() => unknown) | null> {
  const handle = appHandle(id);
  const done = () => undefined;
  if (!(await mayEndWork(handle))) return null;
  if (!handle?.dirty()) return done;
  if (!asks() && (await handle.keep?.())) return done;
  const { unsaved } = appByID(id)!;
  if (unsaved === undefined) {
    // Once it is written, its small picture may still be drawn, slowly without a graphics card.
    const leaves = async () =>
      handle.dirty() &&
      (await leavesSaving(`“${handle.title()}”`, "your changes since the last save will be lost"));
    return (await savedOrLeft(saved(handle), leaves)) || (await leavesUnsaved(id, handle)) ? done : null;
  }
  activate(id);
  const answer = await askToSave(`Save changes to “${handle.title()}”?`, unsaved);
  if (answer === "drop") return () => handle.discard();
  if (answer === "cancel") return null;
  const outcome = await savedOrLeft(saved(handle), leavesSaving);
  const isSafe = outcome === "left" ? await handle.keep?.() : outcome;
  return isSafe ? done : null;
}

const mayEndWork = async (handle: HostedAppHandle | undefined): Promise<boolean> =>
  (await handle?.mayEndWork?.()) ?? true;

async function saved(handle: HostedAppHandle): Promise<boolean> {
  try {
    return await handle.save();
  } catch (error) {
    notify(errorText(error, `“${handle.title()}” couldn't be saved.`), "error");
    return false;
  }
}

async function leavesUnsaved(id: string, handle: HostedAppHandle): Promise<boolean> {
  activate(id);
  const answer = await desktop().confirm({
    message: `“${handle.title()}” couldn't be saved.`,
    detail: "If you leave now, your changes since the last save will be lost.",
    buttons: ["Leave without saving", "Stay"],
    defaultId: 1,
  });
  return answer === 0;
}

/** The host closes nothing before it has this answer, so every road ends in one. */
export async function answerCloseRequest(reason: CloseReason): Promise<void> {
  finishTyping();
  const mayClose = await exclusively(reason === "relaunch" ? secureForRestart : secureForClosing);
  if (mayClose) desktop().approveClose();
  else desktop().cancelClose();
}

/** Of what runs outside the apps, such as an import of photos, which goes on when the Darkroom is closed */
async function mayBreakOff(): Promise<boolean> {
  for (const work of [...unfinishedWork]) {
    const { message, detail, goOn, stop } = work;
    const answer = await desktop().confirm({
      ...{ message, detail, buttons: [goOn, stop] },
      ...{ defaultId: 0, cancelId: 0 },
    });
    // It may have ended while the question stood.
    if (answer !== 1 && unfinishedWork.has(work)) return false;
  }
  return true;
}

async function secureForRestart(): Promise<boolean> {
  if (!(await mayBreakOff())) return false;
  await writeWaiting();
  for (const { id } of shell.get().apps) {
    const handle = appHandle(id);
    if (!(await mayEndWork(handle))) return false;
    if (handle?.dirty() && !(await (handle.keep ? handle.keep() : handle.save())))
      throw new Error(`“${handle.title()}” isn't safe yet. Save it, then restart.`);
  }
  if (!(await copyAllNow())) {
    throw new Error("Vemble can't write safety copies now. Save your designs, then restart.");
  }
  await writeWaiting();
  await rememberSession();
  return true;
}

async function secureForClosing(hangs: boolean): Promise<boolean> {
  if (!(await mayBreakOff())) return false;
  await writeWaiting();
  const leaving: (() => unknown)[] = [];
  for (const { id } of shell.get().apps) {
    const leave = await secureApp(id);
    if (!leave) return false;
    leaving.push(leave);
  }
  const dirty = shell.get().tabs.filter((tab) => tab.dirty);
  if (dirty.length && ((asks() && !hangs) || !(await copyAllNow()))) {
    const answer = await askToSave(
      dirty.length === 1
        ? `Save changes to “${shownTitle(dirty[0].title)}” before closing?`
        : `You have ${dirty.length} designs with unsaved changes.`,
      "Choose Save to keep them as .vemble files.",
      dirty.length === 1 ? "Save" : "Save All",
    );
    if (answer === "cancel") return false;
    for (const { id } of dirty) {
      if (answer === "drop") {
        await dropCopy(id);
        continue;
      }
      activate(id);
      const saved = await savedOrLeft(saveWhole(id), leavesSaving);
      if (!saved || (saved === "left" && !(await copyNow(id)))) return false;
    }
  }
  for (const leave of leaving) await leave();
  // Saving has changed records of the library.
  await writeWaiting();
  await rememberSession();
  return true;
}

/** A full disk must not keep the window open for a list of paths. */
async function rememberSession(): Promise<void> {
  const open = shell.get().tabs.flatMap(({ filePath }) => filePath ?? []);
  await setPrefs({ lastSession: [...new Set([...open, ...openingPaths])] }).catch(() => undefined);
}
