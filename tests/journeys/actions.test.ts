import { readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio } from "../hand/studio.ts";

test("what was done once is done to a folder of photos, and a broken one is named", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const documents = (name: string) => join(studio.home, "Documents", name);
  await makeDesign(studio, 1080, 1350);
  const files = ["Harbour.png", "Quay.png"].map(documents);
  for (const file of files) await studio.screenshot(file);
  writeFileSync(documents("Storm.jpg"), "no picture");

  await studio.press("File");
  await studio.press("Actions & batch…");
  await studio.press("Record new action");
  await studio.press("Swap orientation");
  await studio.take("Text");
  const { width, height } = studio.page.viewportSize() ?? { width: 1600, height: 1000 };
  await studio.press([width * 0.55, height * 0.6]);
  await studio.type("Nell Marrow");
  await studio.key("Escape");
  await studio.press("Recording · Stop");
  const dialog = studio.page.getByRole("dialog", { name: "Actions & batch" });
  expect(await dialog.locator("li b").allTextContents()).toEqual(["Crop to a ratio", "Watermark"]);

  const choosing = studio.page.waitForEvent("filechooser");
  await studio.press("Batch files…");
  await (await choosing).setFiles([...files, documents("Storm.jpg")]);
  await studio.press("Run batch");
  await studio.chooseFile(join(studio.home, "Pictures"));
  await studio.find("Done").waitFor();
  expect(await dialog.getByRole("status").textContent()).toContain(
    "1 couldn't be processed: Storm.jpg couldn't be read as a picture.",
  );
  const [folder] = readdirSync(join(studio.home, "Pictures"));
  expect(folder).toMatch(/^Recorded /);
  expect(readdirSync(join(studio.home, "Pictures", folder))).toEqual(["harbour.jpg", "quay.jpg"]);
});
