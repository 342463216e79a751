import { mkdtempSync, readdirSync, readFileSync, readlinkSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { findBrowser } from "../../scripts/browser.mjs";
import { thisMachine } from "../../src/host/machine.ts";
import { startBrowser } from "../../src/host/window/browser.ts";
import { type Figure, medianTime } from "../bench/figure.ts";
import { openDisplay } from "../hand/display.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";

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

/** What the browser needs by itself until it has a page that answers */
async function browserAlone(): Promise<number> {
  const display = await openDisplay(1680, 1080);
  const profile = mkdtempSync(join(tmpdir(), "vemble-browser-"));
  const environment = { ...process.env, DISPLAY: display.name, WAYLAND_DISPLAY: "" };
  const before = process.env.DISPLAY;
  process.env.DISPLAY = display.name;
  const browser = {
    executable: findBrowser() ?? "",
    port: 9,
    profile,
    gpu: true,
    headless: false,
    awake: false,
  };
  try {
    return await medianTime(async () => {
      const place = { width: 1600, height: 1000 };
      const { devtools, pid, ended } = startBrowser(
        { ...browser, place, openDebugging: false },
        { ...thisMachine, environment },
      );
      const page = new Promise<string>((resolve) =>
        devtools.on("Target.attachedToTarget", ({ targetInfo, sessionId }) => {
          if ((targetInfo as { type: string }).type === "page") resolve(String(sessionId));
        }),
      );
      const settings = { autoAttach: true, waitForDebuggerOnStart: false, flatten: true };
      await devtools.send("Target.setAutoAttach", settings);
      await devtools.send("Page.enable", {}, await page);
      process.kill(-pid, "SIGKILL");
      await ended;
    }, 3);
  } finally {
    if (before === undefined) delete process.env.DISPLAY;
    else process.env.DISPLAY = before;
    await display.close();
    // The browser's helpers end a moment later, and write until then.
    await until(() => {
      try {
        rmSync(profile, { recursive: true, force: true });
        return true;
      } catch {
        return false;
      }
    });
  }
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
    // A second in all, where the browser alone takes 230 ms
    limit: async () => 770 + (await browserAlone()),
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
