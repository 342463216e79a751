/** Longer than this, in milliseconds, this process never waits for itself. */
const longestPause = 3000;

let last = Date.now();
let stood = 0;

/** Milliseconds of a clock that stands while the whole computer does: nobody works then, and nothing gets older. */
export function now(): number {
  const time = Date.now();
  if (time - last > longestPause) stood += time - last;
  last = time;
  return time - stood;
}

/** How long it has stood so far: what was waited for meanwhile may have come too late through no fault of its own. */
export const timeStood = (): number => now() && stood;

setInterval(now, 200).unref();
