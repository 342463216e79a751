/*
 * Checks that the three book scenes come out without see-through pixels. A plain white cover in
 * two shapes goes through `renderCoverMockup`, and `holesIn` counts what is left below full alpha.
 */
import { expect, test } from "vitest";
import { context2D, createCanvas } from "../canvas.ts";
import { coverMockupScenes, renderCoverMockup } from "./cover-mockups.ts";

function paper(width: number, height: number): HTMLCanvasElement {
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, width, height);
  return canvas;
}

/** Pixels that anything below would shine through */
function holesIn(canvas: HTMLCanvasElement): number {
  const { data } = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
  let holes = 0;
  // Four bytes make a pixel and the fourth is its alpha, hence the start at 3.
  for (let place = 3; place < data.length; place += 4) if (data[place] < 255) holes++;
  return holes;
}

test.each([
  [1600, 1600],
  [1200, 1500],
])("a book with a cover of %i × %i pixels is whole", (width, height) => {
  const front = paper(width, height);
  // A renamed scene would shorten this list and fail the comparison with three zeros.
  const books = coverMockupScenes.filter(({ id }) => ["paperback", "hardcover", "trio"].includes(id));
  expect(books.map((scene) => holesIn(renderCoverMockup(scene, { front })))).toEqual([0, 0, 0]);
});
