import { expect, test } from "vitest";
import { seededRandom, seedFromString } from "./random.ts";

test("stored strokes keep their look: seeds and rows never change", () => {
  const next = seededRandom(7);
  expect([next(), next(), next()].map((value) => value.toFixed(6))).toMatchInlineSnapshot(`
    [
      "0.011705",
      "0.061958",
      "0.976908",
    ]
  `);
  expect([seedFromString("layer-1"), seedFromString("layer-2"), seedFromString("")]).toMatchInlineSnapshot(`
    [
      2429501904,
      2479834761,
      2166136261,
    ]
  `);
});
