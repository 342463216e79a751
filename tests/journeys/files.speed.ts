import { closeSync, copyFileSync, fsyncSync, openSync, rmSync } from "node:fs";
import { type Figure, medianTime } from "../bench/figure.ts";
import { decodingTime, heavyPhotos, heavyPicture, opening, saving, writeAlbum } from "../hand/album.ts";
import { studioMemory } from "../hand/memory.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio } from "../hand/studio.ts";

interface Times {
  readonly copy: number;
  /** Until the disk holds such a copy: what is saved has to last, a bare copy doesn't wait for that */
  readonly disk: number;
  /** None of these pictures was opened before. */
  readonly open: number;
  readonly openPhotos: number;
  /** One photo, by the browser alone */
  readonly decoding: number;
  readonly save: number;
}

const median = (times: readonly number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1]!;

function timeOfDisk(path: string): number {
  copyFileSync(path, `${path}.copy`);
  const file = openSync(`${path}.copy`, "r+");
  const start = performance.now();
  fsyncSync(file);
  const time = performance.now() - start;
  closeSync(file);
  rmSync(`${path}.copy`);
  return time;
}

let measured: Promise<Times> | null = null;

/** Opening and saving three albums, and bare copies of such a file */
const times = () =>
  (measured ??= (async () => {
    const studio = await openStudio();
    try {
      const photo = await heavyPhotos(studio);
      const decoding = await decodingTime(studio, photo());
      const path = await writeAlbum(studio, "Album");
      const copy = () => {
        copyFileSync(path, `${path}.copy`);
        rmSync(`${path}.copy`);
      };
      const copies: number[] = [];
      const disks: number[] = [];
      const opens: number[] = [];
      const saves: number[] = [];
      const openings = async (picture: () => Blob) => {
        await writeAlbum(studio, "Album", picture);
        await studio.page.waitForTimeout(1500);
        return opening(studio, () => studio.startSecond([path]));
      };
      const close = async () => {
        await studio.key("Control+W");
        await studio.page.locator(".vm3-page").waitFor({ state: "detached" });
      };
      const photoOpens: number[] = [];
      for (let round = 0; round < 3; round++) {
        photoOpens.push(await openings(photo));
        await close();
        opens.push(await openings(heavyPicture));
        // A virtual machine gives back memory that nobody has used for two seconds. To get it again makes any copy take
        // five times as long: with one made just before, both sides mostly write into memory that is there.
        copies.push(await medianTime(copy, 3));
        disks.push(timeOfDisk(path));
        await studio.key("Control+A");
        await studio.key("ArrowRight");
        saves.push(await saving(studio));
        await close();
        await studio.page.getByText("Saved “Album.vemble”").waitFor({ state: "detached" });
      }
      return {
        copy: median(copies),
        disk: median(disks),
        open: median(opens),
        openPhotos: median(photoOpens),
        decoding,
        save: median(saves),
      };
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
    name: "Files: open 20 photos of 24 megapixels, while the browser alone decodes five",
    limit: async () => 5 * (await times()).decoding,
    measure: async () => (await times()).openPhotos,
  },
  {
    name: "Files: save it, against the same copy and the disk's own time",
    limit: async () => 3 * (await times()).copy + (await times()).disk,
    measure: async () => (await times()).save,
  },
  {
    name: "Files: memory at its peak, over host and page, while 300 MB are opened and saved",
    unit: "MB",
    limit: 2 * 300,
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
