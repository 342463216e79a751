/*
 * Checks the limits that moveKey keeps, with a clip whose last frame is 59.
 */
import { expect, test } from "vitest";
import { makeKeyframe } from "../../model/evaluation/keyframes.ts";
import { moveKey } from "./curves.ts";

test("a keyframe of a trimmed clip stays inside, where it can be seen, and off its neighbours", () => {
  const keys = [-20, 10, 40, 90].map((frame) => makeKeyframe(frame, 0));
  const moved = (index: number, frame: number) => moveKey(keys, index, frame, 0, 59)[index]!.f;
  expect([moved(1, -15), moved(1, 70), moved(2, 5), moved(2, 80)]).toEqual([0, 39, 11, 59]);
  // Keys already outside, at -20 and 90, may stay there but go no farther out.
  expect([moved(0, -5), moved(3, 200)]).toEqual([-5, 90]);
});
