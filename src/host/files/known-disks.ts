import { stat } from "node:fs/promises";
import { dirname, resolve } from "node:path";

/** The disk that each open file lies on, by the number that the system gives to disks */
const disks = new Map<string, number>();

const diskOf = (file: string): Promise<number | null> =>
  stat(dirname(file)).then(
    ({ dev }) => dev,
    () => null,
  );

export async function rememberDisk(file: string): Promise<void> {
  const disk = await diskOf(file);
  if (disk !== null) disks.set(resolve(file), disk);
}

/**
 * Where a disk was taken out, its empty folder stays: a file written there would vanish beneath the disk once it is
 * back. So a file that is missing now, in a folder of another disk than before, isn't written.
 */
export async function diskIsGone(file: string): Promise<boolean> {
  const known = disks.get(resolve(file));
  if (known === undefined || (await stat(file).catch(() => null))) return false;
  const now = await diskOf(file);
  return now !== null && now !== known;
}
