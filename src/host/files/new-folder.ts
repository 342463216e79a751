import { mkdir } from "node:fs/promises";
import { join } from "node:path";

/** Of two makers of one name, only one gets it; the other's has a number. */
export async function makeNewFolder(base: string, name: string): Promise<string> {
  for (let number = 1; ; number++) {
    const folder = join(base, number === 1 ? name : `${name} ${number}`);
    try {
      await mkdir(folder);
      return folder;
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== "EEXIST") throw error;
    }
  }
}
