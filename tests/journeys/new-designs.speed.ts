import type { Figure } from "../bench/figure.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

const inStudio = (work: (studio: Studio) => Promise<number>) => async () => {
  const studio = await openStudio();
  try {
    return await work(studio);
  } finally {
    await studio.close();
  }
};

/** Opens the featured templates and waits for their pictures: how long it took, and its longest task. */
const drawFeatured = (studio: Studio) =>
  studio.evaluate(async () => {
    const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
    const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
    press("[aria-label='New design']");
    while (!document.querySelector("[role=dialog] nav")) await wait(10);
    await wait(500);
    const tasks = [0];
    const watch = new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) tasks.push(duration);
    });
    watch.observe({ entryTypes: ["longtask"] });
    const start = performance.now();
    const pages = [...document.querySelectorAll<HTMLElement>("[role=dialog] nav button")];
    pages.find((page) => page.textContent === "Templates")!.click();
    while (document.querySelectorAll(".vd-templates img").length < 12) await wait(10);
    const time = performance.now() - start;
    await wait(100);
    return { time, longest: Math.max(...tasks) };
  });

const figures: readonly Figure[] = [
  {
    name: "New designs: the dialog opens",
    limit: 150,
    measure: inStudio((studio) =>
      studio.evaluate(async () => {
        const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
        const times: number[] = [];
        for (let round = 0; round < 7; round++) {
          const start = performance.now();
          document.querySelector<HTMLElement>("[aria-label='New design']")!.click();
          const close = () => document.querySelector<HTMLElement>("[role=dialog] [aria-label=Close]");
          while (!close()) await frame();
          times.push(performance.now() - start);
          close()!.click();
          while (close()) await frame();
        }
        return times.sort((a, b) => a - b)[3];
      }),
    ),
  },
  {
    name: "New designs: pictures of all featured templates",
    limit: 3000,
    measure: inStudio(async (studio) => (await drawFeatured(studio)).time),
  },
  {
    name: "New designs: longest task while they are drawn",
    limit: 50,
    measure: inStudio(async (studio) => (await drawFeatured(studio)).longest),
  },
  {
    name: "New designs: a template opens as a design",
    limit: 200,
    measure: inStudio(async (studio) => {
      await drawFeatured(studio);
      return studio.evaluate(async () => {
        const start = performance.now();
        document.querySelector<HTMLElement>(".vd-templates button")!.click();
        // The first drawing puts it there.
        while (!document.querySelector(".vm3-page canvas")) await new Promise(requestAnimationFrame);
        await new Promise((resolve) => setTimeout(resolve));
        return performance.now() - start;
      });
    }),
  },
];

export default figures;
