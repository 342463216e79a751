import { readStoredJson, writeStoredJson } from "../base/stored-json.ts";
import type { VembleDesktop } from "./channels.ts";
import { createDialogDrawer } from "./drawn/dialogs.ts";
import type { FolderReader } from "./drawn/file-form.ts";
import { dialogFilters } from "./file-endings.ts";
import type {
  DesktopPrefs,
  DrawnAnswer,
  FileContent,
  FileRecord,
  OpenDialogOptions,
  RecentEntry,
} from "./records.ts";

const recentKey = "vemble-desktop-recent";
const prefsKey = "vemble-desktop-prefs";

/** Stands in for the host when the page runs in a plain browser. What only a host can do is absent. */
export function createBrowserFallback(): VembleDesktop {
  const copies = new Map<string, string>();
  const never = () => () => undefined;
  const nothing = () => undefined;
  return {
    info: async () => ({
      platform: /mac/i.test(navigator.platform) ? "darwin" : "web",
      version: "1.1.2",
      plimsaOrigin: location.origin,
      passingFolders: [],
      fullscreen: false,
      dark: true,
    }),
    openDialog: pickFiles,
    readFile: async (path) => {
      throw new Error(`Can't open ${path} in a browser.`);
    },
    pathForFile: async () => null,
    saveFile: async ({ data, suggestedName = "Untitled.vemble" }) => {
      download(typeof data === "object" && "kept" in data ? data.data : data, suggestedName);
      return null;
    },
    exportFile: async ({ data, extension = "png", suggestedName = `vemble.${extension}` }) => {
      download(data, suggestedName);
      return { path: suggestedName, name: suggestedName };
    },
    reveal: async () => undefined,
    openExternal: async (address) => void window.open(address, "_blank", "noopener"),
    autosave: {
      write: async (id, content) => {
        if (typeof content === "string") copies.set(id, content);
        return true;
      },
      describe: async () => undefined,
      remove: async (id) => void copies.delete(id),
      list: async () => [],
      onFoundLate: never,
      setAside: async () => null,
    },
    recent: {
      get: async () => readStoredJson<readonly RecentEntry[]>(recentKey, []),
      set: async (list) => {
        writeStoredJson(recentKey, list);
        return list;
      },
    },
    prefs: {
      get: async () => readStoredJson<DesktopPrefs>(prefsKey, {}),
      set: async (prefs) => {
        writeStoredJson(prefsKey, prefs);
        return { copiesMoved: false };
      },
    },
    setMenu: nothing,
    setEdited: nothing,
    setTitle: (title) => {
      document.title = title ? `${title} — Vemble` : "Vemble";
    },
    confirm: (options) =>
      new Promise((resolve) => {
        const answer = (_: string, pressed: DrawnAnswer) => resolve(Number(pressed));
        createDialogDrawer(answer, noFolders)({ id: "", kind: "ask", ...options });
      }),
    approveClose: nothing,
    cancelClose: nothing,
    ready: nothing,
    storage: async () => ({
      userData: "browser",
      scratch: "browser",
      custom: false,
      autosaveBytes: 0,
      cacheBytes: 0,
      appBytes: 0,
      free: null,
      total: null,
      gpu: "browser",
    }),
    chooseFolder: async () => null,
    clearCache: async () => true,
    openFolder: async () => "",
    relaunch: async () => location.reload(),
    onCommand: never,
    onOpenPaths: never,
    onFullscreen: never,
    onFocus: never,
    onCloseRequest: never,
  };
}

const noFolders: FolderReader = {
  listFolder: () => Promise.reject(new Error("A browser shows no folders.")),
  makeFolder: () => Promise.reject(new Error("A browser makes no folders.")),
};

function pickFiles({ kind = "open", multiple = false, more }: OpenDialogOptions = {}) {
  return new Promise<readonly FileRecord[]>((resolve, reject) => {
    const input = document.createElement("input");
    input.type = "file";
    input.multiple = multiple;
    input.accept = (dialogFilters(kind, more)[0]?.endings ?? []).map((ending) => `.${ending}`).join(",");
    input.addEventListener("cancel", () => resolve([]));
    input.addEventListener("change", () => {
      Promise.all([...(input.files ?? [])].map(readPicked)).then(resolve, reject);
    });
    input.click();
  });
}

const readPicked = (file: File): FileRecord => ({
  path: "",
  name: file.name,
  size: file.size,
  modified: file.lastModified,
  data: file,
});

function download(data: FileContent, name: string): void {
  const link = document.createElement("a");
  link.href = URL.createObjectURL(new Blob([data as BlobPart]));
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
