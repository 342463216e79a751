import { clamp } from "../../base/maths.ts";
import type { DesktopPrefs, PrefsOutcome } from "../../bridge/records.ts";
import type { ChosenFiles } from "../files/chosen-files.ts";
import type { JsonStore } from "../files/json-store.ts";
import type { SafetyCopies } from "./safety-copies.ts";

const file = "prefs.json";

/** 0.8 to 1.4; 1 when none is set */
export function interfaceScale(prefs: DesktopPrefs): number {
  const { uiScale } = prefs;
  return typeof uiScale === "number" && Number.isFinite(uiScale) ? clamp(uiScale, 0.8, 1.4) : 1;
}

/** The folder that the user chose for scratch files, or null for the user-data folder. */
export const scratchOf = ({ scratch }: DesktopPrefs): string | null =>
  typeof scratch === "string" && scratch ? scratch : null;

export const readPreferences = (json: JsonStore): DesktopPrefs => json.read<DesktopPrefs>(file, {});

interface Surroundings {
  readonly json: JsonStore;
  readonly copies: SafetyCopies;
  readonly chosen: ChosenFiles;
  readonly scratch: { root: string | null };
  setScale(scale: number): void;
  setUpdates(prefs: DesktopPrefs): void;
}

export function preferenceHandlers({ json, copies, chosen, scratch, setScale, setUpdates }: Surroundings) {
  return {
    get: () => json.read<DesktopPrefs>(file, {}),
    async set(prefs: DesktopPrefs = {}): Promise<PrefsOutcome> {
      const root = scratchOf(prefs);
      let copiesMoved = false;
      if (root !== scratch.root) {
        if (root && !chosen.has(root)) throw new Error("Choose the scratch folder in Settings first.");
        const [before, old] = [scratch.root, copies.folder()];
        scratch.root = root;
        copiesMoved = await copies.moveFrom(old).catch((cause) => {
          scratch.root = before;
          throw new Error("Vemble can't write into that folder. Choose another one.", { cause });
        });
      }
      if (typeof prefs.uiScale === "number") setScale(interfaceScale(prefs));
      await json.write(file, prefs);
      setUpdates(prefs);
      return { copiesMoved };
    },
  };
}
