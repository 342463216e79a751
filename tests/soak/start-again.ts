import type { Studio } from "../hand/studio.ts";

/**
 * The driver loses a window now and then while it comes up; without a driver it never failed. Answers how often that
 * was.
 */
export async function startAgain(studio: Studio): Promise<number> {
  for (let times = 0; ; times++) {
    try {
      await studio.start();
      return times;
    } catch (error) {
      if (times > 2) throw error;
      await studio.kill();
    }
  }
}
