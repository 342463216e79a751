/*
 * Measures how fast the photo library is with 5,000 records, of which just the first six come from
 * a real import. The figures share one studio that is filled at the first call and then started
 * anew, so they must run in the order of the list: scrolling, marking and the loupe build on the
 * darkroom the second figure opens, and the last one closes the studio. Times are mostly taken
 * inside the page, so that the way to the test program isn't counted.
 */
import { copyFileSync, mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Figure } from "../bench/figure.ts";
import { frames, share } from "../hand/frames.ts";
import { studioMemory } from "../hand/memory.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

const imported = 6;

/**
 * Gives the milliseconds for the whole folder, from the choice of it until as many cells as files
 * are in the grid. Making the photo and its copies lies before the clock starts.
 */
export async function importPhotos(studio: Studio): Promise<number> {
  const photo = await makePhoto(studio);
  const card = join(studio.home, "Card");
  mkdirSync(card);
  for (let index = 0; index < imported; index++) copyFileSync(photo, join(card, `${index}.jpg`));
  await studio.press("Darkroom");
  await studio.press("Import folder");
  await studio.chooseFile(card);
  const start = performance.now();
  await studio.page
    .locator(".cell")
    .nth(imported - 1)
    .waitFor();
  return performance.now() - start;
}

/** Fills the library with copies of the records, behind those that have files. Every fifth is edited. */
export async function copyRecords(studio: Studio, count: number): Promise<void> {
  // Existing photos count towards the total: with 6 of them and 5000 wanted, 4994 are added. Index
  // 10 repeats photos[10 % 6], the fifth, and as a multiple of five gets exposure 5 + 10 = 15. At
  // least one photo must be there to copy from.
  const ids = await studio.evaluate(async (most) => {
    const done = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve) => {
        request.onsuccess = () => resolve(request.result);
      });
    const database = await done(indexedDB.open("vemble-photo-library"));
    const store = database.transaction("photos", "readwrite").objectStore("photos");
    const photos = (await done(store.getAll())) as { id: string }[];
    const made: string[] = [];
    for (let index = photos.length; index < most; index++) {
      const photo = photos[index % photos.length];
      const edits = { adjustments: { exposure: 5 + (index % 50) } };
      made.push(crypto.randomUUID());
      store.put({ ...photo, id: made.at(-1), added: index, ...(index % 5 === 0 && { edits }) });
    }
    // Requests of one transaction are answered in order, so this answer means that the puts before
    // it are done.
    await done(store.count());
    database.close();
    return made;
  }, count);
  // Or the next start would be busy with writing second copies.
  const copies = join(studio.userData, "Library/photo-library-photos");
  mkdirSync(copies, { recursive: true });
  for (const id of ids) writeFileSync(join(copies, `${id}.kept`), "{}");
}

let opened: Promise<Studio> | undefined;
let importTime = 0;
/**
 * The promise itself is kept, so callers share one studio however early they ask. A failed start
 * is kept too, and each later figure then fails with it.
 */
const library = () =>
  (opened ??= (async () => {
    const studio = await openStudio();
    importTime = await importPhotos(studio);
    await copyRecords(studio, 5000);
    // A new start makes the app read the records from the disk; they were written past the running
    // one.
    await studio.kill();
    await studio.start();
    return studio;
  })());

export default [
  {
    name: "Darkroom: a photo of 24 megapixels comes in",
    limit: 1000,
    measure: async () => {
      await library();
      // Set while the library was being made, hence the wait above. Six photos in 3000 ms would
      // give 500.
      return importTime / imported;
    },
  },
  {
    name: "Darkroom: 5,000 photos can be used",
    limit: 2500,
    measure: async () => {
      const studio = await library();
      return studio.evaluate(async () => {
        const start = performance.now();
        document.querySelector<HTMLElement>("button[aria-label=Darkroom]")!.click();
        const hasPicture = () => document.querySelector<HTMLImageElement>(".cell img")?.complete;
        // Looks once per frame, so the result is exact to about one frame.
        while (!hasPicture()) await new Promise(requestAnimationFrame);
        return performance.now() - start;
      });
    },
  },
  {
    name: "Darkroom: work of a frame while 5,000 photos scroll and edited ones are drawn",
    limit: 20,
    measure: async () => {
      const studio = await library();
      // Wheel events go to what lies under the pointer, so it has to be over the grid first.
      await studio.page.locator(".cell").nth(8).hover();
      const times = await frames(studio, ["wheel"], async () => {
        for (let step = 0; step < 60; step++) await studio.page.mouse.wheel(0, 240);
        // Leaves time for frames that the last events still cause.
        await studio.page.waitForTimeout(500);
      });
      return share(times, 0.9);
    },
  },
  {
    name: "Darkroom: from a culling key to its mark among 5,000 photos",
    limit: 50,
    measure: async () => {
      const studio = await library();
      await studio.page.locator(".cell").nth(8).click();
      const times = await frames(studio, ["keydown"], async () => {
        // Two arrow keys among the marks spread them over three photos.
        for (const key of ["5", "p", "ArrowRight", "x", "3", "ArrowRight", "6", "u"]) await studio.key(key);
        await studio.page.waitForTimeout(500);
      });
      return share(times, 0.9);
    },
  },
  {
    name: "Darkroom: the next photo of 24 megapixels is sharp in the loupe",
    limit: 500,
    measure: async () => {
      const studio = await library();
      await studio.press("All photographs");
      // The first ones have files of their own.
      await studio.page.locator(".photo-grid").evaluate((grid) => grid.scrollTo(0, 0));
      await studio.page.locator(".cell").first().click();
      await studio.key("Enter");
      // The second image of a picture is the sharp one. Waiting for it here keeps the first
      // photo's loading out of the time.
      await studio.page.locator(".loupe .picture img + img").first().waitFor();
      return studio.evaluate(async () => {
        const start = performance.now();
        dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowRight" }));
        // One frame for the loupe to turn the page; before that, the sharp image of the old photo
        // would end the loop at once.
        await new Promise(requestAnimationFrame);
        const sharp = () =>
          document.querySelector<HTMLImageElement>(".loupe > :not([hidden]) .picture img + img");
        while (!sharp()?.complete) await new Promise(requestAnimationFrame);
        // A loaded image may still have to be decoded before it can be painted, and that belongs
        // to the time.
        await sharp()!.decode();
        return performance.now() - start;
      });
    },
  },
  {
    name: "Darkroom: memory that 60 more photos in the loupe leave behind",
    unit: "MB",
    limit: 100,
    measure: async () => {
      const studio = await library();
      // Ten photos forwards, then ten back, so 20 steps end where they began and 60 make the same
      // round three times. The pause at the end lets memory settle before it is read.
      const look = async (count: number) => {
        for (let step = 0; step < count; step++) {
          await studio.key(step % 20 < 10 ? "ArrowRight" : "ArrowLeft");
          await studio.page.waitForTimeout(50);
        }
        await studio.page.waitForTimeout(2000);
        return studioMemory(studio);
      };
      // The first round fills what is kept on purpose, so the difference shows what further
      // looking adds.
      const before = await look(20);
      const after = await look(60);
      await studio.close();
      return after - before;
    },
  },
] satisfies readonly Figure[];
