/*
 * Pins down how picture quality is chosen and lowered. The table feeds graphics facts to
 * chooseTier and expects a tier with the reason shown for it; the second test checks what the
 * governor's steps take away; the third drives a QualityGovernor with a made-up clock, so it runs
 * without real waiting.
 */
import { expect, test, vi } from "vitest";
import { QualityGovernor } from "./governor.ts";
import { chooseTier, type GraphicsFacts } from "./graphics.ts";
import { qualityForStep, qualityTiers, usefulSteps } from "./tiers.ts";

const machine: GraphicsFacts = {
  context: true,
  renderer: "",
  vendor: "",
  maxTexture: 16384,
  cores: 8,
  memory: 16,
};

test.each([
  ["no 3D at all", { context: false }, "low", "No graphics acceleration (software rendering)"],
  ["llvmpipe (LLVM 15.0.6, 256 bits)", {}, "low", "No graphics acceleration (software rendering)"],
  ["NVIDIA GeForce RTX 4070", {}, "ultra", "Very fast graphics"],
  ["NVIDIA GeForce RTX 4070", { memory: 4 }, "balanced", "Very fast graphics, limited memory"],
  ["NVIDIA GeForce RTX 4070", { maxTexture: 4096 }, "balanced", "Very fast graphics"],
  ["NVIDIA GeForce RTX 3060", {}, "high", "Fast dedicated graphics"],
  ["Apple M1", {}, "high", "Apple silicon"],
  ["Apple M1 Max", {}, "high", "Fast dedicated graphics"],
  ["Intel(R) UHD Graphics 620", {}, "low", "Older integrated graphics"],
  ["Intel(R) Iris(R) Xe Graphics", {}, "balanced", "Integrated graphics"],
  ["NVIDIA GeForce GTX 1050", { cores: 2 }, "low", "Capable dedicated graphics, limited memory"],
  ["Something new", {}, "balanced", "Typical graphics"],
] as const)("%s %o is drawn as %s", (renderer, facts, tier, reason) => {
  // The row's facts come last and so override the machine: the RTX 4070 falls from ultra to
  // balanced with memory 4 instead of 16.
  expect(chooseTier({ ...machine, renderer, ...facts })).toMatchObject({ tier, reason });
});

test("each step takes away more, and steps that change nothing are left out", () => {
  // High on a screen of ratio 2 goes from dpr 2 to 1.5 and then to 1, while shadows last until
  // step 3.
  expect(qualityForStep(qualityTiers.high, 2, 2)).toMatchObject({ dpr: 1, ao: false, shadows: 2048 });
  expect(qualityForStep(qualityTiers.high, 4, 2)).toMatchObject({ dpr: 0.75, shadows: 0, antialias: "none" });
  expect(usefulSteps(qualityTiers.low, 1)).toEqual([0, 4]);
  expect(usefulSteps(qualityTiers.ultra, 3)).toEqual([0, 1, 2, 3, 4]);
});

test("help comes after seconds, however few frames they have", () => {
  const changed = vi.fn();
  const governor = new QualityGovernor(changed);
  let now = 1000;
  const run = (gap: number, seconds: number) => {
    for (let past = 0; past < seconds * 1000; past += gap) governor.frame((now += gap), true, 33);
  };
  // Seven frames of 400 ms are few but span 2.8 seconds, enough for one step down; 2000 quick
  // frames of 10 ms then bring it back up.
  run(400, 2.5);
  expect(governor.step).toBe(1);
  run(10, 20);
  expect(governor.step).toBe(0);
  expect(changed).toHaveBeenCalledTimes(2);
  // Pauses and idle time are no slow frames.
  for (let pause = 0; pause < 9; pause++) governor.frame((now += 5000), true, 33);
  governor.frame((now += 60_000), false);
  expect(governor.step).toBe(0);
});
