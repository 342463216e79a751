import { copyFile, mkdir, rename, rm } from "node:fs/promises";
import { basename, extname, join } from "node:path";
import { exportFilter } from "../../bridge/file-endings.ts";
import type { Devtools } from "../devtools.ts";
import type { Dialogs } from "../dialogs/dialogs.ts";
import { safeName } from "../files/safe-name.ts";

interface Surroundings {
  readonly dialogs: Dialogs;
  /** Where downloads lie until the user has said where to */
  readonly waitingRoom: string;
  readonly downloads: string;
  /** Set: downloads go there unasked */
  readonly target: string | undefined;
}

/** Downloads that the page starts are exports: the user says where each goes. */
export async function takeDownloads(devtools: Devtools, around: Surroundings): Promise<void> {
  const { dialogs, waitingRoom, downloads, target } = around;
  const names = new Map<string, string>();
  await rm(waitingRoom, { recursive: true, force: true });
  await mkdir(waitingRoom, { recursive: true });
  devtools.on("Browser.downloadWillBegin", ({ guid, suggestedFilename }) => {
    names.set(String(guid), safeName(String(suggestedFilename)));
  });
  devtools.on("Browser.downloadProgress", ({ guid, state, totalBytes }) => {
    const name = names.get(String(guid));
    if (!name || state === "inProgress") return;
    names.delete(String(guid));
    if (target) console.log(`[download] ${state} ${name} ${totalBytes}`);
    if (state === "completed") {
      place(join(waitingRoom, String(guid)), name).catch((error) => console.error(String(error)));
    }
  });
  await devtools.send("Browser.setDownloadBehavior", {
    behavior: "allowAndName",
    downloadPath: waitingRoom,
    eventsEnabled: true,
  });

  async function place(file: string, name: string): Promise<void> {
    const filters = extname(name) ? [exportFilter(extname(name).slice(1).toLowerCase())] : [];
    const path = target
      ? join(target, name)
      : await dialogs.save({ title: "Export", folder: downloads, name: basename(name), filters });
    if (!path) return rm(file, { force: true });
    await moveAcross(file, path);
  }
}

async function moveAcross(from: string, to: string): Promise<void> {
  await rename(from, to).catch(async () => {
    await copyFile(from, `${to}.part`);
    await rename(`${to}.part`, to);
    await rm(from);
  });
}
