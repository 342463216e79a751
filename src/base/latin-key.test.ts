import { expect, test } from "vitest";
import { latinKey } from "./latin-key.ts";

test.each([
  ["я", "KeyZ", "z"],
  ["Ζ", "KeyZ", "z"],
  ["ı", "KeyI", "i"],
  // German keyboards
  ["z", "KeyY", "z"],
  ["ö", "Semicolon", "ö"],
  ["Escape", "Escape", "escape"],
])("%s at %s is %s", (key, code, name) => {
  expect(latinKey({ key, code })).toBe(name);
});
