/*
 * Checks the sky and air over a whole day and under single settings. The tests build an
 * environment from the defaults plus a patch, and compare palettes or summed colour channels,
 * mostly as relations and not as exact colours.
 */
import { expect, test } from "vitest";
import { defaultEnvironment } from "../../model/records/index.ts";
import { makeAir } from "./air.ts";
import { skyPalette } from "./palette.ts";

const at = (timeOfDay: number, patch = {}) => ({ ...defaultEnvironment(), timeOfDay, ...patch });
const bright = ({ r, g, b }: { r: number; g: number; b: number }) => r + g + b;

test("the sky follows the hour without a jump", () => {
  expect(skyPalette(at(12))).toEqual(skyPalette(at(12, { sky: "clearDay" })));
  // Midnight blends with a share of 0, which must give exactly the starry sky.
  expect(skyPalette(at(0))).toEqual(skyPalette(at(0, { sky: "starry" })));
  // Steps of three minutes; the last one compares with hour 24, so the turn of the day is covered
  // too.
  for (let hour = 0; hour < 24; hour += 0.05) {
    const [now, next] = [makeAir(at(hour), null), makeAir(at(hour + 0.05), null)];
    expect(Math.abs(bright(now.sunLight) - bright(next.sunLight))).toBeLessThan(0.25);
    // The light may only change sides while it is dark.
    if (now.sunDirection.angleTo(next.sunDirection) > 0.1) expect(bright(now.sunLight)).toBeLessThan(0.02);
  }
});

test("noon is bright and midnight dark, and overcast light casts no shadow", () => {
  const [noon, midnight] = [makeAir(at(12), null), makeAir(at(0), null)];
  expect(bright(midnight.sunLight) + bright(midnight.skyLight)).toBeLessThan(0.3 * bright(noon.sunLight));
  expect(makeAir(at(12, { lighting: "overcast" }), null).sunShadows).toBe(false);
});

test("rain brings haze, and her own fog hides the sky", () => {
  expect(makeAir(at(12, { weather: "rain" }), null).fog.far).toBeLessThan(makeAir(at(12), null).fog.far);
  // Without fogHex, a thickness of 0.5 would give a share of 0.55.
  expect(makeAir(at(12, { fog: 0.5, fogHex: "FF0000" }), null).fog.share).toBe(1);
});
