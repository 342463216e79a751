/*
 * Draws the samples of three contact sheets into grids of small tiles and compares each grid with
 * a stored picture, so one comparison covers a whole sheet. A second test normalizes an old
 * design, renders its active artboard at 0.4 scale and compares that in the same way.
 */
import { expect, test } from "vitest";
import { matchCanvas } from "../../../tests/golden/page.ts";
import { expectComplaints } from "../../../tests/page/expected-complaints.ts";
import type { Sample } from "../../../tests/sheet/sample.ts";
import { activeArtboard } from "../../design/document.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import oldDesign from "../../design/old-design.fixture.json";
import { context2D, createCanvas } from "../canvas.ts";
import effects from "../effects/effects.sheet.ts";
import { ImageCache } from "../image-cache.ts";
import mockups from "../mockups/mockups.sheet.ts";
import artboards from "./artboard.sheet.ts";
import { renderArtboard } from "./render-artboard.ts";

// One sample shows what a lost picture looks like.
expectComplaints(/^missing /);

const tile = 60;
const columns = 10;

/** The samples of the contact sheets side by side, small: whatever changes its look is noticed. */
test.each([
  ["layers", artboards],
  ["effects", effects],
  ["mockups", mockups],
])("%s look as they did", async (name, samples) => {
  // A started row counts as whole: 23 samples need 3 rows, so the sheet is 600 by 180.
  const sheet = createCanvas(columns * tile, Math.ceil(samples.length / columns) * tile);
  const context = context2D(sheet);
  context.imageSmoothingQuality = "high";
  for (const [place, sample] of samples.entries()) {
    const { width = 1, height = 1 }: Sample = sample;
    const canvas = createCanvas(width, height);
    await sample.draw?.(canvas);
    // Each sample is stretched to a square tile, whatever its proportions. Sample 12 lands at x
    // 120, y 60, so inserting one shifts all that follow.
    context.drawImage(canvas, (place % columns) * tile, Math.floor(place / columns) * tile, tile, tile);
  }
  await matchCanvas(sheet, `render/${name}`);
  expect(samples.length).toBeGreaterThan(0);
});

test("a design of the first versions looks as it did", async () => {
  const design = normalizeDesign(oldDesign);
  const page = await renderArtboard(design, activeArtboard(design), new ImageCache(), { scale: 0.4 });
  await matchCanvas(page, "render/old-design");
});
