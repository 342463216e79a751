import { expect, test } from "vitest";
import { shortAngle } from "./maths.ts";

test("angles are told the short way round", () => {
  expect([270, 200, 180, -180, -190, 720, 45].map(shortAngle)).toEqual([-90, -160, 180, 180, 170, 0, 45]);
});
