/*
 * Checks where a box 268 wide lands beside a 100 by 24 anchor, as whole results, with one table
 * row for each branch.
 */
import { expect, test } from "vitest";
import { placeFloating } from "./place.ts";

const room = { width: 1000, height: 800 };
const at = (left: number, top: number) => ({ left, top, right: left + 100, bottom: top + 24 });

// In the pinned row, 700 high leaves 800 - 8 - 700 = 92 as the lowest top; below would start at
// 432 and above at -308, so 92 it is.
test.each([
  ["below when it fits", at(40, 40), 300, undefined, { left: 40, top: 72, maxHeight: 720 }],
  ["above near the bottom", at(40, 700), 300, undefined, { left: 40, top: 392, maxHeight: 400 }],
  ["pinned when it fits neither way", at(40, 400), 700, undefined, { left: 40, top: 92, maxHeight: 700 }],
  ["never past the right edge", at(900, 40), 300, undefined, { left: 724, top: 72, maxHeight: 720 }],
  ["beside, on the side with room", at(850, 40), 300, "beside", { left: 574, top: 40, maxHeight: 752 }],
] as const)("%s", (_, anchor, height, side, placed) => {
  expect(placeFloating(anchor, { width: 268, height }, room, { side: side ?? "below", gap: 8 })).toEqual(
    placed,
  );
});
