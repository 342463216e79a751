import { spawn } from "node:child_process";
import { once } from "node:events";
import { readdirSync, readFileSync, readlinkSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import type { Figure } from "../bench/figure.ts";
import { ownMemory } from "../hand/memory.ts";
import { inStudio, type Studio } from "../hand/studio.ts";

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

const browserProcess = ({ userData }: Studio): number =>
  Number(readlinkSync(join(userData, "Browser/SingletonLock")).split("-").at(-1));

const seconds = (count: number) => new Promise((resolve) => setTimeout(resolve, count * 1000));

/** Megabytes once the page has fetched what it will need later, and has given back what that took */
async function memoryAtRest(studio: Studio): Promise<number> {
  let [before, now] = [0, ownMemory(studio)];
  while (Math.abs(now - before) > 1) {
    await seconds(10);
    [before, now] = [now, ownMemory(studio)];
  }
  return now;
}

/** Starts the browser of that studio beside it, drawing as the studio's does, with another page and nothing else. */
function browserOf(studio: Studio) {
  const about = (what: string) =>
    readFileSync(`/proc/${browserProcess(studio)}/${what}`, "utf8")
      .split("\0")
      .filter(Boolean);
  const [program, ...switches] = about("cmdline");
  const drawing = switches.filter((name) =>
    /^--(no-sandbox|ozone|use-|ignore-gpu|disable-gpu|window-)/.test(name),
  );
  const env = Object.fromEntries(about("environ").map((line) => line.split(/=(.*)/s)));
  return (address: string) => {
    const page = [`--app=${address}`, "--no-first-run", `--user-data-dir=${studio.home}/Bare`];
    return spawn(program!, [...drawing, ...page], { env, stdio: "ignore" });
  };
}

/** Megabytes that the same browser takes with an empty page */
async function bareBrowser(studio: Studio): Promise<number> {
  const before = ownMemory(studio);
  const browser = browserOf(studio)("data:text/html,Empty");
  await seconds(12);
  const both = ownMemory(studio);
  browser.kill();
  await once(browser, "exit");
  return both - before;
}

const now = () => performance.timeOrigin + performance.now();

/** Milliseconds until the home screen is seen */
async function startOf(studio: Studio): Promise<number> {
  await studio.kill();
  const before = now();
  // A driver that comes before the first picture holds it up with a script of 300 KB.
  await studio.start([], 2000);
  return (await firstPicture(studio)) - before;
}

/** A page that says when it was seen */
const barePage = `<title>Bare</title><p>Bare<script>
  new PerformanceObserver((paints) => {
    for (const { startTime } of paints.getEntriesByName("first-contentful-paint"))
      fetch("/seen?" + (performance.timeOrigin + startTime));
  }).observe({ type: "paint", buffered: true });
</script>`;

/** Milliseconds by which the studio's start takes longer than that of the browser with a bare page, in turns */
async function startBeyondBare(studio: Studio): Promise<number> {
  let seen = (_time: number): void => undefined;
  const server = createServer(({ url }, response) => {
    if (url?.startsWith("/seen?")) seen(Number(url.slice(6)));
    response.end(barePage);
  }).listen(0, "127.0.0.1");
  await once(server, "listening");
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  const startBare = browserOf(studio);
  const differences: number[] = [];
  for (let round = 0; round < 8; round++) {
    const own = await startOf(studio);
    await studio.kill();
    const before = now();
    const time = new Promise<number>((resolve) => (seen = resolve));
    const browser = startBare(address);
    const bare = (await time) - before;
    await seconds(1);
    browser.kill();
    await once(browser, "exit");
    // The first one makes its profile.
    if (round) differences.push(own - bare);
  }
  server.close();
  await studio.start();
  return differences.sort((one, other) => one - other)[3]!;
}

const figures: readonly Figure[] = [
  {
    name: "Host: second start until the home screen is seen",
    limit: 1000,
    measure: inStudio(async (studio) => {
      const times: number[] = [];
      for (let start = 0; start < 5; start++) times.push(await startOf(studio));
      return times.sort((a, b) => a - b)[2]!;
    }),
  },
  {
    name: "Host: that start, beyond a bare browser's",
    limit: 100,
    measure: inStudio(startBeyondBare),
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
      const group = browserProcess(studio);
      await seconds(5);
      const before = processorTime(group);
      await seconds(10);
      return (processorTime(group) - before) / 100;
    }),
  },
  {
    name: "Host: memory of the home screen at rest, beyond a bare browser's",
    unit: "MB",
    limit: 40,
    measure: inStudio(async (studio) => {
      const atRest = await memoryAtRest(studio);
      return atRest - (await bareBrowser(studio));
    }),
  },
];

export default figures;
