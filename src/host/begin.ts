import { join } from "node:path";
import type { DesktopPrefs } from "../bridge/records.ts";
import { userDataFolder } from "./files/folders.ts";
import { createJsonStore, type JsonStore } from "./files/json-store.ts";
import { readPreferences } from "./handlers/preferences.ts";
import type { Machine } from "./machine.ts";
import { openPort, type Port } from "./port.ts";
import { takeLock } from "./single-instance.ts";
import { readPlace, usualPlace } from "./window/bounds.ts";
import { type Browser, type BrowserOptions, startBrowser } from "./window/browser.ts";
import { freeProfile } from "./window/profile-lock.ts";

interface BeginOptions extends Pick<BrowserOptions, "executable" | "headless" | "awake" | "openDebugging"> {
  /** Absolute paths from the command line */
  readonly paths: readonly string[];
}

export interface Beginning {
  readonly userData: string;
  /** The browser's folder in it */
  readonly profile: string;
  readonly json: JsonStore;
  /** As they were at the start */
  readonly preferences: DesktopPrefs;
  readonly port: Port;
  /** The one that was started at the very beginning, then new ones */
  openBrowser(): Browser;
  /** Tells the paths of all later starts, also of those that came before this call. */
  onSecondStart(listener: (paths: readonly string[]) => void): void;
  /** Lets the next start be a first one. */
  end(): void;
}

/**
 * The browser takes longest of all to start, so it comes first, and what it needs for that imports as little as it can.
 * Null when another studio runs already, which has taken the paths.
 */
export async function begin(machine: Machine, options: BeginOptions): Promise<Beginning | null> {
  const userData = userDataFolder(machine);
  const profile = join(userData, "Browser");
  const json = createJsonStore(userData);
  const preferences = readPreferences(json);
  const early: (readonly string[])[] = [];
  let tell = (paths: readonly string[]): void => void early.push(paths);
  const [port, lock] = await Promise.all([
    openPort(),
    takeLock(userData, options.paths, (paths) => tell(paths)),
  ]);
  if (!lock) {
    port.close();
    return null;
  }
  await freeProfile(machine, json, profile);
  const start = () => {
    const place = readPlace(json.read("window.json", null)) ?? usualPlace;
    const gpu = preferences.gpu !== false;
    return startBrowser({ ...options, place, gpu, port: port.number, profile }, machine);
  };
  let ahead: Browser | null = start();
  return {
    ...{ userData, profile, json, preferences, port },
    openBrowser() {
      const browser = ahead ?? start();
      ahead = null;
      return browser;
    },
    onSecondStart(listener) {
      tell = listener;
      for (const paths of early.splice(0)) listener(paths);
    },
    end() {
      lock.close();
      port.close();
    },
  };
}
