import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Studio } from "./studio.ts";

/** Patches of colour on 24 megapixels, as a JPEG file */
export async function makePhoto(studio: Studio): Promise<string> {
  const text = await studio.evaluate(async () => {
    const canvas = new OffscreenCanvas(6000, 4000);
    const context = canvas.getContext("2d")!;
    for (let patch = 0; patch < 4000; patch++) {
      context.fillStyle = `hsl(${(patch * 37) % 360} 60% ${20 + (patch % 60)}%)`;
      context.fillRect((patch * 977) % 6000, (patch * 331) % 4000, 300, 200);
    }
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: "image/jpeg" }));
    await new Promise((resolve) => reader.addEventListener("load", resolve));
    return String(reader.result);
  });
  const file = join(studio.home, "Pictures/photo.jpg");
  writeFileSync(file, Buffer.from(text.slice(text.indexOf(",") + 1), "base64"));
  return file;
}
