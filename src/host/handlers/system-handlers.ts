import { statfs } from "node:fs/promises";
import { dirname } from "node:path";
import type { StorageReport } from "../../bridge/records.ts";
import { folderBytes } from "../files/folder-bytes.ts";
import type { Machine } from "../machine.ts";
import { cacheFolder } from "../window/browser.ts";
import type { MainWindow } from "../window/main-window.ts";

/** Hands paths and addresses to the system's own programs. */
export function systemHandlers(machine: Machine) {
  const { platform } = machine;
  const opener = platform === "darwin" ? "open" : platform === "win32" ? "explorer.exe" : "xdg-open";

  return {
    /** Shows the file selected in the file manager, or at least its folder. */
    async reveal(path: string): Promise<void> {
      if (platform === "darwin") return void (await machine.run("open", ["-R", path]));
      // Explorer takes quotation marks around the path alone; around all of it, it opens another folder.
      if (platform === "win32")
        return void (await machine.run("explorer.exe", [`/select,"${path}"`], { verbatim: true }));
      const address = new URL(`file://${encodeURI(path).replace(/[?#]/g, encodeURIComponent)}`).href;
      const shown = await machine.run("gdbus", [
        ...["call", "--session", "--timeout", "3", "--dest", "org.freedesktop.FileManager1"],
        ...["--object-path", "/org/freedesktop/FileManager1"],
        ...["--method", "org.freedesktop.FileManager1.ShowItems", JSON.stringify([address]), ""],
      ]);
      if (shown.code !== 0) await machine.run(opener, [dirname(path)]);
    },

    async openExternal(address: string): Promise<void> {
      if (!/^(https?|mailto):/.test(address)) return;
      // The file manager opens addresses too, but drops what stands behind a question mark.
      if (platform === "win32") await machine.run("rundll32", ["url.dll,FileProtocolHandler", address]);
      else await machine.run(opener, [address]);
    },

    /** Answers the system's error text, empty on success. */
    async openFolder(folder: string): Promise<string> {
      const { code, errors } = await machine.run(opener, [folder]);
      // Explorer answers 1 although it opened the folder.
      if (code === 0 || (platform === "win32" && code !== null)) return "";
      return errors.trim() || "No file manager was found.";
    },
  };
}

export async function storageReport(
  places: Pick<StorageReport, "userData" | "scratch" | "custom"> & { copies: string; profile: string },
  window: MainWindow | null,
): Promise<StorageReport> {
  const { userData, scratch, custom, copies, profile } = places;
  const volume = await statfs(custom ? dirname(scratch) : userData).catch(() => null);
  const [autosaveBytes, cacheBytes, appBytes] = await Promise.all([
    folderBytes(copies),
    folderBytes(cacheFolder(profile)),
    folderBytes(profile),
  ]);
  return {
    userData,
    scratch,
    custom,
    autosaveBytes,
    cacheBytes,
    appBytes,
    free: volume && volume.bavail * volume.bsize,
    total: volume && volume.blocks * volume.bsize,
    gpu: await graphicsStatus(window),
  };
}

async function graphicsStatus(window: MainWindow | null): Promise<string> {
  interface Info {
    gpu?: { featureStatus?: Record<string, string> };
  }
  const info = await window?.devtools.send<Info>("SystemInfo.getInfo").catch(() => null);
  return info?.gpu?.featureStatus?.gpu_compositing ?? "unknown";
}
