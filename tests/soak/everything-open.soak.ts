/*
 * Opens large work in four apps of one studio, uses it in turn for a set time and judges the
 * memory this takes. Photos are imported first and the studio is started anew, so that the weight
 * with nothing open is measured without what the import left in memory. A timer weighs the studio
 * each second for its peak, while one weighing after each round shows whether it grows. Limits
 * that are passed, errors and the studio's own log all end in one list, and the run is good only
 * if that stays empty.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { characterPresets } from "../../src/brontivo/model/catalogs/characters.ts";
import { newScene, newSceneObject, vec3 } from "../../src/brontivo/model/records/index.ts";
import { writeScene } from "../../src/brontivo/model/scene-file.ts";
import { heavyPhotos, writeAlbum } from "../hand/album.ts";
import { memoryByProcess, ownMemory, studioMemory } from "../hand/memory.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { copyRecords, importPhotos } from "../journeys/darkroom.speed.ts";
import { longFilm } from "../journeys/timeline.speed.ts";
import { memoryAfterClosing } from "./close-tabs.ts";

/** Megabytes that the whole studio may take at any time */
const limit = 4096;
/** Megabytes by which the end may be heavier than the middle of the time */
const level = 200;
/**
 * Megabytes by which it may be heavier than at its start, once all is closed: the programs of all apps stay, about 350 in
 * all processes.
 */
const mostLeft = 500;
const photoCount = 2000;
/** Milliseconds, since so much work takes its time on a busy machine */
const patience = 300_000;

interface Work {
  /** Of its tab, or of the button that shows it */
  readonly title: string;
  open(studio: Studio): Promise<void>;
  /** Some seconds of ordinary work that leave it as large as it was */
  use(studio: Studio, round: number): Promise<void>;
}

/** 300 MB of photographs, each of 24 megapixels, side by side */
const design: Work = {
  title: "Grown",
  async open(studio) {
    await studio.startSecond([await writeAlbum(studio, "Grown", await heavyPhotos(studio))]);
    await studio.page.locator(".vm3-page canvas").first().waitFor();
  },
  async use(studio, round) {
    const [x, y] = await studio.point(studio.page.locator(".vm3-page").first());
    // Moves along by 60 pixels a round and starts over after ten: from 300 left of the point to
    // 240 right of it.
    const from = x - 300 + 60 * (round % 10);
    await studio.take("Select");
    await studio.press([from, y]);
    await studio.drag([
      [from, y],
      [from + 40, y - 30],
    ]);
    await studio.take("Brush");
    await studio.drag([
      [from, y - 60],
      [from + 200, y + 80],
      [from + 20, y + 120],
    ]);
    await studio.wheel([from, y], [0, -300], ["Control"]);
    await studio.page.waitForTimeout(1000);
    // Brings the view back after the wheel, so that the next round's points fall on the same parts
    // of the page.
    await studio.key("Control+0");
    // In rounds 3, 7, 11 and so on, six steps are taken back, which keeps the strokes from piling
    // up.
    if (round % 4 === 3) for (let step = 0; step < 6; step++) await studio.key("Control+Z");
  },
};

const film: Work = {
  title: "Long film",
  open: async (studio) => openFilm(studio, await longFilm(false, 40)),
  async use(studio) {
    await studio.key("Home");
    await studio.key("Space");
    await studio.page.waitForTimeout(5000);
    await studio.key("Space");
    for (let step = 0; step < 20; step++) await studio.key("Shift+ArrowRight");
    await studio.page.locator(".kv-clip").first().click();
    await studio.key("Control+D");
    // Takes back the copy just made, so that the film has as many clips after a round as before
    // it.
    await studio.key("Control+Z");
  },
};

const scene: Work = {
  title: "Crowd",
  async open(studio) {
    // Rows of 20, one unit apart: index 45 stands at x = 5 - 10 = -5 and z = 2 - 8 = -6. The 300
    // objects fill 15 rows.
    const place = (index: number) => ({ position: vec3((index % 20) - 10, 0, Math.floor(index / 20) - 8) });
    const objects = Array.from({ length: 300 }, (_, index) => {
      const made =
        index % 10
          ? newSceneObject(`Crate ${index}`, "bv.starter.crate", "prop")
          : newSceneObject(`Hero ${index}`, "bv.character", "character", {
              character: characterPresets[(index / 10) % characterPresets.length],
            });
      return { ...made, transform: { ...made.transform, ...place(index) } };
    });
    const folder = join(studio.home, "Documents");
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, "Crowd.bvscene"), writeScene({ ...newScene("Crowd"), objects }));
    await studio.startSecond([join(folder, "Crowd.bvscene")]);
    await studio.page.locator(".bv-canvas").waitFor();
  },
  async use(studio) {
    const [x, y] = await studio.point(studio.page.locator(".bv-canvas"));
    await studio.press([x, y + 60]);
    await studio.drag(
      [
        [x + 200, y - 150],
        [x - 100, y - 100],
      ],
      { steps: 20 },
    );
    await studio.page.waitForTimeout(4000);
  },
};

const photos: Work = {
  title: "Darkroom",
  // Nothing to open: the photos are imported before the works are, and `show` brings them up.
  open: async () => undefined,
  async use(studio, round) {
    const cells = studio.page.locator(".photo-grid .cell");
    await cells.nth(2).hover();
    // Even rounds scroll down and odd ones up again, so the grid doesn't just stay at its end.
    for (let step = 0; step < 30; step++) await studio.page.mouse.wheel(0, round % 2 ? -600 : 600);
    await cells.nth(1).click();
    await studio.key("Enter");
    for (let step = 0; step < 8; step++) {
      await studio.key("ArrowRight");
      await studio.page.waitForTimeout(300);
    }
    await studio.key("d");
    const exposure = studio.page.getByRole("slider", { name: "Exposure" }).first();
    await exposure.waitFor();
    // The arrow keys below move the slider only while it has the focus.
    await exposure.focus();
    for (let step = 0; step < 10; step++) await studio.key("ArrowRight");
    await studio.page.waitForTimeout(1000);
  },
};

const works = [design, film, scene, photos];

/**
 * All apps open at once, each with large work, used in turn: the whole studio stays within its memory, is level while
 * it is used, and gives back what was open once that is closed.
 */
export default async function everythingOpen({ minutes = 30 }): Promise<boolean> {
  const studio = await openStudio({ complaints: /./, prefs: { reduceMotion: true } });
  const faults: string[] = [];
  const memory: number[] = [];
  let peak = 0;
  const weigh = () => {
    const now = studioMemory(studio);
    peak = Math.max(peak, now);
    return now;
  };
  // Catches peaks within a round too, which the weighing at its end would miss.
  const watch = setInterval(weigh, 1000);
  const begin = Date.now();
  const say = (text: string) =>
    console.log(
      `${((Date.now() - begin) / 60_000).toFixed(1)} min: ${text}, the most was ${peak.toFixed(0)} MB`,
    );
  try {
    await importPhotos(studio);
    await copyRecords(studio, photoCount);
    // The restart comes after the records are copied, so the studio begins with the full number of
    // photos and a fresh memory.
    await studio.kill();
    await studio.start();
    studio.page.setDefaultTimeout(patience);
    await studio.page.waitForTimeout(5000);
    const empty = ownMemory(studio);
    say(`${weigh().toFixed(0)} MB with nothing open`);
    for (const work of works) {
      await work.open(studio);
      say(`${work.title} is open, ${weigh().toFixed(0)} MB`);
    }
    // The time starts once all works are open. A round that has begun is finished, so the run may
    // take somewhat longer.
    const end = Date.now() + minutes * 60_000;
    for (let round = 0; Date.now() < end; round++) {
      for (const work of works) {
        await show(studio, work);
        await work.use(studio, round);
      }
      memory.push(weigh());
      say(`round ${round}, ${memory.at(-1)!.toFixed(0)} MB`);
    }
    // Leaves the photos, which would otherwise lie over the tabs that are to be closed.
    await show(studio, design);
    const after = await memoryAfterClosing(studio);
    say(`all closed, ${after.toFixed(0)} MB: ${memoryByProcess(studio)}`);
    // With 900 MB when empty and 1450 MB now, 550 MB are left, which is more than the 500 allowed.
    if (after > empty + mostLeft) faults.push(`closing leaves ${(after - empty).toFixed(0)} MB behind`);
  } catch (error) {
    await studio.screenshot("pictures/everything-open.png").catch(() => undefined);
    faults.push(String(error));
  } finally {
    clearInterval(watch);
    // Stands in `finally`, so that what the studio logged is reported even if the run broke off.
    faults.push(...studio.log);
    await studio.close();
  }
  // Of 9 rounds, 6 to 8 are compared with 3 to 5; the first three are left out, while memory still
  // settles. With fewer than two rounds a mean is 0 / 0, and since NaN is not greater than
  // `level`, no growth is reported.
  const third = Math.ceil(memory.length / 3);
  const mean = (rounds: readonly number[]) => rounds.reduce((sum, one) => sum + one, 0) / rounds.length;
  const growth = mean(memory.slice(-third)) - mean(memory.slice(third, 2 * third));
  if (growth > level) faults.push(`the last third is ${growth.toFixed(0)} MB heavier than the one before`);
  if (peak > limit) faults.push(`the studio took ${peak.toFixed(0)} MB`);
  for (const fault of faults) console.log(`! ${fault}`);
  return faults.length === 0;
}

async function show(studio: Studio, { title }: Work): Promise<void> {
  const { page } = studio;
  // The photos lie over all else.
  for (let times = 0; times < 6 && (await page.locator(".darkroom").count()); times++)
    await studio.key("Escape");
  // The photos are reached by a button on the home page, the other works by the tab that bears
  // their title.
  if (title === photos.title) {
    await page.getByRole("button", { name: "Home", exact: true }).click();
    await studio.press(title);
    await page.locator(".photo-grid .cell").first().waitFor();
  } else await page.locator(".vd-title-bar").getByRole("tab", { name: title }).click();
}
