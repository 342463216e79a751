import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { show } from "../../../tests/page/show.tsx";
import { leaveByKey } from "./leave-by-key.ts";

test.each([
  ["input", "{Escape}", false],
  ["input", "{Enter}", false],
  ["textarea", "{Escape}", false],
  ["textarea", "{Enter}", true],
] as const)("%s keeps the keys after %s: %s", async (Field, key, keeps) => {
  const field = show(<Field onKeyDown={leaveByKey} />).querySelector(Field)!;
  await userEvent.click(field);
  await userEvent.keyboard(key);
  expect(document.activeElement === field).toBe(keeps);
});
