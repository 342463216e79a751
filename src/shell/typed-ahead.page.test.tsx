/*
 * Checks that keys typed while a dialog is being fetched reach it in order. The test resolves the
 * fetch by hand: TypedAhead holds "abou", Search adds "t" and Enter as it mounts, and the replay
 * must enter "about" once.
 */
import { Suspense, useLayoutEffect, useRef } from "react";
import { createRoot } from "react-dom/client";
import { expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { isModalOpen } from "../kit/index.ts";
import { Later, later } from "./later.tsx";
import { TypedAhead } from "./typed-ahead.tsx";

interface SearchProps {
  readonly onEnter: (text: string) => void;
}

function Search({ onEnter }: SearchProps) {
  const field = useRef<HTMLInputElement>(null);
  // Runs in the commit, before the timeout in which TypedAhead replays: the field has the focus by
  // then, and these two keys are still held behind the earlier ones.
  useLayoutEffect(() => {
    field.current!.focus();
    // These keys arrive with the dialog itself.
    for (const key of ["t", "Enter"])
      field.current!.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true }));
  }, []);
  return (
    <input
      ref={field}
      onKeyDown={({ key, currentTarget }) => key === "Enter" && onEnter(currentTarget.value)}
    />
  );
}

test("what is typed before a dialog is there is the dialog's", async () => {
  const entered: string[] = [];
  let presses = 0;
  let arrive = (_: typeof Search) => {};
  const search = later<SearchProps>(() => new Promise((resolve) => (arrive = resolve)));
  const place = document.body.appendChild(document.createElement("div"));
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  const show = (open: boolean) =>
    root.render(
      <>
        <button type="button" onClick={() => presses++}>
          Create new
        </button>
        <Suspense fallback={<TypedAhead />}>
          {open && <Later part={search} props={{ onEnter: (text) => void entered.push(text) }} />}
        </Suspense>
      </>,
    );
  show(false);
  await expect.poll(() => place.firstElementChild).not.toBe(null);
  // Leaves the focus on the button, where an Enter that slipped through could press it again.
  await userEvent.click(place.firstElementChild!);
  show(true);
  // Gives the fallback a frame to mount and listen before the typing starts.
  await new Promise(requestAnimationFrame);
  await userEvent.keyboard("abou");
  expect(isModalOpen()).toBe(true);
  arrive(Search);
  // Polled, since the replay comes in a timeout after the dialog has mounted.
  await expect.poll(() => entered).toEqual(["about"]);
  expect(presses).toBe(1);
});
