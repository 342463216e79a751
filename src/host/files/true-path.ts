import { realpath } from "node:fs/promises";
import { basename, dirname, join } from "node:path";

/**
 * A file has one path for the page, whatever links lead to it: two tabs on one file would overwrite each other. The
 * file itself may still have to be written.
 */
export async function truePath(path: string): Promise<string> {
  const inFolder = async () => join(await realpath(dirname(path)), basename(path));
  return realpath(path)
    .catch(inFolder)
    .catch(() => path);
}
