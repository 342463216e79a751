import { expect, onTestFinished, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio } from "../hand/studio.ts";

test("layers are dragged into a group, clipped, named, hidden and brought back", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await makeDesign(studio);
  await studio.press("Shapes panel");
  for (const shape of ["Circle", "Squircle", "Ring"]) await studio.press(shape);

  const rows = () =>
    studio.page
      .locator(".vm3-layer-row")
      .evaluateAll((all) => all.map((row) => `${"-".repeat(Number(row.ariaLevel) - 2)}${row.ariaLabel}`));
  const row = (name: string) => studio.find(name, "treeitem");
  expect(await rows()).toEqual(["Ring", "Squircle", "Circle"]);

  await studio.press(row("Circle"));
  await studio.press("Group");
  await expect.poll(rows).toEqual(["Ring", "Squircle", "Group", "-Circle"]);
  await studio.drag([row("Ring"), row("Squircle"), row("Group")]);
  await expect.poll(rows).toEqual(["Squircle", "Group", "-Ring", "-Circle"]);

  await studio.press(row("Ring"));
  await studio.press("Layer tools");
  await studio.key("Escape");
  expect(await row("Ring").getAttribute("aria-selected")).toBe("true");
  await studio.press("Layer tools");
  await studio.press("Clip to the layer below");
  await expect
    .poll(() => row("Ring").locator(".fold").getAttribute("title"))
    .toBe("Clipped to the layer below");

  await studio.press(row("Squircle"));
  await studio.key("Enter");
  await studio.type("Window");
  await studio.key("Enter");
  await expect.poll(rows).toContain("Window");

  const eyes = ["Window", "Circle"].map((name) => row(name).locator(".eye"));
  await studio.drag(eyes);
  const hidden = () => studio.page.locator(".vm3-layer-row.is-hidden").count();
  await expect.poll(hidden).toBe(4);
  await studio.key("Control+z");
  await expect.poll(hidden).toBe(0);
});
