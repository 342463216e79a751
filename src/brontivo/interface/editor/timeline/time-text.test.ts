import { expect, test } from "vitest";
import { rulerTicks, timeText } from "./time-text.ts";

test.each([
  [5, "0:05.0"],
  [62.5, "1:02.5"],
  [59.96, "1:00.0"],
])("%f seconds read %s", (seconds, text) => expect(timeText(seconds)).toBe(text));

test("the ruler of a long scene names every twentieth second", () => {
  expect(rulerTicks(4.5)).toEqual([0, 1, 2, 3, 4]);
  expect(rulerTicks(600).slice(0, 3)).toEqual([0, 20, 40]);
});
