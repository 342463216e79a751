import { expect, onTestFinished, test } from "vitest";
import { compare } from "../golden/golden.ts";
import { decodePng } from "../golden/png.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio } from "../hand/studio.ts";

test("a shape drawn by hand appears, and Undo leaves the page as it was", async () => {
  const studio = await openStudio({ still: true });
  onTestFinished(() => studio.close());
  await makeDesign(studio);
  await studio.take("Shapes");
  const board = async () => decodePng(await studio.screenshot(undefined, studio.page.locator(".vm3-base")));
  const empty = await board();
  const drawn = async () => compare(empty, await board()).share;
  await studio.drag([
    [500, 400],
    [800, 600],
  ]);
  await expect.poll(drawn).toBeGreaterThan(0.1);
  await studio.key("Control+z");
  await expect.poll(drawn).toBe(0);
});
