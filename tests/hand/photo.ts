/*
 * Draws large test pictures on canvases inside the studio's page and stores them as JPEG files in
 * its Pictures folder. Each maker keeps its canvas in the page and passes only a handle to the
 * shared saving step, which encodes it, brings the bytes over and lets go of the handle. Colours
 * and grain come from plain arithmetic, so the same arguments draw the same picture.
 */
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
      // At the default size, patch 100 gets hue 3700 % 360 = 100 and lightness 60%, and lies at x
      // 1700, y 1100. Patches that reach past the edge are cut off.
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
    // Every fourth byte is alpha and stays opaque; the others lie between 232 and 244, as 234 for
    // byte 1.
    for (let at = 0; at < grain.data.length; at++)
      grain.data[at] = at % 4 === 3 ? 255 : 232 + ((at * 7919) % 13);
    for (let place = 0; place < 64; place++)
      context.putImageData(grain, 500 * (place % 8), 500 * Math.floor(place / 8));
    return canvas;
  });
  return save(studio, drawn, "paper.jpg");
}

/** 12 megapixels of soft light under grain, as heavy as a camera's: 12 MB. Each number gives another one. */
export async function makeGrainyPhoto(studio: Studio, number: number): Promise<string> {
  const drawn = await studio.page.evaluateHandle((number) => {
    const [width, height, side] = [4000, 3000, 1000];
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext("2d")!;
    const light = context.createLinearGradient(0, 0, width, height);
    light.addColorStop(0, `hsl(${number * 47} 60% 88%)`);
    light.addColorStop(1, `hsl(${number * 47 + 90} 50% 70%)`);
    context.fillStyle = light;
    context.fillRect(0, 0, width, height);
    const grain = context.createImageData(side, side);
    for (let at = 0, state = number; at < grain.data.length; at += 4) {
      // `Math.imul` keeps the product to 32 bits and `>>> 0` makes the sum unsigned, so its top
      // byte is a grey from 0 to 255. Number 1 begins with 60.
      state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
      grain.data.fill(state >>> 24, at, at + 3);
      grain.data[at + 3] = 100;
    }
    // `putImageData` replaces pixels, alpha included, and would wipe out the light. Drawn from a
    // second canvas, the grain blends over it at 100 of 255.
    const sheet = new OffscreenCanvas(side, side);
    sheet.getContext("2d")!.putImageData(grain, 0, 0);
    for (let place = 0; place < 12; place++)
      context.drawImage(sheet, side * (place % 4), side * Math.floor(place / 4));
    return canvas;
  }, number);
  return save(studio, drawn, `grainy ${number}.jpg`, 0.98);
}

async function save(
  studio: Studio,
  drawn: JSHandle<OffscreenCanvas>,
  name: string,
  quality?: number,
): Promise<string> {
  const text = await drawn.evaluate(async (canvas, quality) => {
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: "image/jpeg", quality }));
    // The load event can't come before this listener, as nothing is awaited in between.
    await new Promise((resolve) => reader.addEventListener("load", resolve));
    return String(reader.result);
  }, quality);
  await drawn.dispose();
  const file = join(studio.home, "Pictures", name);
  // What stands before the comma is the data URL's header, not base64.
  writeFileSync(file, Buffer.from(text.slice(text.indexOf(",") + 1), "base64"));
  return file;
}
