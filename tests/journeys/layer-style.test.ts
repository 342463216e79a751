import { expect, onTestFinished, test } from "vitest";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { matchPicture } from "../golden/golden.ts";
import { openDesign } from "../hand/open-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

async function openCover(): Promise<Studio> {
  const studio = await openStudio({ still: true });
  onTestFinished(() => studio.close());
  const title = createLayer("text", {
    id: "title",
    name: "Title",
    text: "The\nGlasshouse",
    x: 6,
    y: 14,
    w: 88,
    h: 40,
    fontFamily: "Playfair Display",
    fontWeight: 800,
    fontSize: 150,
    lineHeight: 1.05,
    textAlign: "center",
    color: "#8c8c8c",
  });
  await openDesign(
    studio,
    designFromArtboards([
      { name: "Cover", width: 1000, height: 800, background: "#1d2b3a", layers: [title] },
    ]),
  );
  return studio;
}

test("a title becomes printed foil in one step, and plain again in one", async () => {
  const studio = await openCover();
  const { page } = studio;
  const look = async () => {
    await page.waitForTimeout(400);
    return page.locator(".vm3-page").first().screenshot();
  };
  const plain = await look();

  await studio.press(studio.find("Title", "treeitem"));
  await studio.press("Layer style…");
  const dialog = page.getByRole("dialog", { name: "Layer style" });
  const show = (name: string) => dialog.getByRole("button", { name, exact: true }).click();
  await show("Bevel & emboss");
  await show("Gold foil");
  await show("Stroke");
  await dialog.getByRole("textbox", { name: "Colour hex" }).fill("#5b3a08");
  await studio.key("Enter");
  const size = await dialog.getByRole("slider", { name: "Size" }).boundingBox();
  await studio.drag([
    [size!.x + size!.width * 0.1, size!.y + 10],
    [size!.x + size!.width * 0.04, size!.y + 10],
  ]);
  await show("Drop shadow");
  await show("Blending options");
  const dark = dialog.getByRole("slider", { name: "Underlying layer: Shadows, upper" });
  const [x, y] = await studio.point(dark);
  await studio.drag([
    [x, y],
    [x + 8, y],
  ]);
  await expect.poll(() => dark.getAttribute("aria-valuenow")).not.toBe("0");
  await studio.drag([
    [x + 8, y],
    [x - 30, y],
  ]);
  await studio.press("OK");
  await studio.key("Escape");
  matchPicture(await look(), "effects/foil-title");

  await studio.key("Control+z");
  // What was selected then is selected again.
  await studio.key("Escape");
  expect(Buffer.compare(await look(), plain)).toBe(0);
});

test("a brush is changed, tried with a pressing pen, saved and painted with", async () => {
  const studio = await openCover();
  const { page } = studio;
  await studio.press("Brushes");
  await studio.press("Make a brush");
  await page.getByRole("textbox", { name: "Name" }).last().fill("Comet");
  await studio.press("Star");
  const pad = (await page.getByLabel("Test pad").boundingBox())!;
  const stroke = (left: number, top: number) =>
    Array.from({ length: 24 }, (_, step) => ({
      x: left + step * 14,
      y: top + Math.sin(step / 4) * 20,
      pressure: 0.1 + (0.9 * step) / 23,
    }));
  await studio.pen(stroke(pad.x + 50, pad.y + 90));
  await page.waitForTimeout(100);
  matchPicture(await page.getByLabel("Test pad").screenshot(), "effects/test-pad");
  await studio.press("Save brush");
  await expect
    .poll(() => page.getByRole("button", { name: "Comet" }).getAttribute("aria-pressed"))
    .toBe("true");

  const [x, y] = await studio.point(page.locator(".vm3-page").first());
  await studio.pen(stroke(x - 150, y + 100));
  await studio.find("Layer 1", "treeitem").waitFor();
});
