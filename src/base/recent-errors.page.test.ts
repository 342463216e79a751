import { expect, test } from "vitest";
import { installErrorRecorder, recentErrors, recordRecentError } from "./recent-errors.ts";

const last = () => recentErrors().at(-1)!.message;

test("whatever is printed or thrown is kept, and nothing breaks the console", () => {
  const print = console.error;
  const printed: unknown[][] = [];
  console.error = (...values) => void printed.push(values);
  installErrorRecorder();
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  const hostile = new Proxy(
    {},
    {
      get: () => {
        throw new Error("no");
      },
    },
  );
  console.error(new TypeError("lost"), "while saving", { a: 1 });
  expect(last()).toBe('TypeError: lost while saving {"a":1}');
  console.error(circular, hostile, undefined, Symbol("s"));
  expect(last()).toBe("[object Object] (no text) undefined Symbol(s)");
  expect(printed.length).toBe(2);
  console.error = print;
});

test("thirty are kept, short and without pictures", () => {
  for (let count = 0; count < 31; count++) recordRecentError("error", `fault ${count}`);
  expect([recentErrors().length, recentErrors()[0].message]).toEqual([30, "fault 1"]);
  recordRecentError("error", `src data:image/png;base64,${"A".repeat(2 ** 20)}`);
  expect(last()).toBe("src data:…");
});
