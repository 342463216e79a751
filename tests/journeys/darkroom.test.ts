/*
 * Takes photos into the library in two ways, by importing a folder and by watching one, and
 * follows them through marks, edits, export and a sudden end of the program. The files are made on
 * the spot in the studio's own home, and the outcome is read from the grid, the messages and the
 * exported folder.
 */
import { copyFileSync, mkdirSync, readdirSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { samplePhoto } from "../../src/photo/library/sample-photo.ts";
import { writeXmpSidecar } from "../../src/photo/sidecars/xmp-sidecar.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio } from "../hand/studio.ts";

test("a folder of photos is culled by keys, developed, exported and still there after a power cut", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const photo = await makePhoto(studio);
  const card = join(studio.home, "Card");
  // One photo lies a folder deeper, so the import has to look into subfolders to reach 3.
  mkdirSync(join(card, "DCIM"), { recursive: true });
  for (const name of ["1.jpg", "2.jpg", "DCIM/3.jpg"]) copyFileSync(photo, join(card, name));
  // Starts like a TIFF and ends there, so it is tried and then reported as unreadable.
  writeFileSync(join(card, "Scan.tif"), "II*");

  await studio.press("Darkroom");
  await studio.press("Import folder");
  await studio.chooseFile(card);
  await studio.page.getByText("Imported 3 photos · 1 couldn't be read (Scan.tif").waitFor();
  const cell = (name: string) => studio.find(name, "option");
  await cell("3.jpg").waitFor();
  await studio.press("All photographs");
  await studio.page.getByLabel("Sort").selectOption("name");
  await cell("1.jpg").click();
  await studio.page.getByLabel("Auto-advance").check();
  // After each key the selection moves on, so 5 falls on 1.jpg, p on 2.jpg and x on 3.jpg. The
  // sorting by name above fixes that order, and it leaves exactly one pick.
  for (const key of ["5", "p", "x"]) await studio.key(key);
  await studio.press("Picks");
  await expect.poll(() => studio.page.locator(".cell").count()).toBe(1);

  await studio.press("All photographs");
  await cell("1.jpg").click({ button: "right" });
  await studio.page.getByRole("menuitemcheckbox", { name: /^Reject/ }).click();
  await cell("1.jpg").locator(".mark.reject").waitFor();

  await cell("2.jpg").click();
  await studio.key("d");
  await studio.page.getByRole("slider", { name: "Exposure" }).first().focus();
  // One step of the slider is enough to make the photo an edited one, which the grid and the
  // filter after the restart rely on.
  await studio.key("Shift+ArrowRight");
  await studio.key("g");
  await studio.page.locator(".photo-grid .edited").waitFor();
  await studio.press("Export photo…");
  await studio.press(studio.page.getByRole("button", { name: /^Web \(/ }));
  await studio.press(studio.page.getByRole("button", { name: "Export", exact: true }));
  await studio.chooseFile(join(studio.home, "Documents"));
  await studio.press("Done");
  // The export makes a folder of its own in Documents, whose name isn't fixed here; the file name
  // is that of the photo with the preset added.
  const [folder] = readdirSync(join(studio.home, "Documents"));
  expect(readdirSync(join(studio.home, "Documents", folder!))).toEqual(["2-web.jpg"]);

  // Killed, not closed, so just what has already been written can come back: the edit and the pick
  // of 2.jpg.
  await studio.kill();
  await studio.start();
  await studio.press("Darkroom");
  await studio.press("Edited");
  await expect.poll(() => studio.page.locator(".cell").count()).toBe(1);
  await cell("2.jpg").locator(".mark.pick").waitFor();

  // The browser keeps whatever it takes for hovered.
  await cell("2.jpg").click({ button: "right" });
  await studio.page.getByRole("menuitemcheckbox", { name: /^Reject/ }).click();
  await cell("2.jpg").locator(".mark.reject").waitFor();
  // Held as an element, because it is to be questioned after it has been hidden.
  const darkroom = (await studio.page.locator(".darkroom").elementHandle())!;
  await studio.key("Escape");
  await darkroom.waitForElementState("hidden");
  expect(await darkroom.evaluate((element) => element.querySelectorAll(":hover").length)).toBe(0);
});

test("a card that is copied into the watched folder comes in, each photo with its own sidecar", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  // The card is filled outside the watched folder and then moved in by one rename, so photos and
  // sidecars appear together and no half-copied file can be met.
  const [watched, card] = [join(studio.home, "Watched"), join(studio.home, "Card")];
  mkdirSync(watched);
  // Both photos have the same file name, so a sidecar can be matched only by its folder. The
  // rating also sets the width, 60 and 300, which makes the two pictures differ.
  for (const [folder, rating] of [["100", 1] as const, ["101", 5] as const]) {
    mkdirSync(join(card, folder), { recursive: true });
    copyFileSync(await makePhoto(studio, 60 * rating, 40), join(card, folder, "IMG_0001.jpg"));
    writeFileSync(join(card, folder, "IMG_0001.xmp"), writeXmpSidecar(samplePhoto({ rating })));
  }
  await studio.press("Darkroom");
  await studio.press("Watch a folder…");
  await studio.chooseFile(watched);
  // Shows that watching has begun; the card must arrive after that.
  await studio.find("Stop watching").waitFor();
  renameSync(card, join(watched, "DCIM"));
  await studio.page.getByText("Read 2 XMP sidecars · Imported 2 photos.").waitFor();
  const stars = studio.page.locator(".cell [role=img]");
  // Swapped or shared sidecars would change these labels.
  await expect
    .poll(() => stars.evaluateAll((all) => all.map((each) => each.ariaLabel)))
    .toEqual(["1 star", "5 stars"]);
});
