/*
 * Walks through the ways to start a design as a user would: a preset size, a print cover with its
 * own measurements, and a template that is then resized. Each test calls `open`, which puts a
 * fresh studio into the shared variable and presses "Create new"; the hook closes it afterwards.
 * Most checks wait for visible text through `shown`.
 */
import { afterEach, expect, test } from "vitest";
import { contrastRatio, readColourText } from "../../src/base/colour.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/**
 * Filled by `open`, so a test has to call that before it uses `shown` or `artboards`.
 */
let studio: Studio;
afterEach(() => studio.close());

const open = async () => {
  studio = await openStudio();
  await studio.press("Create new");
};
/**
 * Works as an assertion too: the wait throws if the text does not become visible in time.
 */
const shown = (text: string | RegExp) => studio.page.getByText(text).first().waitFor();
const artboards = () => studio.page.locator(".vm3-page").count();

test("two clicks make a post", async () => {
  await open();
  await studio.press("Social post 1080 × 1350");
  await shown("Instagram portrait · 1080 × 1350");
});

test("a paperback gets its spine to the pixel, and its guides", async () => {
  await open();
  await studio.press("Print & books");
  await studio.press("Print setup… Trim, bleed, margins");
  await shown("Spine 0.8 in");
  await shown("· 3915 × 2775 px");
  const pages = studio.page.getByRole("textbox", { name: "Pages" });
  await pages.fill("");
  await pages.fill("250");
  await studio.key("Tab");
  await shown("Spine 0.625 in");
  // The spine takes 0.0025 in a page: 250 pages gave 0.625 in, and 320 give the 0.8 in of the
  // beginning. So the cover is 3915 px wide again.
  await pages.fill("320");
  await studio.press("Create");
  await shown("Paperback cover · 3915 × 2775");
  for (const guide of ["Spine", "Trim", "Barcode"]) await shown(guide);
  // It lies on the art: on one cover the letters would be lost, on another their edge.
  const [ground, letters] = await studio.page
    .locator(".vm3-print-guide.barcode .vm3-label > *")
    .evaluateAll((parts) => parts.map((part) => getComputedStyle(part).fill));
  // The first child of the label is its ground, the second its letters. Their contrast with one
  // another does not depend on the art beneath.
  expect(contrastRatio(readColourText(ground!)!, readColourText(letters!)!)).toBeGreaterThan(4.5);
});

test("a template opens as a design, and goes on to other formats", async () => {
  await open();
  await studio.press("Templates");
  await studio.press("Book Review Rating, review, and book cover");
  await shown("Instagram portrait · 1080 × 1350");
  expect(await studio.page.getByLabel("Design title").inputValue()).toBe("Book Review");
  await studio.press(studio.find("Artboard").first());
  await studio.press("Resize to every format…");
  await studio.press("Make 4 sizes");
  await shown("Made 4 new sizes — check each one, then tweak.");
  // The artboard of the template and the four new sizes.
  await expect.poll(artboards).toBe(5);
});
