import { expect, test } from "vitest";
import { autoTone, tonesOf } from "./tones.ts";

test("automatic tone lights a dark land only as far as the bright sky over it bears", () => {
  const data = new Uint8ClampedArray(4 * 100 * 60);
  for (let at = 0; at < data.length; at += 4) {
    const value = at < data.length * 0.4 ? 205 + ((at / 4) % 20) : 30 + ((at / 4) % 40);
    data.set([value, value, value, 255], at);
  }
  const photo = { width: 100, height: 60, data };
  const adjustments = autoTone(photo, {}, 100);
  expect(adjustments.exposure).toBeGreaterThan(0);
  const { l } = tonesOf(photo, { adjustments }, 100);
  expect(l.subarray(245).reduce((sum, count) => sum + count, 0)).toBeLessThan(0.01 * 6000 + 1);
  const dark = { ...photo, data: data.map((value, at) => (at % 4 === 3 ? value : value / 4)) };
  expect(autoTone(dark, {}, 100).exposure).toBeGreaterThan(40);
});
