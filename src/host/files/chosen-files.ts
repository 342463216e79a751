import { dirname, resolve } from "node:path";
import type { JsonStore } from "./json-store.ts";

const store = "chosen.json";
const most = 2000;
/** What the studio writes over; films and pictures are only read. */
const isOwnFile = (path: string): boolean => /\.(vemble|vemblekivo|bvscene)$/i.test(path);

/**
 * The paths that the user chose, dropped or opened, in this run or an earlier one. The page may have files written
 * there and nowhere else.
 */
export function rememberChosen(json: JsonStore) {
  const paths = new Set(json.read<readonly unknown[]>(store, []).filter((path) => typeof path === "string"));
  const remember = async (path: string): Promise<void> => {
    const whole = resolve(path);
    // The newest stands last.
    paths.delete(whole);
    paths.add(whole);
    // The frames of a film, taken in by the thousand, must not keep the open designs from being saved.
    for (const isOld of [(each: string) => !isOwnFile(each), () => true])
      for (const oldest of paths) {
        if (paths.size <= most) break;
        if (isOld(oldest)) paths.delete(oldest);
      }
    await json.write(store, [...paths]).catch(() => undefined);
  };
  return {
    add: (path: string): void => void remember(path),
    /** Before something is written there: should this run be killed meanwhile, the next one removes what is left of it. */
    addFirst: remember,
    has: (path: string): boolean => paths.has(resolve(path)),
    folders: (): string[] => [...paths].map((path) => dirname(path)),
  };
}

export type ChosenFiles = ReturnType<typeof rememberChosen>;
