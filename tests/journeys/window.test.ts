import { afterAll, beforeAll, expect, test } from "vitest";
import { openStudio, type Studio } from "../hand/studio.ts";

let studio: Studio;
beforeAll(async () => {
  studio = await openStudio();
});
afterAll(() => studio.close());

test("starts", async () => {
  expect(await studio.evaluate(() => [innerWidth, innerHeight])).toEqual([1600, 1000]);
});
