import type { Studio } from "./studio.ts";

/** After each of these the browser holds back all messages until it has drawn. */
const presses = ["keydown", "keypress", "input", "keyup", "pointerdown", "pointerup", "click"] as const;

/**
 * Milliseconds that the page works in each frame: from the input that began it until it has been handed over. Nothing
 * shows before the screen's next turn, so the time in which the page only waits for that doesn't count.
 */
export async function frames(
  studio: Studio,
  events: readonly string[],
  work: () => Promise<void>,
): Promise<number[]> {
  await studio.evaluate(
    ([names, presses]) => {
      const times: number[] = [];
      Object.assign(globalThis, { frameTimes: times });
      /** A page that does nothing else answers itself that soon. */
      const atOnce = 0.2;
      let [start, idle, asked] = [0, 0, 0];
      let isAsking = false;
      let isHeldBack = false;
      let drawn = false;
      const { port1, port2 } = new MessageChannel();
      const ask = () => {
        if (isAsking) return;
        isAsking = true;
        port2.postMessage(0);
      };
      const end = () => {
        if (!drawn) return;
        times.push(performance.now() - start - idle);
        start = 0;
        drawn = false;
      };
      const wake = () => {
        if (isHeldBack) idle += performance.now() - asked;
        isHeldBack = false;
      };
      port1.onmessage = () => {
        isAsking = isHeldBack = false;
        end();
        if (!start) return;
        const now = performance.now();
        if (now - asked < atOnce) idle += now - asked;
        asked = now;
        ask();
      };
      const begin = () => {
        // Input goes before messages: a stream of it would make all of its frames one.
        end();
        if (start) return;
        start = asked = performance.now();
        idle = 0;
        ask();
        requestAnimationFrame(() => {
          drawn = true;
          wake();
        });
      };
      for (const name of presses) {
        const arrive = () => {
          end();
          wake();
        };
        // The window hears of a press last, when all that it leads to at once has been done.
        const rest = () => {
          isHeldBack = start > 0;
          asked = performance.now();
        };
        addEventListener(name, arrive, true);
        addEventListener(name, rest);
      }
      for (const name of names) addEventListener(name, begin, true);
    },
    [events, presses] as const,
  );
  await work();
  return studio.evaluate(() => (globalThis as unknown as { frameTimes: number[] }).frameTimes);
}

/** The time that this part of them keeps to */
export const share = (times: readonly number[], part: number): number =>
  [...times].sort((a, b) => a - b)[Math.floor((times.length - 1) * part)]!;

/** Milliseconds from each of the page's frames to the next one, whatever the page, the browser or the machine did. */
export async function pauses(studio: Studio, work: () => Promise<void>): Promise<number[]> {
  const watch = await studio.page.evaluateHandle(() => {
    const told = { times: [] as number[], isOver: false };
    let last = 0;
    const next = (now: number) => {
      if (last) told.times.push(now - last);
      last = now;
      if (!told.isOver) requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
    return told;
  });
  await work();
  return watch.evaluate((told) => {
    told.isOver = true;
    return told.times;
  });
}

/** The page's longest task during the work, in milliseconds. The browser only tells of those from 50 on: else 0. */
export async function longestTask(studio: Studio, work: () => Promise<unknown>): Promise<number> {
  await studio.evaluate(() => {
    const told = { longest: 0 };
    Object.assign(globalThis, { told });
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) told.longest = Math.max(told.longest, duration);
    }).observe({ entryTypes: ["longtask"] });
  });
  await work();
  return studio.evaluate(() => (globalThis as unknown as { told: { longest: number } }).told.longest);
}
