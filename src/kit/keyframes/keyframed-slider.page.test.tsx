/*
 * Drives the slider's number field and the knob with a simulated hand in a real page, and checks
 * the exact order of calls their owner gets. The owner keeps the value in state and logs start,
 * each change and end into one shared list. Each look at that list empties it, so every
 * expectation covers only the steps since the one before.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { KeyframedSlider, Knob } from "../index.ts";

const calls: (number | string)[] = [];

function Owner({ knob, step = 1 }: { readonly knob?: boolean; readonly step?: number }) {
  const [value, setValue] = useState(40);
  const line = {
    label: "Volume",
    value,
    min: 0,
    max: 100,
    reset: 50,
    onStart: () => calls.push("start"),
    onEnd: () => calls.push("end"),
    onChange(next: number) {
      calls.push(next);
      // Both controls show what they are given, so without this the next gesture would start from
      // the old value.
      setValue(next);
    },
  };
  return (
    <div style={{ width: 330 }}>{knob ? <Knob {...line} /> : <KeyframedSlider step={step} {...line} />}</div>
  );
}

/** What was called since the last look */
const since = () => calls.splice(0);

test("the number beside a slider is dragged, typed after a click, and reset by a double-click", async () => {
  const place = show(<Owner />);
  const number = place.querySelector<HTMLInputElement>("input:not([type=range])")!;

  await hand.press(number);
  // Two pixels are too few to count as a drag: nothing is reported, and the release leaves the
  // field focused for typing.
  await hand.dragBy(2, 0);
  await hand.release();
  expect(since()).toEqual([]);
  expect(document.activeElement).toBe(number);
  // 250 lies past the maximum, so 100 arrives, as one complete gesture.
  await userEvent.keyboard("250{Enter}");
  expect(since()).toEqual(["start", 100, "end"]);

  await hand.press(number);
  await hand.dragBy(-8, 0);
  await hand.dragBy(-8, 0, true);
  await hand.release();
  const [first, ...moves] = since();
  expect([first, moves.at(-2), moves.at(-1)]).toEqual(["start", 91, "end"]);
  expect(document.activeElement).not.toBe(number);

  await hand.doubleClick(number);
  expect(since()).toEqual(["start", 50, "end"]);
});

test("a knob goes through its range in 150 pixels, five times as many with Shift, and back by Escape", async () => {
  show(<Owner knob />);
  await hand.press(named("Volume"));
  await hand.dragBy(0, -30);
  // 30 of 150 pixels is a fifth of the range: 40 + 20 = 60. With Shift the same way gives a fifth
  // of that, 4.
  expect(since().at(-1)).toBeCloseTo(60);
  await hand.dragBy(0, -30, true);
  expect(since().at(-1)).toBeCloseTo(64);
  await userEvent.keyboard("{Escape}");
  await hand.dragBy(0, -30);
  await hand.release();
  // Escape puts back the 40 from before the press; the later move reports nothing, and the end
  // comes just once.
  expect(since()).toEqual([40, "end"]);
});
