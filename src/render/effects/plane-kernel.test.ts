/*
 * Swells the memory behind `planeRoom` with one huge request, lets ten seconds pass on fake
 * timers, then checks that the buffer has shrunk and a small blur still gives the same values.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { boxBlur } from "./box-blur.ts";
import { planeRoom } from "./plane-kernel.ts";

test("the memory of a large effect is given back after a while, and the next one works in new memory", () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const blurred = () => boxBlur(Float32Array.of(0, 0, 9, 0, 0), 5, 1, 1, 1);
  const megabytes = () => planeRoom(5)[0].values.buffer.byteLength / 2 ** 20;
  const before = blurred();
  // 20,000,000 floats of 4 bytes take about 76.3 MiB, just above the 75 expected below.
  planeRoom(20_000_000);
  expect(megabytes()).toBeGreaterThan(75);
  vi.advanceTimersByTime(10_000);
  expect(megabytes()).toBeLessThan(1);
  expect(blurred()).toEqual(before);
});
