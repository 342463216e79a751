import { expect, test } from "vitest";
import { firstPlace, intoView, readPlace } from "./bounds.ts";
import { dragged } from "./native-window.ts";

const screen = (x: number, width: number, height = 1400) => ({ x, y: 0, width, height });

test("a first window fits its screen", () => {
  expect(firstPlace(screen(0, 1440, 860))).toEqual({ width: 1440, height: 860 });
  expect(firstPlace(screen(0, 2560))).toEqual({ width: 1600, height: 1000 });
});

test.each([
  [{ width: 0, height: 700 }, null],
  [{ height: 700 }, null],
  ["text", null],
  [null, null],
  [
    { width: 1000, height: 700 },
    { width: 1000, height: 700, maximized: false },
  ],
])("what was stored as %j gives %j", (stored, place) => expect(readPlace(stored)).toEqual(place));

test("a window on a screen that is gone comes back into view, one that can be reached stays", () => {
  const far = { x: 3000, y: 200, width: 1600, height: 1000 };
  expect(intoView(far, [screen(0, 1920), screen(1920, 2560)])).toBe(far);
  expect(intoView(far, [screen(0, 1920)])).toEqual({ x: 160, y: 200, width: 1600, height: 1000 });
  const low = { x: 0, y: 1390, width: 1600, height: 1000 };
  expect(intoView(low, [screen(0, 1920)]).y).toBe(200);
});

test("an edge stops at the smallest size, and the opposite edge stays where it is", () => {
  const start = { left: 100, top: 100, width: 1200, height: 800 };
  expect(dragged(start, "nw", 500, 500)).toEqual({ left: 320, top: 280, width: 980, height: 620 });
  expect(dragged(start, "e", 50, 99)).toEqual({ left: 100, top: 100, width: 1250, height: 800 });
});
