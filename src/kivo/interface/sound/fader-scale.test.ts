/*
 * Checks the fader scale there and back, its ends and its catch at 0 dB.
 */
import { expect, test } from "vitest";
import { faderLevel, faderPlace } from "./fader-scale.ts";

test("a fader gives the level that it stands at, and catches at 0 dB", () => {
  const levels = [-60, -40, -20, -10, 0, 5.5, 12];
  expect(levels.map((level) => faderLevel(faderPlace(level)))).toEqual(levels);
  expect([-80, -40, -20, -10, 0, 20].map(faderPlace)).toEqual([0, 0.175, 0.35, 0.553125, 0.75625, 1]);
  // 0.39 dB is caught; places outside 0 to 1 give the ends.
  expect([faderLevel(faderPlace(0.39)), faderLevel(-3), faderLevel(4)]).toEqual([0, -60, 12]);
});
