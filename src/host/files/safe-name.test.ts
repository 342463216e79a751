import { expect, test } from "vitest";
import { safeName } from "./safe-name.ts";

test.each([
  ["a/b\\c: d?", "a-b-c- d-"],
  ["../.hidden", "-.hidden"],
  ["Chapter one. ", "Chapter one"],
  ["con.png", "con-.png"],
  ["Console.png", "Console.png"],
  ["", "file"],
  [`${"雪".repeat(100)}.png`, `${"雪".repeat(72)}.png`],
])("%j becomes a name that every system takes", (text, name) => {
  expect(safeName(text)).toBe(name);
});
