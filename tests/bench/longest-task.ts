/** The longest stretch during which the page could not answer while the work was under way, in milliseconds. */
export async function longestTask(work: () => Promise<unknown>): Promise<number> {
  // What earlier figures left on the page would be cleared away meanwhile, which can take longer than all of the work.
  await clearAway();
  const { port1, port2 } = new MessageChannel();
  let [last, longest] = [performance.now(), 0];
  port1.onmessage = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    port2.postMessage(null);
  };
  port2.postMessage(null);
  await work();
  port1.close();
  return longest;
}

/** What earlier work left in memory */
export async function clearAway(): Promise<void> {
  const { gc } = globalThis as { gc?(how: Readonly<Record<string, string>>): Promise<void> };
  if (!gc) throw new Error("The browser has to be started with --js-flags=--expose-gc.");
  await gc({ type: "major", execution: "async" });
}
