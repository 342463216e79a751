import { expect, test } from "vitest";
import type { FourStops } from "../../design/records/index.ts";
import { movedStop } from "./blend-if-slider.tsx";

test.each<[why: string, from: FourStops, index: number, place: number, split: boolean, to: FourStops]>([
  ["a pair keeps its gap", [10, 40, 255, 255], 0, 30, false, [30, 60, 255, 255]],
  ["and shrinks at the end of the bar", [10, 40, 255, 255], 1, 20, false, [0, 20, 255, 255]],
  ["split, one stop moves alone", [10, 40, 255, 255], 1, 90.4, true, [10, 90, 255, 255]],
  [
    "of a pair together, the stop that can go there is split off",
    [0, 0, 255, 255],
    3,
    200,
    true,
    [0, 0, 200, 255],
  ],
  ["shadows push the highlights along", [0, 0, 100, 120], 1, 110, false, [110, 110, 110, 120]],
  ["highlights stop at the shadows", [20, 50, 200, 200], 2, 10, false, [20, 50, 50, 50]],
])("%s", (_, from, index, place, split, to) => {
  expect(movedStop(from, index, place, split)).toEqual(to);
});
