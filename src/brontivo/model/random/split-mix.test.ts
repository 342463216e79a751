/*
 * Checks the seeded source against a plain BigInt reckoning of the same steps, then its spread and
 * the noise made from it. The seeds cover zero, the top of the lower half, and -1, whose upper
 * half must be filled with ones.
 */
import { expect, test } from "vitest";
import { GradientNoise } from "./gradient-noise.ts";
import { SplitMix64 } from "./split-mix.ts";

const mask = (1n << 64n) - 1n;

/** The same source in whole 64-bit numbers */
function* exact(state: bigint) {
  while (true) {
    state = (state + 0x9e3779b97f4a7c15n) & mask;
    let mixed = ((state ^ (state >> 30n)) * 0xbf58476d1ce4e5b9n) & mask;
    mixed = ((mixed ^ (mixed >> 27n)) * 0x94d049bb133111ebn) & mask;
    yield mixed ^ (mixed >> 31n);
  }
}

test.each([
  [0, 0n],
  [12345, 12345n],
  [4294967295, 0xffffffffn],
  [-1, mask],
])("the halves of seed %i give what whole 64-bit numbers give", (seed, state) => {
  const random = new SplitMix64(seed);
  const judge = exact(state);
  judge.next(); // one step is taken when the source is made
  for (let i = 0; i < 500; i++) {
    const { hi, lo } = random.next();
    expect((BigInt(hi) << 32n) | BigInt(lo)).toBe(judge.next().value);
  }
});

test("numbers fill 0 to 1 evenly, and noise stays smooth and within bounds", () => {
  const random = new SplitMix64(7);
  const counts = new Array(10).fill(0);
  for (let i = 0; i < 20_000; i++) counts[Math.floor(random.unit() * 10)]++;
  // A fair share is 20,000 / 10 = 2000 a bin, so a tenth less is let through. The seed is fixed,
  // so the counts are the same on each run.
  for (const count of counts) expect(count).toBeGreaterThan(1800);

  const noise = new GradientNoise(3);
  const line = Array.from({ length: 20_000 }, (_, step) => noise.fbm(step / 100 - 100, 5.5, 5, 0.5));
  expect(Math.max(...line.map(Math.abs))).toBeLessThanOrEqual(1);
  // `slice(1)` shifts the places by one, so `line[i]` is the neighbour 0.01 before `value`.
  expect(Math.max(...line.slice(1).map((value, i) => Math.abs(value - line[i]!)))).toBeLessThan(0.2);
  expect(Math.min(...line.map((_, x) => noise.ridged(x / 7, 1, 4, 0.5, 1)))).toBeGreaterThanOrEqual(0);
});
