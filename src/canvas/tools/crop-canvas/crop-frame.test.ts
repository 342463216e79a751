import { expect, test } from "vitest";
import { cropToRatio } from "./crop-frame.ts";

test("a ratio keeps the centre and never grows the frame", () => {
  const frame = { boardID: "page", x: 0, y: 0, w: 1200, h: 800 };
  expect(cropToRatio(frame, 1)).toMatchObject({ x: 200, y: 0, w: 800, h: 800 });
  expect(cropToRatio(frame, 16 / 9)).toMatchObject({ x: 0, y: 63, w: 1200, h: 675 });
});
