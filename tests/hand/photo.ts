import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { JSHandle } from "playwright-core";
import type { Studio } from "./studio.ts";

/** Patches of colour, on 24 megapixels if nothing else is said, as a JPEG file */
export async function makePhoto(studio: Studio, width = 6000, height = 4000): Promise<string> {
  const drawn = await studio.page.evaluateHandle(
    ([width, height]) => {
      const canvas = new OffscreenCanvas(width!, height!);
      const context = canvas.getContext("2d")!;
      for (let patch = 0; patch < 4000; patch++) {
        context.fillStyle = `hsl(${(patch * 37) % 360} 60% ${20 + (patch % 60)}%)`;
        context.fillRect((patch * 977) % width!, (patch * 331) % height!, 300, 200);
      }
      return canvas;
    },
    [width, height],
  );
  return save(studio, drawn, "photo.jpg");
}

/** 16 megapixels of paper, grainy as a scan is, as a JPEG file */
export async function makePaper(studio: Studio): Promise<string> {
  const drawn = await studio.page.evaluateHandle(() => {
    const canvas = new OffscreenCanvas(4000, 4000);
    const context = canvas.getContext("2d")!;
    const grain = context.createImageData(500, 500);
    for (let at = 0; at < grain.data.length; at++)
      grain.data[at] = at % 4 === 3 ? 255 : 232 + ((at * 7919) % 13);
    for (let place = 0; place < 64; place++)
      context.putImageData(grain, 500 * (place % 8), 500 * Math.floor(place / 8));
    return canvas;
  });
  return save(studio, drawn, "paper.jpg");
}

async function save(studio: Studio, drawn: JSHandle<OffscreenCanvas>, name: string): Promise<string> {
  const text = await drawn.evaluate(async (canvas) => {
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: "image/jpeg" }));
    await new Promise((resolve) => reader.addEventListener("load", resolve));
    return String(reader.result);
  });
  await drawn.dispose();
  const file = join(studio.home, "Pictures", name);
  writeFileSync(file, Buffer.from(text.slice(text.indexOf(",") + 1), "base64"));
  return file;
}
