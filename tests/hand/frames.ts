import type { Studio } from "./studio.ts";

/** Milliseconds that the page works in each frame: from the input that began it until it has been handed over. */
export async function frames(
  studio: Studio,
  events: readonly string[],
  work: () => Promise<void>,
): Promise<number[]> {
  await studio.evaluate((names) => {
    const times: number[] = [];
    Object.assign(globalThis, { frameTimes: times });
    let start = 0;
    let drawn = false;
    const { port1, port2 } = new MessageChannel();
    const end = () => {
      if (!drawn) return;
      times.push(performance.now() - start);
      start = 0;
      drawn = false;
    };
    port1.onmessage = end;
    const begin = () => {
      // Input goes before messages: a stream of it would make all of its frames one.
      end();
      if (start) return;
      start = performance.now();
      requestAnimationFrame(() => {
        drawn = true;
        port2.postMessage(0);
      });
    };
    for (const name of names) addEventListener(name, begin, true);
  }, events);
  await work();
  return studio.evaluate(() => (globalThis as unknown as { frameTimes: number[] }).frameTimes);
}

/** The time that this part of them keeps to */
export const share = (times: readonly number[], part: number): number =>
  [...times].sort((a, b) => a - b)[Math.floor((times.length - 1) * part)]!;
