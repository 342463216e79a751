import { expect, test } from "vitest";
import { latinKey } from "./latin-key.ts";

test.each([
  ["я", "KeyZ", "z"],
  ["Ζ", "KeyZ", "z"],
  ["х", "BracketLeft", "["],
  ["ı", "KeyI", "i"],
  // German keyboards
  ["z", "KeyY", "z"],
  ["ö", "Semicolon", "ö"],
  ["Escape", "Escape", "escape"],
  // French keyboards
  ["'", "Digit4", "4"],
  ["[", "Digit5", "["],
])("%s at %s is %s", (key, code, name) => {
  expect(latinKey({ key, code })).toBe(name);
});
