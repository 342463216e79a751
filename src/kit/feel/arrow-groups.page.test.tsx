/*
 * Walks a real grid with real keys and checks which button has the focus after each, by its text.
 * `Overlays` is part of the panel because it installs the key listener under test.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { named, show } from "../../../tests/page/show.tsx";
import { Button, Overlays } from "../index.ts";

/**
 * Seven buttons in three columns make the rows a b c, d e f and a last row with g alone.
 */
const Panel = ({ chosen }: { readonly chosen?: string }) => (
  <>
    <Overlays />
    <Button>Before</Button>
    <div data-arrows style={{ display: "grid", gridTemplateColumns: "repeat(3, 80px)" }}>
      {["a", "b", "c", "d", "e", "f", "g"].map((name) => (
        <button type="button" key={name} aria-pressed={name === chosen}>
          {name}
        </button>
      ))}
    </div>
    <Button>After</Button>
  </>
);

const press = async (keys: string) => {
  await userEvent.keyboard(keys);
  return document.activeElement?.textContent;
};

test("a grid is one stop of the Tab key, and the arrows lead through its rows", async () => {
  show(<Panel />);
  named("Before").focus();
  const walked: (string | null | undefined)[] = [];
  for (const keys of [
    ...["{Tab}", "{ArrowRight}", "{ArrowDown}", "{ArrowDown}", "{ArrowDown}", "{ArrowLeft}", "{Tab}"],
    ...["{Shift>}{Tab}{/Shift}", "{End}", "{ArrowRight}", "{Shift>}{Tab}{/Shift}"],
  ])
    walked.push(await press(keys));
  // Down from e finds only g below, and a second Down stays there. Shift+Tab returns to f, the
  // button left last, and Right from g wraps to a.
  expect(walked).toEqual(["a", "b", "e", "g", "g", "f", "After", "f", "g", "a", "Before"]);
});

test("Tab stops at the chosen one", async () => {
  show(<Panel chosen="d" />);
  named("Before").focus();
  expect([await press("{Tab}"), await press("{Tab}")]).toEqual(["d", "After"]);
});
