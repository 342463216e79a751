import { desktop } from "../../bridge/desktop.ts";
import type { FileRecord, SafetyCopyAbout } from "../../bridge/records.ts";
import type { DesignTab } from "./design-tab.ts";

interface Stamp {
  readonly size: number;
  readonly modified: number;
  /** A project file tells in its first lines when it was written, so no two writes begin alike. */
  readonly beginning: string;
}

const beginningBytes = 4096;

/** Each open design's file, as the studio last read or wrote it */
const stamps = new Map<string, Stamp>();

const stampOf = async ({ size, modified, data }: FileRecord): Promise<Stamp> => ({
  size,
  modified,
  beginning: await data.slice(0, beginningBytes).text(),
});

const readNow = (path: string): Promise<FileRecord | null> =>
  desktop()
    .readFile(path, beginningBytes)
    .catch(() => null);

/** The tab's file was just opened or written. `modified`: when it had been changed before it was read */
export async function rememberFile(id: string, path: string, modified?: number): Promise<void> {
  const file = await readNow(path);
  if (!file) return;
  const stamp = await stampOf(file);
  // What somebody else has written since is unknown here.
  const isOther = modified !== undefined && modified !== file.modified;
  stamps.set(id, isOther ? { ...stamp, modified, beginning: "" } : stamp);
}

/** What the tab's file was when it was last at hand: its disk may be away just now. */
export function expectFile(id: string, { size, modified }: NonNullable<SafetyCopyAbout["file"]>): void {
  stamps.set(id, { size, modified, beginning: "" });
}

export function knownFile(id: string): SafetyCopyAbout["file"] {
  const stamp = stamps.get(id);
  return stamp && { size: stamp.size, modified: stamp.modified };
}

export const forgetFile = (id: string): void => void stamps.delete(id);

/**
 * Whether somebody else has written other work into the tab's file. Programs that keep folders in step touch files
 * without changing them, so their time alone says nothing.
 */
export async function isChangedOutside({ id, filePath }: DesignTab): Promise<boolean> {
  const known = stamps.get(id);
  const file = filePath && known ? await readNow(filePath) : null;
  if (!file || !known || (file.size === known.size && file.modified === known.modified)) return false;
  const now = await stampOf(file).catch(() => null);
  if (!now || now.size !== known.size || now.beginning !== known.beginning) return true;
  stamps.set(id, now);
  return false;
}
