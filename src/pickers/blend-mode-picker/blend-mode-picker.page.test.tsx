/*
 * Runs the picker in a page and writes both callbacks into one log, so the order of trial and
 * choice can be checked; entries that start with "= " come from onChange.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { BlendModePicker } from "./blend-mode-picker.tsx";

test("modes are tried while pointed at, and the trial ends with every way out", async () => {
  const log: (string | null)[] = [];
  show(
    <BlendModePicker
      value="normal"
      onPreview={(mode) => log.push(mode)}
      onChange={(mode) => log.push(`= ${mode}`)}
    />,
  );
  const button = named("Blend mode: Normal");
  await hand.click(button);
  await hand.move(named("Color burn"));
  expect(log.at(-1)).toBe("color-burn");
  await hand.click({ x: 900, y: 600 });
  expect([log.at(-1), document.querySelector("[role=listbox]")]).toEqual([null, null]);

  button.focus();
  await userEvent.keyboard("{Enter}{ArrowDown}{ArrowDown}{Enter}");
  // Focus previews the mode, Enter chooses it, and closing puts null last.
  expect(log.slice(-3)).toEqual(["multiply", "= multiply", null]);
});
