/*
 * Tests Plot in a real browser with a hand that presses, drags and releases. Owner keeps the top
 * of the scale in its state and passes what happens out through two module variables, which the
 * tests read after each step.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { Plot } from "../index.ts";

/**
 * Written at each render of Owner, so it tells what was last drawn.
 */
let highest = 100;
let chosen: readonly string[] | null = null;

/** Its scale follows the points, as that of an animation's curve does. */
function Owner() {
  const [top, setTop] = useState(100);
  highest = top;
  return (
    <div style={{ width: 200, height: 100 }}>
      <Plot
        label="Plot"
        x={[0, 10]}
        y={[0, top]}
        curves={[{ id: "line", at: (x) => (x * top) / 10 }]}
        points={[
          { id: "low", x: 2, y: 0, label: "Low" },
          { id: "high", x: 8, y: top, label: "High" },
        ]}
        onPress={(_, point) =>
          point
            ? { move: ({ y }) => setTop(Math.round(y)), back: () => setTop(100) }
            : { frame: (points) => (chosen = points) }
        }
        onNudge={(_, __, y) => setTop(top + y)}
      />
    </div>
  );
}

// The plot is 100 pixels tall for 100 units, so 50 pixels up means 150. Had the scale followed to
// 150, the same spot would read 1.5 * 150 = 225.
test("a point stays under the hand while the scale would follow it", async () => {
  show(<Owner />);
  await hand.press(named("High"));
  await hand.dragBy(0, -50);
  expect(highest).toBe(150);
  await hand.dragBy(0, 50);
  expect(highest).toBe(100);
  // Escape has to restore 100, and the release after it must not bring 120 back.
  await hand.dragBy(0, -20);
  await userEvent.keyboard("{Escape}");
  await hand.release();
  expect(highest).toBe(100);

  named("High").focus();
  // Shift makes the step 10, so 100 becomes 110.
  await userEvent.keyboard("{Shift>}{ArrowUp}{/Shift}");
  expect(highest).toBe(110);
});

test("a frame takes the points in it, and a click none", async () => {
  const { left, top } = show(<Owner />)
    .querySelector("svg")!
    .getBoundingClientRect();
  // The frame spans 120 to 180 across and -10 to 40 down. "High" stands at 160, 0 and is inside;
  // "Low" at 40, 100 is not.
  await hand.press({ x: left + 120, y: top + 40 });
  await hand.dragBy(60, -50);
  await hand.release();
  expect(chosen).toEqual(["high"]);
  // Without movement the frame gives null, which also replaces the ["high"] from before.
  await hand.click({ x: left + 120, y: top + 40 });
  expect(chosen).toBe(null);
});
