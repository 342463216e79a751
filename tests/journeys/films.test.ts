import { copyFileSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { openStudio, until } from "../hand/studio.ts";

test("a film is saved in its file, and no other one takes its place unasked", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const file = (name: string) => join(studio.home, "Documents", `${name}.vemblekivo`);
  const markers = (name: string): number => JSON.parse(readFileSync(file(name), "utf8")).markers.length;
  const state = (text: string) =>
    studio.page.locator(".kv-header [role=status]", { hasText: text }).waitFor();
  const mark = async () => {
    await studio.key("ArrowRight");
    await studio.key("m");
  };

  await studio.press("Vemble's Kivo");
  await studio.press(studio.page.getByRole("button", { name: "New project" }));
  await state("New");
  await mark();
  await studio.key("Control+s");
  await studio.chooseFile(file("mine"));
  await state("Saved");
  expect(markers("mine")).toBe(1);

  copyFileSync(file("mine"), file("other"));
  await mark();
  await studio.startSecond([file("other")]);
  expect(await studio.answer("Cancel")).toContain("Save changes to “mine”?");
  await state("Edited");
  await studio.startSecond([file("other")]);
  await studio.answer("Save");
  await until(() => markers("mine") === 2);
  // The other film has nothing to take back yet.
  await studio.page.locator(".kv-header").getByRole("button", { name: /^Undo/, disabled: true }).waitFor();
  await state("Saved");

  // It was opened from outside, and saving asks for no file.
  await mark();
  await studio.key("Control+s");
  await until(() => markers("other") === 2);
  await mark();
  await studio.press("Close window");
  expect(await studio.answer("Cancel")).toContain("Your Kivo project has changes that aren't saved.");
  await state("Edited");
});
