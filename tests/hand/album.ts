import { randomBytes } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { encodeProjectFile } from "../../src/formats/vemble/encode.ts";
import { encodePng } from "../golden/png.ts";
import type { Studio } from "./studio.ts";

const pictureBytes = 15 * 2 ** 20;
const colour = [200, 80, 120, 255];

/** As heavy as a camera's, but quickly drawn: behind the end of a PNG anything may stand. */
export const heavyPicture = (): Blob => {
  const dot = encodePng({ width: 1, height: 1, data: new Uint8Array(colour) });
  return new Blob([new Uint8Array(dot), randomBytes(pictureBytes)], { type: "image/png" });
};

/**
 * Photos of 24 megapixels and 15 MB, as cameras make them: grain all over, and a stripe of one colour down the middle.
 * Behind the end of a JPEG anything may stand, too, so that each is another file.
 */
export async function heavyPhotos({ page }: Studio): Promise<() => Blob> {
  const text = await page.evaluate(async ([red, green, blue]) => {
    const [width, height] = [6000, 4000];
    const canvas = new OffscreenCanvas(width, height);
    const context = canvas.getContext("2d", { willReadFrequently: true })!;
    const grain = context.createImageData(500, 500);
    for (let at = 0; at < grain.data.length; at++)
      grain.data[at] = at % 4 === 3 ? 255 : 80 + ((at * 7919) % 61) + (at >> 14);
    for (let place = 0; place < 96; place++)
      context.putImageData(grain, 500 * (place % 12), 500 * Math.floor(place / 12));
    context.fillStyle = `rgb(${red} ${green} ${blue})`;
    context.fillRect(0.45 * width, 0, 0.1 * width, height);
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: "image/jpeg", quality: 0.97 }));
    await new Promise((resolve) => reader.addEventListener("load", resolve));
    return String(reader.result);
  }, colour);
  const photo = Buffer.from(text.slice(text.indexOf(",") + 1), "base64");
  return () => new Blob([photo, randomBytes(16)], { type: "image/jpeg" });
}

/** Milliseconds that the browser alone takes for all of the photo */
export async function decodingTime({ page }: Studio, photo: Blob): Promise<number> {
  const address = `data:image/jpeg;base64,${Buffer.from(await photo.arrayBuffer()).toString("base64")}`;
  return page.evaluate(async (text) => {
    const file = await (await fetch(text)).blob();
    const times: number[] = [];
    for (let round = 0; round < 5; round++) {
      const start = performance.now();
      (await createImageBitmap(file)).close();
      times.push(performance.now() - start);
    }
    return times.sort((a, b) => a - b)[2]!;
  }, address);
}

/** A file with 15 MB pictures side by side, 300 MB of them, among the studio's documents */
export async function writeAlbum(
  { home }: Studio,
  title: string,
  picture = heavyPicture,
  count = 20,
): Promise<string> {
  const layers = Array.from({ length: count }, (_, place) =>
    createLayer("image", {
      src: `picture:${randomBytes(16).toString("hex")}`,
      x: (100 / count) * place,
      w: 100 / count,
      y: 0,
      h: 100,
    }),
  );
  const page = { name: "Album", width: 2000, height: 1000, background: "#ffffff", layers };
  const input = { title, templateID: "free-blank", preset: "", document: designFromArtboards([page]) };
  const file = await encodeProjectFile(input, async () => picture());
  const path = join(home, "Documents", `${title}.vemble`);
  writeFileSync(path, new Uint8Array(await file.arrayBuffer()));
  return path;
}

/** Opens the file as a double-click does: milliseconds until the page shows all of its pictures. */
export async function opening({ page }: Studio, open: () => Promise<void>, count = 20): Promise<number> {
  // Whoever listens only when the file comes may miss it.
  const shown = await page.evaluateHandle(
    ([wanted, count]) => {
      const time = new Promise<number>((resolve) => {
        /** At a part of the page's width, 0 to 1 */
        const isDrawnAt = (part: number): boolean => {
          const tiles = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-page .vm3-base canvas")];
          const places = tiles.map((tile) => tile.getBoundingClientRect());
          const [left, right] = [places[0]?.left ?? 0, places.at(-1)?.right ?? 0];
          const x = left + part * (right - left);
          const found = places.findIndex((place) => place.left <= x && x < place.right);
          const [tile, place] = [tiles[found], places[found]];
          if (!tile || !place) return false;
          const column = Math.floor(((x - place.left) / place.width) * tile.width);
          const pixel = tile.getContext("2d")?.getImageData(column, tile.height >> 1, 1, 1).data;
          return !!pixel && wanted.every((value, channel) => Math.abs(value - pixel[channel]!) < 3);
        };
        // Those on the right come first when none was opened before, so each is waited for.
        let drawn = 0;
        const isDrawn = (): boolean => {
          while (drawn < count && isDrawnAt((drawn + 0.5) / count)) drawn++;
          return drawn === count;
        };
        globalThis.vembleDesktop!.onOpenPaths(() => {
          const start = performance.now();
          const look = () => {
            if (isDrawn()) resolve(performance.now() - start);
            else requestAnimationFrame(look);
          };
          look();
        });
      });
      return { time };
    },
    [colour, count] as const,
  );
  await open();
  return shown.evaluate(({ time }) => time);
}

/** Milliseconds from the key that saves until the studio says so. */
export async function saving({ page, key }: Studio): Promise<number> {
  const said = await page.evaluateHandle(() => {
    const time = new Promise<number>((resolve) => {
      let start = 0;
      const watch = new MutationObserver(() => {
        if (![...document.querySelectorAll(".vm3-toast")].some((toast) => /^Saved /.test(toast.textContent)))
          return;
        watch.disconnect();
        resolve(performance.now() - start);
      });
      const begin = ({ key, timeStamp }: KeyboardEvent) => {
        if (key.toLowerCase() !== "s") return;
        start = timeStamp;
        removeEventListener("keydown", begin, true);
        watch.observe(document.body, { subtree: true, childList: true, characterData: true });
      };
      addEventListener("keydown", begin, true);
    });
    return { time };
  });
  await key("Control+S");
  return said.evaluate(({ time }) => time);
}
