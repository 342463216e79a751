import { existsSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { openStudio, until } from "../hand/studio.ts";

test("a first post: a dark page, words that can be read on it, a file", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await studio.press("Create new");
  await studio.press("Social post 1080 × 1350");
  await studio.press("Background hex");
  await studio.type("241b2e");
  await studio.key("Enter");

  await studio.take("Text");
  await studio.press(studio.page.locator(".vm3-page"));
  await studio.type("Sunday reading club");
  expect(await studio.find("Hex colour").inputValue()).toMatch(/^fffaf1$/i);
  await studio.find("Sunday reading club", "treeitem").waitFor();

  await studio.press(studio.find("Export").first());
  await studio.press("Export 1 file");
  const file = join(studio.home, "Downloads/post.png");
  await studio.chooseFile(file);
  await until(() => existsSync(file));
});
