import type { Figure } from "../bench/figure.ts";
import { longestTask } from "../hand/frames.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

interface Work {
  /** Milliseconds */
  readonly time: number;
  /** The longest task of the page meanwhile; the browser only tells of those from 50 ms on. */
  readonly longest: number;
}

/** Two strokes across 24 megapixels: what it takes to open the tool, from OK to the page, and to take it back */
async function liquify(): Promise<{ open: Work; apply: Work; undo: number }> {
  const studio = await openStudio();
  /** From the press of a button, if any, until the element is there, or gone */
  const measure = (press: string | null, element: string, there: boolean): Promise<Work> =>
    studio.evaluate(
      async ([press, element, there]) => {
        const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
        const tasks = [0];
        const watch = new PerformanceObserver((list) => {
          for (const { duration } of list.getEntries()) tasks.push(duration);
        });
        watch.observe({ entryTypes: ["longtask"] });
        const start = performance.now();
        const buttons = [...document.querySelectorAll("button")];
        buttons.find(({ textContent }) => textContent === press)?.click();
        while (Boolean(document.querySelector(element)) !== there) await wait(4);
        const time = performance.now() - start;
        await wait(500);
        watch.disconnect();
        return { time, longest: Math.max(...tasks) };
      },
      [press, element, there] as const,
    );
  try {
    await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
    const opening = measure(null, "[role=dialog] [aria-label=Picture]", true);
    await studio.key("Control+Shift+X");
    const open = await opening;
    for (const [from, to] of [
      [300, 700],
      [700, 300],
    ] as const)
      await studio.drag([
        [400, from],
        [800, to],
        [1200, from],
      ]);
    const apply = await measure("OK", "[role=dialog]", false);
    const undo = await longestTask(studio, async () => {
      await studio.key("Control+z");
      await studio.page.waitForTimeout(1000);
    });
    return { open, apply, undo };
  } finally {
    await studio.close();
  }
}

let measured: ReturnType<typeof liquify> | undefined;
const once = () => (measured ??= liquify());

export default [
  {
    name: "Liquify: from OK to the page, two strokes across 24 megapixels",
    limit: 1000,
    measure: async () => (await once()).apply.time,
  },
  {
    name: "Liquify: the page's longest task meanwhile",
    limit: 50,
    measure: async () => (await once()).apply.longest,
  },
  {
    name: "Liquify: the page's longest task while it opens",
    limit: 50,
    measure: async () => (await once()).open.longest,
  },
  {
    name: "Liquify: the page's longest task while it is taken back",
    limit: 50,
    measure: async () => (await once()).undo,
  },
] satisfies readonly Figure[];
