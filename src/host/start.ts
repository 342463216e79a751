import { spawn } from "node:child_process";
import { readdir } from "node:fs/promises";
import { join } from "node:path";
import { commonChannels, desktopChannels, innerChannels } from "../bridge/channels.ts";
import { hostItems } from "../bridge/menu-tree.ts";
import { pageOrigin } from "../bridge/page-address.ts";
import type { Route } from "./answer.ts";
import type { Beginning } from "./begin.ts";
import { chooseDialogs } from "./dialogs/choose-dialogs.ts";
import { removeLeftovers } from "./files/atomic-write.ts";
import { rememberChosen } from "./files/chosen-files.ts";
import { fileSums } from "./files/file-sums.ts";
import { findHomeFolders, passingFolders, sceneFolder } from "./files/folders.ts";
import { addToRecentDocuments } from "./files/recent-documents.ts";
import { moveToTrash } from "./files/trash.ts";
import { truePath } from "./files/true-path.ts";
import { rawDecoder } from "./handlers/decode-raw.ts";
import { takeDownloads } from "./handlers/downloads.ts";
import { exportHandlers } from "./handlers/exports.ts";
import { fileHandlers } from "./handlers/file-handlers.ts";
import { kivoHandlers } from "./handlers/kivo.ts";
import { libraryHandlers, photoThumbnails } from "./handlers/library.ts";
import { mediaFiles } from "./handlers/media-files.ts";
import { interfaceScale, preferenceHandlers, scratchOf } from "./handlers/preferences.ts";
import { recentHandlers } from "./handlers/recent.ts";
import { safetyCopies } from "./handlers/safety-copies.ts";
import { sceneFiles, sceneHandlers } from "./handlers/scenes.ts";
import { storageReport, systemHandlers } from "./handlers/system-handlers.ts";
import { watchedFolder } from "./handlers/watched-folder.ts";
import { createLifecycle } from "./lifecycle.ts";
import type { Machine } from "./machine.ts";
import { createMenu } from "./menu.ts";
import { createPathQueue } from "./open-paths.ts";
import { type Handlers, handlersByChannel } from "./page-link.ts";
import { pageTexts } from "./page-texts.ts";
import { startServer } from "./server.ts";
import { createAccount } from "./service/account.ts";
import { createServiceProxy } from "./service/proxy.ts";
import { sharpArt } from "./sharp-art.ts";
import { releaseKey } from "./updates/release-key.ts";
import { createUpdater } from "./updates/updater.ts";
import { watchPage } from "./watch-page.ts";
import { usesX11 } from "./window/browser.ts";
import { type MainWindow, openMainWindow } from "./window/main-window.ts";
import { fillsScreen } from "./window/native-window.ts";

export interface StudioOptions {
  readonly version: string;
  /** Absolute paths from the command line */
  readonly paths: readonly string[];
  readonly routes: readonly Route[];
  /** The folder of the built-in art */
  readonly art: string;
  /** Source of the page's end of the bridge */
  readonly bridgeScript: string;
  /** A working copy rather than an installed one */
  readonly development: boolean;
  readonly headless: boolean;
  /** Runs once the first window has loaded its page */
  opened?(studio: Studio): void | Promise<void>;
}

export interface Studio {
  readonly window: MainWindow;
  readonly menu: ReturnType<typeof createMenu>;
  runMenuItem(id: string): void;
  /** Ends the studio without asking the page */
  end(): Promise<void>;
}

/** All that the studio's host does, around a browser that is starting. */
export async function startStudio(
  machine: Machine,
  beginning: Beginning,
  options: StudioOptions,
): Promise<void> {
  const { environment, platform } = machine;
  const { userData, profile, json, preferences: startPreferences } = beginning;
  const scratch = { root: scratchOf(startPreferences) };
  let scale = interfaceScale(startPreferences);
  let window: MainWindow | null = null;
  let opening: Promise<void> | null = null;

  const chosen = rememberChosen(json);
  const texts = pageTexts(json);
  const queue = createPathQueue((paths) => {
    for (const path of paths) chosen.add(path);
    window?.page.emit(commonChannels.onOpenPaths, paths);
    void window?.bringForward();
  });
  const art = sharpArt({
    folder: join(userData, "Art HD"),
    art: join(options.art, "vemble-art"),
    server: environment.VEMBLE_ART_HD_BASE,
  });
  const homeFolder = await findHomeFolders(machine);
  const sceneLibrary = await truePath(
    (options.development && environment.VEMBLE_BRONTIVO_DIR) || sceneFolder(homeFolder("Documents"), machine),
  );
  const plimsaOrigin = (environment.VEMBLE_PLIMSA_ORIGIN ?? "").replace(/\/+$/, "");
  const account = plimsaOrigin
    ? createAccount({
        origin: plimsaOrigin,
        providers: (environment.VEMBLE_SIGN_IN_PROVIDERS ?? "").split(/[\s,]+/).filter(Boolean),
        browser: () => window && { devtools: window.devtools, session: window.page.session },
        changed: () => window?.page.emit(desktopChannels.onAccountChanged),
        link: (address) => void system.openExternal(address),
      })
    : null;
  const service =
    account && createServiceProxy({ origin: plimsaOrigin, account, version: options.version, platform });
  const libraryRoot = join(userData, "Library");
  const server = await startServer(
    [art, mediaFiles, sceneFiles(sceneLibrary), photoThumbnails(libraryRoot), ...options.routes],
    service ?? undefined,
    beginning.port,
  );
  queue.add(options.paths);

  const lifecycle = createLifecycle({
    platform,
    windowExists: () => window !== null,
    askPage(reason) {
      window?.page.emit(commonChannels.onCloseRequest, reason);
      answers.closing();
    },
    closeWindow: () => void window?.close(),
    quit: beginning.end,
  });

  const copies = safetyCopies(
    userData,
    json,
    () => scratch.root,
    () => window?.page.emit(commonChannels.autosave.onFoundLate),
  );
  const dialogs = chooseDialogs(machine, (dialog) => window?.page.emit(innerChannels.onDialog, dialog));
  const system = systemHandlers(machine);
  const files = {
    dialogs,
    chosen,
    homeFolder,
    downloadFolder: environment.VEMBLE_DOWNLOAD_DIR,
    addToRecentDocuments: (path: string) => void addToRecentDocuments(machine, path),
    fillField: (token: string, path: string) => window?.page.fillField(token, path),
  };
  const exports = exportHandlers({ ...files, json });
  const menu = createMenu({
    platform,
    development: options.development && Boolean(environment.VEMBLE_DEV),
    dump: Boolean(environment.VEMBLE_MENU_DUMP),
  });
  const recent = recentHandlers(json, menu.setRecent);
  const photos = watchedFolder((files) => window?.page.emit(desktopChannels.onFolderFiles, files));
  const decodeRaw = rawDecoder(machine);

  const answers = watchPage(dialogs.system, {
    ping: async () => window?.page.evaluate("0"),
    listening: () => queue.listening,
    approve: () => lifecycle.approve(),
    reload: () => void window?.page.reload(),
    kill: () => window?.kill(),
  });

  const updater = createUpdater({
    base: (environment.VEMBLE_UPDATE_BASE ?? "").replace(/\/+$/, ""),
    key: (options.development && environment.VEMBLE_UPDATE_KEY) || releaseKey,
    platform: (options.development && environment.VEMBLE_UPDATE_AS) || platform,
    arch: process.arch === "arm64" ? "arm64" : "x64",
    version: options.version,
    folder: join(userData, "Updates"),
    downloads: homeFolder("Downloads"),
    auto: startPreferences.autoUpdate !== false,
    channel: startPreferences.updateChannel === "beta" ? "beta" : "stable",
    changed: (state) => window?.page.emit(desktopChannels.updates.onState, state),
    closeThen: (action) =>
      lifecycle.closeThen(async () => {
        await action();
        await window?.close();
      }),
  });

  const handlers: Handlers = {
    ...fileHandlers(files),
    kivo: { ...kivoHandlers({ ...files, userData, textsWritten: texts.written }), ...exports.handlers },
    brontivo: sceneHandlers({
      ...files,
      ...system,
      root: sceneLibrary,
      moveToTrash: (path) => moveToTrash(machine, path),
    }),
    ...dialogs.drawn.folders,
    dialogAnswer: dialogs.drawn.answer,
    info: async () => ({
      platform,
      version: options.version,
      engine: (await window?.devtools.send<{ product: string }>("Browser.getVersion"))?.product ?? "",
      plimsaOrigin,
      passingFolders: await passingFolders(machine),
      fullscreen: (await window?.fullscreen()) ?? false,
      dark: true,
    }),
    fileSums,
    ...photos,
    ...(decodeRaw && { decodeRaw }),
    library: libraryHandlers(libraryRoot),
    ...(account && { account: account.handlers }),
    reveal: system.reveal,
    openExternal: system.openExternal,
    autosave: copies,
    recent,
    prefs: preferenceHandlers({
      json,
      copies,
      chosen,
      scratch,
      setScale(value) {
        scale = value;
        void window?.setScale(value);
      },
      setUpdates({ autoUpdate, updateChannel }) {
        updater.setAuto(autoUpdate !== false);
        updater.setChannel(updateChannel === "beta" ? "beta" : "stable");
      },
    }),
    updates: updater.handlers,
    setMenu: menu.set,
    setEdited: () => undefined,
    setTitle: (title) => void window?.setTitle(title ? `${title} — Vemble` : "Vemble"),
    confirm: dialogs.ask,
    approveClose: () => lifecycle.approve(),
    cancelClose: lifecycle.cancel,
    ready: queue.pageReady,
    storage: () =>
      storageReport(
        {
          userData,
          scratch: scratch.root ? join(scratch.root, "Vemble Scratch") : userData,
          custom: scratch.root !== null,
          copies: copies.folder(),
          profile,
        },
        window,
      ),
    async chooseFolder(title = "Choose a folder") {
      const folder = await dialogs.folder({ title, folder: homeFolder("Documents") });
      if (folder) chosen.add(folder);
      return folder;
    },
    async fillFolderField(id, title) {
      const folder = await dialogs.folder({ title, folder: homeFolder("Pictures") });
      const field = `document.getElementById(${JSON.stringify(id)})`;
      const objectId = folder && (await window?.page.evaluate(field, { returnByValue: false }));
      if (!objectId) return false;
      await window?.page.send("DOM.setFileInputFiles", { files: [folder], objectId });
      return true;
    },
    async clearCache() {
      await window?.page.send("Network.clearBrowserCache");
      const storageTypes = "cache_storage,shader_cache";
      await window?.page
        .send("Storage.clearDataForOrigin", { origin: pageOrigin, storageTypes })
        .catch(() => undefined);
      return true;
    },
    openFolder: (which) =>
      system.openFolder(
        which === "scratch" && scratch.root ? join(scratch.root, "Vemble Scratch") : userData,
      ),
    relaunch: () =>
      lifecycle.closeThen(async () => {
        await window?.close();
        // The files of the first start were opened then.
        const [script, ...rest] = process.argv.slice(1);
        const values = [script!, ...rest.filter((value) => value.startsWith("-"))];
        spawn(process.execPath, values, { detached: true, stdio: "inherit", windowsHide: true }).unref();
      }, "relaunch"),
    async pathForFile(token) {
      const given = await window?.page.pathForFile(token);
      const path = given ? await truePath(given) : null;
      if (path) chosen.add(path);
      return path;
    },
    moved: () => window?.moved(),
    stored: texts.keep,
    closeHeard: answers.heard,
    menuItem: runMenuItem,
    ...(usesX11(machine) && {
      frame: {
        close,
        minimize: () => void window?.minimize(),
        toggleMaximize: () => void window?.toggle("maximized"),
        drag: (step) => window?.drag(step),
        state: async () => ({ maximized: fillsScreen((await window?.bounds()) ?? {}) }),
      },
    }),
  };

  function close(): void {
    if (lifecycle.windowMayClose()) void window?.close();
  }

  function runMenuItem(id: string): void {
    if (id.startsWith(hostItems.openRecent)) queue.add([id.slice(hostItems.openRecent.length)]);
    else if (id === hostItems.fullscreen) void window?.toggle("fullscreen");
    else if (id === hostItems.minimize) void window?.minimize();
    else if (id === hostItems.zoom) void window?.toggle("maximized");
    else if (id === hostItems.reload) void window?.page.reload();
    else if (id === hostItems.close) close();
    else if (id === hostItems.quit) lifecycle.quit();
    else window?.page.emit(commonChannels.onCommand, id);
  }

  const byChannel = handlersByChannel(handlers);

  /** In front of all others; several starts at one moment open one window. */
  async function showWindow(): Promise<void> {
    if (window && !opening) return window.bringForward();
    opening ??= openWindow().finally(() => {
      opening = null;
    });
    await opening;
  }

  async function openWindow(): Promise<void> {
    lifecycle.windowOpened();
    window = await openMainWindow(
      {
        openBrowser: beginning.openBrowser,
        server,
        stored: json.read("window.json", null),
        headless: options.headless,
        scale,
        storedTexts: texts.now,
        bridgeScript: options.bridgeScript,
        handlers: byChannel,
      },
      machine,
      {
        loading: queue.pageLoading,
        loaded: queue.pageLoaded,
        replaced() {
          queue.pageReplaced();
          lifecycle.pageStarted();
          dialogs.drawn.pageStarted();
          void exports.abortAll();
        },
        closing: lifecycle.windowMayClose,
        closed() {
          window = null;
          account?.windowClosed();
          answers.stop();
          void exports.abortAll();
          lifecycle.windowClosed();
        },
        crashed: answers.crashed,
        opened: (page) => account?.takes(page) ?? false,
        link: (address) => account?.opens(address) || void system.openExternal(address),
        place: (place) => void json.write("window.json", place).catch(() => undefined),
        message: (text) => options.development && console.error(`[console] ${text}`),
      },
    );
    // The page may call at once, so it loads only now that the window is known here.
    const loaded = window.load();
    answers.start();
    await takeDownloads(window.devtools, {
      dialogs,
      waitingRoom: join(userData, "Downloads"),
      downloads: homeFolder("Downloads"),
      target: environment.VEMBLE_DOWNLOAD_DIR,
    });
    await loaded;
  }

  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const) process.on(signal, () => lifecycle.quit());
  beginning.onSecondStart((paths) => {
    queue.add(paths);
    void showWindow();
  });
  await showWindow();
  photos.watchFolder(startPreferences.watchFolder);
  updater.start();
  void exports.removeLeftovers();
  void removeLeftovers([
    userData,
    ...["Kivo", "Kivo/Generated", "Art HD"].map((folder) => join(userData, folder)),
    ...(await readdir(libraryRoot).catch(() => [])).map((shelf) => join(libraryRoot, shelf)),
    copies.folder(),
    ...["Scenes", "Scenes/.thumbs", "Frames", "Assets"].map((folder) => join(sceneLibrary, folder)),
    ...chosen.folders(),
  ]);
  if (window) {
    await options.opened?.({ window, menu, runMenuItem, end: lifecycle.approve });
  }
}
