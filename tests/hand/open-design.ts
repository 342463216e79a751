import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Design } from "../../src/design/records/index.ts";
import { encodeProjectFile, type PictureSource } from "../../src/formats/vemble/encode.ts";
import type { Studio } from "./studio.ts";

/** Opens a design as a file of the user's, and waits until it is drawn. */
export async function openDesign(
  studio: Studio,
  design: Design,
  title = "Sample",
  pictureOf: PictureSource = async () => null,
): Promise<void> {
  const path = join(studio.home, "Documents", `${title}.vemble`);
  const input = { title, templateID: "free-blank", preset: "instagram-portrait", document: design };
  const file = await encodeProjectFile(input, pictureOf);
  writeFileSync(path, new Uint8Array(await file.arrayBuffer()));
  await studio.startSecond([path]);
  const page = studio.page.locator(".vm3-page canvas").first();
  await page.waitFor();
  // The artboard is fitted into the window, drawn roughly, then sharply.
  await studio.page.waitForTimeout(400);
}
