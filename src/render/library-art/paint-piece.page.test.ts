/*
 * Checks for six pieces that painting at three times the size changes nothing but the resolution.
 * Each is looked at for its frame, painted at both sizes, shrunk to forty columns and compared
 * byte by byte.
 */
import { expect, test } from "vitest";
import { lookAt, paintPiece } from "./paint-piece.ts";

/** The picture in forty columns on grey, where grain and dots no longer count */
function coarse(canvas: OffscreenCanvas): Uint8ClampedArray {
  const small = new OffscreenCanvas(40, Math.round((40 * canvas.height) / canvas.width));
  const context = small.getContext("2d")!;
  context.fillStyle = "#808080";
  context.fillRect(0, 0, small.width, small.height);
  context.imageSmoothingQuality = "high";
  context.drawImage(canvas, 0, 0, small.width, small.height);
  return context.getImageData(0, 0, small.width, small.height).data;
}

test.each([
  "fantasy-luna-moth",
  "washes-evening-sky",
  "y2k-chrome-crown",
  "arrangements-moon-of-roses",
  "retro-groovy-moth-on-rings",
  "washi-tape-night-sky",
])("the print copy of %s is the same picture, three times as large", async (id) => {
  const { frame, mark } = lookAt(id);
  expect(lookAt(id).mark).toBe(mark);
  const usual = await paintPiece(id, frame);
  const fine = await paintPiece(id, frame, 3);
  expect([fine.width, fine.height]).toEqual([usual.width * 3, usual.height * 3]);
  const [a, b] = [coarse(usual), coarse(fine)];
  // Alpha is 255 all over the grey ground and adds nothing, yet it counts in the length, so a mean
  // below 4 allows about 5.3 per colour channel.
  const differences = a.reduce((sum, value, place) => sum + Math.abs(value - b[place]!), 0);
  expect(differences / a.length).toBeLessThan(4);
});
