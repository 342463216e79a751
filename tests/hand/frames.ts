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
    const begin = () => {
      if (start) return;
      start = performance.now();
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => {
          times.push(performance.now() - start);
          start = 0;
        };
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
