import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { serializeProject } from "../../src/kivo/model/project-file.ts";
import type { KivoProject } from "../../src/kivo/model/records/project.ts";
import type { Studio } from "./studio.ts";

/** Opens a film in Kivo as a file of the user's, and waits for its timeline. */
export async function openFilm(studio: Studio, project: KivoProject): Promise<void> {
  const path = join(studio.home, "Documents", `${project.name}.vemblekivo`);
  writeFileSync(path, serializeProject(project));
  await studio.startSecond([path]);
  await studio.page.locator(".kv-tracks").waitFor();
  // Zooming to fit, and the first pictures
  await studio.page.waitForTimeout(1000);
}
