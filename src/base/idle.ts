/** Milliseconds after which a busy page gets on with it all the same */
const longestWait = 50;
const longestStep = 8;

/** In a worker nobody waits for the next frame. */
export const idle = (): Promise<unknown> =>
  new Promise((resolve) =>
    "requestIdleCallback" in globalThis
      ? requestIdleCallback(resolve, { timeout: longestWait })
      : setTimeout(resolve),
  );

/** To be awaited between the steps of work that nobody waits for: the page answers whenever a few have added up. */
export function idlePauses(): () => Promise<void> {
  let start = Number.NEGATIVE_INFINITY;
  return async () => {
    if (performance.now() - start < longestStep) return;
    await idle();
    start = performance.now();
  };
}

const longestStretch = 25;

/**
 * To be awaited between the steps of work that somebody waits for: keys and pictures get their turn in between. Before a
 * step that takes long by itself they always do.
 */
export function shortPauses(): (beforeLongStep?: boolean) => Promise<void> | undefined {
  let start = performance.now();
  return (beforeLongStep = false) => {
    if (!beforeLongStep && performance.now() - start < longestStretch) return undefined;
    return new Promise((resolve) =>
      setTimeout(() => {
        start = performance.now();
        resolve();
      }),
    );
  };
}
