import { expect, onTestFinished, test } from "vitest";
import { dropSpareStage, giveBackStage, takeReadyStage } from "./ready-stage.ts";

test("the next scene doesn't open in the view of the last one", () => {
  onTestFinished(dropSpareStage);
  const first = takeReadyStage(document.body, {});
  const { orbit } = first.viewport;
  first.viewport.setOrbit({ target: [5, 0, 5], yaw: 2, pitch: 1.5, distance: 40 });
  giveBackStage(first);
  const second = takeReadyStage(document.body, {});
  expect(second).toBe(first);
  expect(second.viewport.orbit).toEqual(orbit);
  giveBackStage(second);
});
