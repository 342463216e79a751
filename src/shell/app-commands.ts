import { keysText } from "../base/platform.ts";
import { desktop, isDesktopHost } from "../bridge/desktop.ts";
import type { PaletteCommand } from "../commands/menu-item.ts";
import { offeredApps } from "./apps.ts";
import { openShellDialog, shell } from "./shell.ts";
import { openApp } from "./tabs/app-tabs.ts";
import { openFromDialog, openPaths } from "./tabs/open.ts";
import { activate } from "./tabs/tabs.ts";
import { showWhatsNew } from "./updates/follow-updates.ts";

const recentOffered = 8;

const own: readonly Omit<PaletteCommand, "group">[] = [
  {
    id: "app:new",
    label: "New design",
    shortcut: keysText("⌘N"),
    icon: "plus",
    run: () => openShellDialog("new"),
  },
  {
    id: "app:print",
    label: "Print setup",
    icon: "ruler",
    keywords: "book cover wrap spine bleed trim paperback hardcover",
    run: () => openShellDialog("print"),
  },
  {
    id: "app:darkroom",
    label: "Darkroom — import, cull and develop photos",
    icon: "darkroom",
    run: () => openShellDialog("darkroom"),
  },
  { id: "app:report", label: "Report a problem", icon: "eye", run: () => openShellDialog("report") },
  {
    id: "app:open",
    label: "Open a design or picture",
    shortcut: keysText("⌘O"),
    icon: "folder",
    run: () => void openFromDialog(),
  },
  { id: "app:home", label: "Go to the home screen", icon: "home-mark", run: () => activate("home") },
  { id: "app:settings", label: "Settings", icon: "gear", run: () => openShellDialog("settings") },
  { id: "app:about", label: "About Vemble", icon: "sparkle", run: () => openShellDialog("about") },
];

/** In the app window only */
const hosted: readonly Omit<PaletteCommand, "group">[] = [
  { id: "app:whats-new", label: "What's new in this version", icon: "sparkle", run: showWhatsNew },
  {
    id: "app:updates",
    label: "Check for updates",
    icon: "download",
    run: () => {
      openShellDialog("settings", "updates");
      void desktop().updates?.check();
    },
  },
];

/** What the studio itself adds to every command palette */
export const appCommands = (): readonly PaletteCommand[] => [
  ...own.map((command) => ({ ...command, group: "Vemble" })),
  ...(isDesktopHost() ? hosted.map((command) => ({ ...command, group: "Vemble" })) : []),
  ...offeredApps().map(({ id, palette }) => ({
    ...palette,
    id: `app:${id}`,
    group: "Vemble",
    run: () => void openApp(id),
  })),
  ...shell
    .get()
    .recent.slice(0, recentOffered)
    .map(({ path, title }) => ({
      id: `recent:${path}`,
      label: title || path,
      group: "Recent designs",
      icon: "history",
      keywords: path,
      run: () => void openPaths([path]),
    })),
];
