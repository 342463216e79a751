import { expect, test } from "vitest";
import { defaultOrbit, orbitAt } from "./orbit.ts";

test("a view that was turned round several times goes the short way to the front", () => {
  const from = { ...defaultOrbit, yaw: 4 * Math.PI + 1 };
  const yawAt = (now: number) => orbitAt({ from, to: { yaw: 0 }, start: 0 }, now).orbit.yaw;
  expect([yawAt(0), yawAt(380)].map((yaw) => Number(yaw.toFixed(6)))).toEqual([1, 0]);
});
