import { unfinishedWork } from "../base/unfinished-work.ts";
import { desktop } from "../bridge/desktop.ts";
import { installWindowEdges } from "../bridge/window-frame.ts";
import { isModalOpen, notify } from "../kit/index.ts";
import { followAccount } from "../service/account.ts";
import { pictures } from "../store/pictures.ts";
import { recordsCameBack } from "../store/second-copies.ts";
import { studioApps } from "./apps.ts";
import { startMenus } from "./menus.ts";
import { readPreferences } from "./preferences.ts";
import { followPresence } from "./presence.ts";
import { restHiddenApps } from "./rest-hidden.ts";
import { closeShellDialog, openShellDialog, shell } from "./shell.ts";
import { answerCloseRequest } from "./tabs/close.ts";
import { openPaths } from "./tabs/open.ts";
import { readRecent } from "./tabs/recent.ts";
import { copiesToOffer, hadCopy } from "./tabs/restore.ts";
import { findTab, isTabID } from "./tabs/tabs.ts";
import { followUpdates } from "./updates/follow-updates.ts";
import { installWindowEvents } from "./window-events.ts";

const pictureSweep = 30_000;
/** Milliseconds after the start, when nobody waits for anything any more */
const tidying = 120_000;

/** Only asks, so that the host hears at once that the page is ready; its answers come in any order. */
export function startShell(): void {
  const host = desktop();
  void host.info().then((info) => shell.patch({ info, fullscreen: info.fullscreen }));
  void readRecent();
  const broughtBack = bringBack().catch((error) => console.error(error));
  let offering = broughtBack;
  host.autosave.onFoundLate(() => {
    offering = offering.then(offerLate).catch((error) => console.error(error));
  });
  host.onFullscreen((fullscreen) => shell.patch({ fullscreen }));
  host.onFocus((focused) => shell.patch({ focused }));
  // After the others, so that what was just asked for is in front.
  host.onOpenPaths((paths) => {
    uncoverTabs();
    void broughtBack.then(() => openPaths(paths));
  });
  host.onCloseRequest((reason) => void answerCloseRequest(reason));
  host.ready(studioApps.flatMap(({ files }) => files?.endings ?? []));
  startMenus();
  installWindowEdges();
  installWindowEvents();
  followPresence();
  followAccount();
  followUpdates();
  restHiddenApps();
  recordsCameBack.on((count) =>
    notify(`Vemble's own library was damaged. ${things(count)} came back from a second copy.`),
  );
  setInterval(() => pictures.sweep(), pictureSweep);
  setTimeout(() => void forgetLostVersions().catch(console.error), tidying);
}

/** Who opens a file from outside wants to see it, and the Darkroom takes the whole window. */
function uncoverTabs(): void {
  if (shell.get().dialog?.id === "darkroom" && !unfinishedWork.size) closeShellDialog();
}

const things = (count: number): string => (count === 1 ? "One thing" : `${count} things`);

/** Days for which versions stay of a design that was closed without ever being saved, as its safety copy may turn up */
const daysKept = 30;

async function forgetLostVersions(): Promise<void> {
  const { forgetVembleVersions } = await import("../store/local-store.ts");
  const isGone = (projectID: string) => isTabID(projectID) && !findTab(projectID) && !hadCopy(projectID);
  await forgetVembleVersions(isGone, new Date(Date.now() - daysKept * 86_400_000));
}

/** Unsaved work goes before the designs that were open when the studio was last closed. */
async function bringBack(): Promise<void> {
  const { reopen, lastSession } = await readPreferences();
  const copies = await copiesToOffer();
  if (copies.length) openShellDialog("restore", copies);
  else if (reopen !== false && Array.isArray(lastSession)) await openPaths(lastSession);
}

/** The user has begun to work: the question waits until no other one is open. */
async function offerLate(): Promise<void> {
  const copies = await copiesToOffer();
  if (!copies.length) return;
  while (shell.get().dialog || isModalOpen()) await new Promise((resolve) => setTimeout(resolve, 1000));
  openShellDialog("restore", copies);
}
