import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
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
  await studio.page.getByRole("tab", { name: title, selected: true }).waitFor();
  await studio.page.locator(".vm3-page canvas").first().waitFor();
  // The artboard is fitted into the window, drawn roughly, then sharply.
  await studio.page.waitForTimeout(400);
}

/** Opens a page whose only layer is a JPEG file as pixels to be painted on, and selects it. */
export async function openPixels(
  studio: Studio,
  file: string,
  size: { readonly width: number; readonly height: number },
  title = "Cover",
): Promise<void> {
  const picture = new Blob([readFileSync(file)], { type: "image/jpeg" });
  const layer = createLayer("image", { name: "Photo", x: 0, y: 0, w: 100, h: 100, assetID: "paint:photo" });
  const page = { name: "Cover", ...size, background: "#ffffff" };
  const design = {
    ...designFromArtboards([{ ...page, layers: [{ ...layer, fit: "fill", paint: true }] }]),
    assets: { "paint:photo": { id: "paint:photo", src: `picture:${"0".repeat(32)}` } },
  };
  await openDesign(studio, design, title, async () => picture);
  await studio.press("Paint");
  await studio.page.getByRole("tree").getByText("Photo", { exact: true }).click();
}
