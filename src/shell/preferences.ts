import { desktop } from "../bridge/desktop.ts";
import type { DesktopPrefs } from "../bridge/records.ts";
import { shell } from "./shell.ts";

let firstReading: Promise<DesktopPrefs> | null = null;

/** What was chosen while the stored record was on its way lies over it. */
export const readPreferences = (): Promise<DesktopPrefs> =>
  (firstReading ??= desktop()
    .prefs.get()
    .then((stored) => {
      const prefs = { ...stored, ...shell.get().prefs };
      shell.patch({ prefs });
      return prefs;
    }));

/** The record is written whole, so nothing is written before the stored one is known. */
export async function setPrefs(patch: DesktopPrefs): Promise<void> {
  shell.patch({ prefs: { ...shell.get().prefs, ...patch } });
  await readPreferences();
  await desktop().prefs.set(shell.get().prefs);
}
