import { writeStoredText } from "../base/stored-json.ts";
import { desktop } from "../bridge/desktop.ts";
import type { DesktopPrefs, PrefsOutcome } from "../bridge/records.ts";
import { shell } from "./shell.ts";

let firstReading: Promise<DesktopPrefs> | null = null;

/** What was chosen while the stored record was on its way lies over it. */
export const readPreferences = (): Promise<DesktopPrefs> =>
  (firstReading ??= desktop()
    .prefs.get()
    .then((stored) => {
      const prefs = { ...stored, ...shell.get().prefs };
      shell.patch({ prefs });
      mirror(prefs);
      return prefs;
    }));

/** The record is written whole, so nothing is written before the stored one is known. */
export async function setPrefs(patch: DesktopPrefs): Promise<PrefsOutcome> {
  shell.patch({ prefs: { ...shell.get().prefs, ...patch } });
  await readPreferences();
  const { prefs } = shell.get();
  mirror(prefs);
  return desktop().prefs.set(prefs);
}

/**
 * What the canvas, the history and the picture cache read, each from its own key. Written at every start as well,
 * since the browser may lose what was stored in its last minute.
 */
function mirror({ quality = "balanced", history = 100, cache = 64 }: DesktopPrefs): void {
  writeStoredText("vemble-quality", String(quality));
  writeStoredText("vemble-history-limit", String(history));
  writeStoredText("vemble-cache-mp", String(cache));
}
