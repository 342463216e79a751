/*
 * Keeps the recent files in the shell's state and in the desktop's store. Each change waits for
 * the first reading, works on the shell's list, shows the result and then stores it whole. A
 * failed write is swallowed, so the shown list stays changed.
 */
import { desktop } from "../../bridge/desktop.ts";
import type { RecentEntry } from "../../bridge/records.ts";
import type { Design } from "../../design/records/index.ts";
import { shell } from "../shell.ts";

const most = 30;
const thumbnailSide = 320;

/**
 * Holds the promise, not the list: overlapping calls share one reading, and no later one patches
 * the stored list over a change.
 */
let firstReading: Promise<readonly RecentEntry[]> | null = null;

/** The list is written whole, so nothing is written before the stored one is known. */
export const readRecent = (): Promise<readonly RecentEntry[]> =>
  (firstReading ??= desktop()
    .recent.get()
    .then((recent) => {
      shell.patch({ recent });
      return recent;
    }));

async function changeRecent(change: (list: readonly RecentEntry[]) => readonly RecentEntry[]): Promise<void> {
  await readRecent();
  // Taken after the wait, with no pause before the patch, so overlapping changes build on each
  // other. A 31st entry drops off the end.
  const recent = change(shell.get().recent).slice(0, most);
  shell.patch({ recent });
  await desktop()
    .recent.set(recent)
    .catch(() => undefined);
}

/** Puts the file at the head of the list. */
export async function rememberRecent(path: string, title: string, doc: Design): Promise<void> {
  const { thumbnailOf } = await import("../thumbnails.ts");
  const thumb = await thumbnailOf(doc, thumbnailSide);
  await changeRecent((list) => {
    const old = list.find((entry) => entry.path === path);
    // When no picture can be drawn, the earlier one stays.
    const entry = { path, title, thumb: thumb ?? old?.thumb ?? null, openedAt: Date.now() };
    return [entry, ...list.filter((other) => other !== old)];
  });
}

export const forgetRecent = (path: string): Promise<void> =>
  changeRecent((list) => list.filter((entry) => entry.path !== path));

export const clearRecent = (): Promise<void> => changeRecent(() => []);
