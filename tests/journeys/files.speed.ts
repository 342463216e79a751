import { randomBytes } from "node:crypto";
import { copyFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { encodeProjectFile } from "../../src/formats/vemble/encode.ts";
import { type Figure, medianTime } from "../bench/figure.ts";
import { encodePng } from "../golden/png.ts";
import { studioMemory } from "../hand/memory.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

const megabyte = 2 ** 20;
const count = 20;
const pictureBytes = 15 * megabyte;
const colour = [200, 80, 120, 255];

/** As heavy as a camera's, but quickly drawn: behind the end of a PNG anything may stand. */
const heavyPicture = (): Blob => {
  const dot = encodePng({ width: 1, height: 1, data: new Uint8Array(colour) });
  return new Blob([new Uint8Array(dot), randomBytes(pictureBytes)], { type: "image/png" });
};

/** A file with 300 MB of pictures side by side among the studio's documents */
async function writeAlbum({ home }: Studio, title: string): Promise<string> {
  const layers = Array.from({ length: count }, (_, place) =>
    createLayer("image", {
      src: `picture:${String(place).padStart(32, "0")}`,
      x: 5 * place,
      w: 5,
      y: 0,
      h: 100,
    }),
  );
  const page = { name: "Album", width: 2000, height: 1000, background: "#ffffff", layers };
  const input = { title, templateID: "free-blank", preset: "", document: designFromArtboards([page]) };
  const file = await encodeProjectFile(input, async () => heavyPicture());
  const path = join(home, "Documents", `${title}.vemble`);
  writeFileSync(path, new Uint8Array(await file.arrayBuffer()));
  return path;
}

/** Opens the file as a double-click does: milliseconds until the page shows the last of its pictures. */
function opening({ page }: Studio, open: () => Promise<void>): Promise<number> {
  const shown = page.evaluate(
    (wanted) =>
      new Promise<number>((resolve) => {
        let start = 0;
        const isDrawn = (): boolean => {
          const tile = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-page .vm3-base canvas")].at(-1);
          const pixel = tile?.getContext("2d")?.getImageData(tile.width - 4, tile.height >> 1, 1, 1).data;
          return !!pixel && wanted.every((value, channel) => Math.abs(value - pixel[channel]!) < 3);
        };
        globalThis.vembleDesktop!.onOpenPaths(() => {
          start = performance.now();
        });
        const look = () => {
          if (start && isDrawn()) resolve(performance.now() - start);
          else requestAnimationFrame(look);
        };
        look();
      }),
    colour,
  );
  return open().then(() => shown);
}

interface Times {
  readonly copy: number;
  readonly open: number;
  readonly save: number;
}

const median = (times: readonly number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1]!;

let measured: Promise<Times> | null = null;

/** Opening and saving the album three times, and bare copies of its file */
const times = () =>
  (measured ??= (async () => {
    const studio = await openStudio();
    try {
      const path = await writeAlbum(studio, "Album");
      const copy = await medianTime(() => {
        copyFileSync(path, `${path}.copy`);
        rmSync(`${path}.copy`);
      }, 3);
      const opens: number[] = [];
      const saves: number[] = [];
      for (let round = 0; round < 3; round++) {
        await studio.page.waitForTimeout(1500);
        opens.push(await opening(studio, () => studio.startSecond([path])));
        await studio.key("Control+A");
        await studio.key("ArrowRight");
        const start = performance.now();
        await studio.key("Control+S");
        await studio.page.getByText("Saved “Album.vemble”").first().waitFor();
        saves.push(performance.now() - start);
        await studio.key("Control+W");
        await studio.page.locator(".vm3-page").waitFor({ state: "detached" });
        await studio.page.getByText("Saved “Album.vemble”").waitFor({ state: "detached" });
      }
      console.error({ copy, opens, saves });
      return { copy, open: median(opens), save: median(saves) };
    } finally {
      await studio.close();
    }
  })());

export default [
  {
    name: "Files: open a design with 300 MB of pictures, against a bare copy",
    limit: async () => 5 * (await times()).copy,
    measure: async () => (await times()).open,
  },
  {
    name: "Files: save it, against the same copy",
    limit: async () => 3 * (await times()).copy,
    measure: async () => (await times()).save,
  },
  {
    name: "Files: memory at its peak, over host and page, while 300 MB are opened and saved",
    unit: "MB",
    limit: (2 * count * pictureBytes) / megabyte,
    measure: async () => {
      const studio = await openStudio();
      try {
        await makeDesign(studio);
        await studio.page.waitForTimeout(2000);
        const path = await writeAlbum(studio, "Album");
        const before = studioMemory(studio);
        let peak = before;
        const watch = setInterval(() => {
          peak = Math.max(peak, studioMemory(studio));
        }, 100);
        await opening(studio, () => studio.startSecond([path]));
        await studio.key("Control+A");
        await studio.key("ArrowRight");
        await studio.key("Control+S");
        await studio.page.getByText("Saved “Album.vemble”").first().waitFor();
        clearInterval(watch);
        return peak - before;
      } finally {
        await studio.close();
      }
    },
  },
] satisfies readonly Figure[];
