/*
 * Times the dialog behind the "New design" button: how soon it opens, how soon the pictures of
 * three of its pages are there, how long the page is blocked meanwhile, and how soon a template or
 * a brand book stands as a design. Clock and waiting loops run inside the page, so calls from
 * outside do not add to the times. A row of `panes` becomes two figures, with `of` spread as the
 * last three arguments of `drawPictures`. The last two figures call that function just to bring
 * the dialog to the right page, and ignore its result.
 */
import type { Figure } from "../bench/figure.ts";
import { inStudio, type Studio } from "../hand/studio.ts";

/** Opens a page of the dialog and waits for its pictures: how long it took, and its longest task. */
const drawPictures = (studio: Studio, pane: string, pictures: string, count: number) =>
  studio.evaluate(
    async ([pane, pictures, count]) => {
      const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
      const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
      press("[aria-label='New design']");
      while (!document.querySelector("[role=dialog] nav")) await wait(10);
      // Lets the work of opening the dialog settle, because the observer and the clock are meant
      // for the page of the dialog alone.
      await wait(500);
      // Browsers report tasks from 50 ms on as long ones. On a quiet page nothing is added, and
      // the zero keeps Math.max from giving -Infinity.
      const tasks = [0];
      const watch = new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) tasks.push(duration);
      });
      watch.observe({ entryTypes: ["longtask"] });
      const start = performance.now();
      const pages = [...document.querySelectorAll<HTMLElement>("[role=dialog] nav button")];
      pages.find((page) => page.textContent === pane)!.click();
      while (document.querySelectorAll(pictures).length < count) await wait(10);
      const time = performance.now() - start;
      // The observer hears of a task some time after it has ended. The time is already taken, so
      // this wait does not count.
      await wait(100);
      return { time, longest: Math.max(...tasks) };
    },
    [pane, pictures, count] as const,
  );

/** In milliseconds; the page of the dialog, its pictures and how many they are */
const panes: readonly { name: string; limit: number; of: [pane: string, pictures: string, count: number] }[] =
  [
    { name: "featured templates", limit: 3000, of: ["Templates", ".vd-templates img", 12] },
    { name: "brand styles", limit: 2000, of: ["Brand guidelines", ".vd-brand .styles img", 18] },
    { name: "shop content kits", limit: 2000, of: ["Amazon A+", ".vd-kits img", 8] },
  ];

/** Presses the button and waits until the design that it makes has been drawn. */
const openDesignBy = (studio: Studio, button: string) =>
  studio.evaluate(async (selector) => {
    const start = performance.now();
    document.querySelector<HTMLElement>(selector)!.click();
    // The first drawing puts it there.
    while (!document.querySelector(".vm3-page canvas")) await new Promise(requestAnimationFrame);
    // An animation frame's callback runs before the browser paints; the timeout lets that frame be
    // finished before the clock is read.
    await new Promise((resolve) => setTimeout(resolve));
    return performance.now() - start;
  }, button);

const figures: readonly Figure[] = [
  {
    name: "New designs: the dialog opens",
    limit: 150,
    measure: inStudio((studio) =>
      studio.evaluate(async () => {
        // Resolves in a task after the frame's callback, so the loops below give the browser room
        // to paint between two looks.
        const frame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
        const times: number[] = [];
        for (let round = 0; round < 7; round++) {
          const start = performance.now();
          document.querySelector<HTMLElement>("[aria-label='New design']")!.click();
          const close = () => document.querySelector<HTMLElement>("[role=dialog] [aria-label=Close]");
          while (!close()) await frame();
          times.push(performance.now() - start);
          close()!.click();
          // The old dialog has to be gone, or the next round would find its Close button at once
          // and measure almost nothing.
          while (close()) await frame();
        }
        // The median of seven: at index 3, three times are shorter and three longer, so one slow
        // round cannot decide the figure.
        return times.sort((a, b) => a - b)[3];
      }),
    ),
  },
  ...panes.flatMap(({ name, limit, of }) => [
    {
      name: `New designs: pictures of all ${name}`,
      limit,
      measure: inStudio(async (studio) => (await drawPictures(studio, ...of)).time),
    },
    {
      name: `New designs: longest task while the ${name} are drawn`,
      limit: 50,
      measure: inStudio(async (studio) => (await drawPictures(studio, ...of)).longest),
    },
  ]),
  {
    name: "New designs: a template opens as a design",
    limit: 200,
    measure: inStudio(async (studio) => {
      await drawPictures(studio, ...panes[0].of);
      return openDesignBy(studio, ".vd-templates button");
    }),
  },
  {
    name: "New designs: a brand book opens",
    limit: 300,
    measure: inStudio(async (studio) => {
      await drawPictures(studio, ...panes[1].of);
      return openDesignBy(studio, ".vd-generator-foot button");
    }),
  },
];

export default figures;
