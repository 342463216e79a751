import { afterEach, expect, test, vi } from "vitest";
import { movingHand, noteMovingHand, untilHandRests } from "./moving-hand.ts";

afterEach(() => vi.useRealTimers());

test.each([
  ["never moved, when the last bits of the time are high", 2 ** 32 * 400 + 2 ** 31 + 5, 0, 0],
  ["never moved, when they are low", 2 ** 32 * 400 + 5000, 0, 0],
  ["moved a moment ago", 2 ** 32 * 400, 1, 250],
  ["goes on moving", 2 ** 32 * 400 + 2 ** 31 - 1000, 1000, 1000],
])("work waits for a hand that %s", async (_what, now, movements, wanted) => {
  vi.useFakeTimers({ now });
  movingHand[0] = 0;
  for (let moved = 0; moved < movements; moved++) setTimeout(noteMovingHand, 100 * moved);
  await vi.advanceTimersByTimeAsync(0);
  const start = Date.now();
  let waited = -1;
  void untilHandRests(movingHand).then(() => {
    waited = Date.now() - start;
  });
  await vi.advanceTimersByTimeAsync(6000);
  expect(waited).toBeGreaterThanOrEqual(wanted);
  expect(waited).toBeLessThan(wanted + 260);
});
