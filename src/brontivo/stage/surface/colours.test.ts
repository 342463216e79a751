/*
 * Checks the colour helpers by relations between channels and a few known values.
 */
import { expect, test } from "vitest";
import { hexDisplayValues, hexFromDisplayValues, kelvinColour, lipHex, shadeHex } from "./colours.ts";

test("colours are read in any spelling, and what is none has a stand-in", () => {
  expect(hexDisplayValues("#8fd3ff")).toEqual(hexDisplayValues("8FD3FF"));
  expect(hexFromDisplayValues(hexDisplayValues("12345"))).toBe("B9A58C");
});

test("lips are redder and darker than any skin, second tones keep their way", () => {
  for (const skin of ["F6D7C3", "C68B64", "5A3825"]) {
    const [r, g, b] = hexDisplayValues(skin);
    const [lipRed, lipGreen, lipBlue] = hexDisplayValues(lipHex(skin));
    expect(lipRed / lipGreen).toBeGreaterThan(r / g);
    // Red stays out of the sum, since lipHex raises a red below 0.75, as in 5A3825.
    expect(lipGreen + lipBlue).toBeLessThan(g + b);
  }
  expect(hexDisplayValues(shadeHex("808080", 0.72))[0]).toBeCloseTo(0.63, 1);
});

test("a candle glows warmer than the sky", () => {
  const [candle, sky] = [kelvinColour(1900), kelvinColour(9000)];
  // At 1900 kelvin blue is exactly 0, so the small addend keeps the quotient finite.
  expect(candle.r / (candle.b + 0.001)).toBeGreaterThan(20);
  expect(sky.b).toBeGreaterThan(sky.r);
});
