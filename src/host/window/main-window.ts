import { desktopChannels, innerChannels } from "../../bridge/channels.ts";
import type { Machine } from "../machine.ts";
import { readPlace, type WindowState } from "./bounds.ts";
import { type Browser, usesX11 } from "./browser.ts";
import { controlWindow } from "./native-window.ts";
import { openPage, type PageEvents, type PageOptions } from "./page-session.ts";
import { watchWindows } from "./x11-windows.ts";

export interface MainWindowOptions extends PageOptions {
  openBrowser(): Browser;
  readonly headless: boolean;
  /** `window.json` as it was read */
  readonly stored: unknown;
}

export interface MainWindowEvents extends PageEvents {
  closed(): void;
  place(place: WindowState): void;
}

/** Opens the one window; `load` then brings the page into it. */
export async function openMainWindow(options: MainWindowOptions, machine: Machine, events: MainWindowEvents) {
  const stored = readPlace(options.stored);
  // The browser needs much longer for its first window than this for its start.
  const windows = usesX11(machine) && !options.headless ? watchWindows().catch(() => null) : null;
  const browser = options.openBrowser();
  void windows?.then((watch) => {
    watch?.frameless(browser.pid);
    if (stored?.covered) watch?.cover(stored.covered);
  });
  const ended = browser.ended.then(() => {
    void windows?.then((watch) => watch?.close());
    native?.forget();
    events.closed();
  });
  const { devtools } = browser;
  let native: Awaited<ReturnType<typeof controlWindow>> | undefined;
  const page = await openPage(devtools, options, events);
  native = await controlWindow(devtools, page.session, {
    fillsScreen: (maximized) => page.emit(desktopChannels.frame.onState, { maximized }),
    place: events.place,
    pixelRatio: async () => Number(await page.evaluate("devicePixelRatio")) || 1,
  });

  return {
    ...native,
    devtools,
    page,
    ended,
    async load(): Promise<void> {
      await Promise.all([page.load(), options.headless || native.settle(stored).catch(() => undefined)]);
      await page.painted();
      await windows?.then((watch) => watch?.uncover());
    },
    fullscreen: async () => (await native.bounds()).windowState === "fullscreen",
    async bringForward(): Promise<void> {
      await native.restore();
      await page.send("Page.bringToFront");
    },
    async setScale(scale: number): Promise<void> {
      page.emit(innerChannels.onScale, scale);
      await page.placeBridge(scale);
    },
    setTitle: (title: string) => page.evaluate(`document.title = ${JSON.stringify(title)}`),
    /** For a page that doesn't answer any more */
    kill: browser.kill,
    /** Without asking; whoever calls it has the page's approval. */
    async close(): Promise<void> {
      await native.remember().catch(() => undefined);
      await devtools.send("Browser.close").catch(() => undefined);
      await ended;
    },
  };
}

export type MainWindow = Awaited<ReturnType<typeof openMainWindow>>;
