import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createPassingMap } from "./passing-map.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("what is asked for stays; the rest goes when it becomes too much, and after a while", () => {
  const map = createPassingMap<string>(3, 1000);
  map.set("a", "A");
  for (const key of "bcdefg") {
    map.set(key, key);
    expect(map.get("a")).toBe("A");
  }
  expect([map.get("b"), map.get("g")]).toEqual([undefined, "g"]);
  for (let second = 0; second < 4; second++) {
    vi.advanceTimersByTime(1000);
    expect(map.get("g")).toBe("g");
  }
  expect(map.get("a")).toBeUndefined();
  vi.advanceTimersByTime(3000);
  expect([map.get("g"), vi.getTimerCount()]).toEqual([undefined, 0]);
});
