/*
 * Checks the list of develop steps by its labels: what a change after undoing cuts off, what adds
 * no step, and where the list stops growing.
 */
import { expect, test } from "vitest";
import { openedSteps, withStep } from "./steps.ts";

const exposed = (exposure: number) => ({ adjustments: { exposure } });
const labels = ({ steps }: ReturnType<typeof openedSteps>) => steps.map(({ label }) => label);

test("a change after undoing takes the place of what could be redone; what changes nothing is no step", () => {
  const opened = openedSteps(undefined);
  const twice = withStep(withStep(opened, exposed(12)), exposed(30));
  expect(labels(twice)).toEqual(["Opened", "Exposure +12", "Exposure +30"]);
  const back = { ...twice, index: 1 };
  expect(withStep(back, { adjustments: { exposure: 12, contrast: 100 } })).toBe(back);
  expect(labels(withStep(back, undefined))).toEqual(["Opened", "Exposure +12", "Reset"]);
  let many = opened;
  // 305 changes after "Opened" make 306 steps. The oldest six, "Opened" and +1 to +5, drop out, so
  // +6 leads.
  for (let step = 1; step <= 305; step++) many = withStep(many, exposed(step % 90));
  expect([many.steps.length, many.index, labels(many)[0]]).toEqual([300, 299, "Exposure +6"]);
});
