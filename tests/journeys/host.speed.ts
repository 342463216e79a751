import { readdirSync, readFileSync, readlinkSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Figure } from "../bench/figure.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/** Milliseconds of processor time that the browser and its helpers have used, from their process group */
function processorTime(group: number): number {
  let ticks = 0;
  for (const entry of readdirSync("/proc").filter((name) => /^\d+$/.test(name))) {
    try {
      const fields = readFileSync(`/proc/${entry}/stat`, "utf8")
        .replace(/^.*\) /, "")
        .split(" ");
      if (Number(fields[2]) === group) ticks += Number(fields[11]) + Number(fields[12]);
    } catch {}
  }
  return ticks * 10;
}

/** Measures in a window of its own. */
const inStudio = (work: (studio: Studio) => Promise<number>) => async () => {
  const studio = await openStudio();
  try {
    return await work(studio);
  } finally {
    await studio.close();
  }
};

/** When the page showed something for the first time, by the same clock as `performance.timeOrigin` */
const firstPicture = (studio: Studio): Promise<number> =>
  studio.evaluate(
    () =>
      new Promise<number>((resolve) => {
        new PerformanceObserver((paints) => {
          for (const { startTime } of paints.getEntriesByName("first-contentful-paint"))
            resolve(performance.timeOrigin + startTime);
        }).observe({ type: "paint", buffered: true });
      }),
  );

const figures: readonly Figure[] = [
  {
    name: "Host: second start until the home screen is seen",
    limit: 1000,
    measure: inStudio(async (studio) => {
      const times: number[] = [];
      for (let start = 0; start < 5; start++) {
        await studio.kill();
        const before = performance.timeOrigin + performance.now();
        await studio.start();
        times.push((await firstPicture(studio)) - before);
      }
      return times.sort((a, b) => a - b)[2]!;
    }),
  },
  {
    name: "Host: a request and its answer",
    limit: 2,
    measure: inStudio(async (studio) => {
      // Until then the page fetches what it will need later.
      await studio.page.waitForTimeout(2000);
      return studio.evaluate(async () => {
        const desktop = globalThis.vembleDesktop!;
        for (let warm = 0; warm < 50; warm++) await desktop.recent.get();
        const start = performance.now();
        for (let call = 0; call < 200; call++) await desktop.recent.get();
        return (performance.now() - start) / 200;
      });
    }),
  },
  {
    name: "Host: 200 MB from the disk to the page",
    limit: 300,
    measure: inStudio(async (studio) => {
      const file = join(studio.home, "large.png");
      writeFileSync(file, Buffer.alloc(200e6, "Vemble"));
      return studio.evaluate(async (path) => {
        const read = async () => {
          const start = performance.now();
          const { data } = await globalThis.vembleDesktop!.readFile(path);
          if (data.size !== 200e6) throw new Error("The file came short.");
          return performance.now() - start;
        };
        await read();
        return Math.min(await read(), await read(), await read());
      }, file);
    }),
  },
  {
    name: "Host: processor time of the home screen at rest",
    unit: "%",
    limit: 2,
    measure: inStudio(async (studio) => {
      const group = Number(readlinkSync(join(studio.userData, "Browser/SingletonLock")).split("-").at(-1));
      const wait = (seconds: number) => new Promise((resolve) => setTimeout(resolve, seconds * 1000));
      await wait(5);
      const before = processorTime(group);
      await wait(10);
      return (processorTime(group) - before) / 100;
    }),
  },
];

export default figures;
