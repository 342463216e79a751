import { dirname, resolve } from "node:path";
import type { JsonStore } from "./json-store.ts";

const store = "chosen.json";
const most = 2000;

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
    for (const oldest of paths) {
      if (paths.size <= most) break;
      paths.delete(oldest);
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
