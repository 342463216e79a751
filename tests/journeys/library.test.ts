import { expect, onTestFinished, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio } from "../hand/studio.ts";

test("a piece of art lands where it was dropped, and Undo takes it back", async () => {
  const studio = await openStudio({ still: true });
  onTestFinished(() => studio.close());
  await makeDesign(studio, 1600, 2560);
  const { page } = studio;
  await page.getByRole("button", { name: "Elements panel" }).click();
  await page.getByLabel("Search elements").fill("luna moth");
  const piece = page.locator(".vm3-piece button").first();
  const sheet = page.locator(".vm3-page").first();
  const { width, height } = (await sheet.boundingBox())!;
  await piece.dragTo(sheet, { targetPosition: { x: width / 4, y: height / 4 } });
  const layer = page.getByRole("treeitem", { name: /moth/i });
  await layer.waitFor();
  const field = (name: string) => page.getByRole("textbox", { name, exact: true }).inputValue();
  const [x, y, w, h] = (await Promise.all(["X", "Y", "W", "H"].map(field))).map(Number);
  expect(Math.abs(x + w / 2 - 400)).toBeLessThan(8);
  expect(Math.abs(y + h / 2 - 640)).toBeLessThan(8);
  await studio.key("Control+z");
  await layer.waitFor({ state: "detached" });
});
