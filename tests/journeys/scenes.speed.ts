import { existsSync, mkdirSync, readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { newScene, newSceneObject } from "../../src/brontivo/model/records/index.ts";
import { writeScene } from "../../src/brontivo/model/scene-file.ts";
import type { Figure } from "../bench/figure.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";

async function inBrontivo(work: (studio: Studio) => Promise<number>): Promise<number> {
  const studio = await openStudio();
  try {
    return await work(studio);
  } finally {
    await studio.close();
  }
}

/** From the press on "Tavern" until its picture is on the screen; somebody has looked at the cards for a moment. */
const timeToStage = (): Promise<number> =>
  inBrontivo(async (studio) => {
    await studio.press("Brontivo");
    await studio.page.waitForTimeout(4000);
    return studio.evaluate(async () => {
      const frame = () => new Promise(requestAnimationFrame);
      const cards = [...document.querySelectorAll<HTMLElement>(".bv-sets button")];
      const start = performance.now();
      cards.find((card) => card.textContent === "Tavern")!.click();
      while (!document.querySelector(".bv-view")) await frame();
      await frame();
      await frame();
      return performance.now() - start;
    });
  });

/** The longest task of the page while something is done with a scene of 2 MB, mostly one long text */
const longestTask = (act: (studio: Studio) => Promise<void>): Promise<number> =>
  inBrontivo(async (studio) => {
    const folder = join(studio.home, "Documents/Brontivo/Scenes");
    const objects = Array.from({ length: 60 }, (_, place) => ({
      ...newSceneObject("Crate", "bv.starter.crate", "prop", { note: "long ".repeat(7000) }),
      hidden: place > 0,
    }));
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, "Long.bvscene"), writeScene({ ...newScene("Long"), objects }));
    await studio.press("Brontivo");
    await studio.page.locator(".bv-scene .open").click();
    await studio.page.getByText("Saved", { exact: true }).waitFor();
    await studio.page.waitForTimeout(3000);
    // The browser only tells of tasks from 50 ms on.
    await studio.evaluate(() => {
      const told = { longest: 0 };
      Object.assign(globalThis, { told });
      new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) told.longest = Math.max(told.longest, duration);
      }).observe({ entryTypes: ["longtask"] });
    });
    await act(studio);
    return studio.evaluate(() => (globalThis as unknown as { told: { longest: number } }).told.longest);
  });

async function save(studio: Studio): Promise<void> {
  await studio.page.getByLabel("Scene title").first().fill("Longer");
  await studio.key("Enter");
  await studio.page.getByText("Edited", { exact: true }).waitFor();
  await studio.page.getByText("Saved", { exact: true }).waitFor();
}

async function capture(studio: Studio): Promise<void> {
  const frames = join(studio.home, "Documents/Brontivo/Frames");
  await studio.key("Shift+C");
  await until(() => existsSync(frames) && readdirSync(frames).length > 0, 120);
}

export default [
  { name: "Brontivo: from a set's card to its stage", limit: 1000, measure: timeToStage },
  { name: "Brontivo: longest task while 2 MB save themselves", limit: 50, measure: () => longestTask(save) },
  {
    name: "Brontivo: longest task while a frame is captured",
    limit: 50,
    measure: () => longestTask(capture),
  },
] satisfies readonly Figure[];
