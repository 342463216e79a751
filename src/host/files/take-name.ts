import { existsSync } from "node:fs";
import { rename } from "node:fs/promises";
import { setTimeout as sleep } from "node:timers/promises";

/** Milliseconds in which virus scanners and the like let go of a file that they have just opened */
const longestHold = 4000;

/**
 * Puts a finished file in its place. On Windows no file can be replaced while another program has it open. A share of
 * Windows may then lose the old one without taking the new one, which only a later try brings there.
 */
export async function takeName(file: string, name: string): Promise<void> {
  for (const begin = Date.now(); ; await sleep(50)) {
    try {
      return await rename(file, name);
    } catch (error) {
      const { code = "" } = error as NodeJS.ErrnoException;
      const isHeld =
        process.platform === "win32"
          ? ["EPERM", "EACCES", "EBUSY"].includes(code)
          : code === "ENOENT" && existsSync(file);
      if (!isHeld || Date.now() - begin > longestHold) throw error;
    }
  }
}
