import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createSpares } from "./spares.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("the newest things are handed on, each to one, and none is kept for long", () => {
  const spares = createSpares<string>((kept) => kept.length <= 3, 1000);
  spares.give("a", "b", "c", "d", "d");
  expect([spares.take((thing) => thing < "c"), spares.take(), spares.take(), spares.take()]).toEqual([
    "b",
    "d",
    "c",
    undefined,
  ]);
  spares.give("e");
  vi.advanceTimersByTime(1500);
  spares.give("f");
  vi.advanceTimersByTime(1000);
  expect(spares.take()).toBe("f");
  vi.advanceTimersByTime(2000);
  expect([spares.take(), vi.getTimerCount()]).toEqual([undefined, 0]);
});
