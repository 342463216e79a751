/*
 * Sends the same Enter twice, first as part of composing a word and then plainly, and checks that
 * only the second takes the focus from the field.
 */
import { expect, test } from "vitest";
import { named, show } from "../../../tests/page/show.tsx";
import { Overlays, TextField } from "../index.ts";

test("the Enter that takes an input method's word doesn't end the name", async () => {
  show(
    <>
      <Overlays />
      <TextField label="Name" value="" whenLeft onChange={() => undefined} />
    </>,
  );
  // Overlays listen from their first effect on.
  await new Promise(requestAnimationFrame);
  const field = named("Name");
  field.focus();
  // Built by hand to set `isComposing`; it must bubble to reach React's listener at the root.
  const press = (isComposing: boolean) =>
    field.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", isComposing, bubbles: true }));
  press(true);
  expect(document.activeElement).toBe(field);
  press(false);
  expect(document.activeElement).not.toBe(field);
});
