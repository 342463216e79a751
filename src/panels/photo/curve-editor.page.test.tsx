/*
 * Drives the curve editor in a page with real pointer actions and checks the points it reports.
 * Owner holds the points as an app would and copies them to a module variable at each render,
 * where the test reads them. The steps build on one another, so their order matters.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import type { Point } from "../../design/records/index.ts";
import { CurveEditor } from "./curve-editor.tsx";

let points: readonly Point[] = [];
const calls: string[] = [];

/**
 * At 255 pixels wide, one pixel across stands for one tone.
 */
function Owner() {
  const [shown, setShown] = useState<readonly Point[]>();
  points = shown ?? [];
  return (
    <div style={{ width: 255 }}>
      <CurveEditor
        channel="rgb"
        points={shown}
        onChange={setShown}
        onStart={() => calls.push("start")}
        onEnd={() => calls.push("end")}
      />
    </div>
  );
}

test("points are made, dragged past each other and beyond the edges, and taken away", async () => {
  show(<Owner />);
  const { left, top } = named("Curve").getBoundingClientRect();
  // Tones grow upwards while page coordinates grow downwards, hence the subtraction.
  const at = (x: number, y: number) => ({ x: left + x, y: top + 255 - y });
  const rounded = () => points.map(({ x, y }) => [Math.round(x), Math.round(y)]);

  await hand.click(at(128, 128));
  // The new point stands last, since points aren't sorted by x.
  expect(rounded()).toEqual([
    [0, 0],
    [255, 255],
    [128, 128],
  ]);
  await hand.press(at(128, 128));
  // Would end at 328 and 428; both stop at 255, and the point keeps its index although it passed
  // the others.
  await hand.dragBy(200, -300);
  await hand.release();
  expect(rounded()[2]).toEqual([255, 255]);
  await hand.press(at(0, 0));
  await hand.dragBy(100, -40);
  await hand.release();
  expect(rounded()[0]).toEqual([100, 40]);
  // One pair for each of the click and the two drags.
  expect(calls).toEqual(["start", "end", "start", "end", "start", "end"]);

  await hand.doubleClick(at(100, 40));
  expect(rounded()).toHaveLength(2);
  // Two points are the fewest a curve keeps, so this takes none away.
  await hand.doubleClick(at(255, 255));
  expect(rounded()).toHaveLength(2);
});
