/*
 * Compresses a painted canvas and reads single pixels back out of the zlib stream, which checks
 * colours, transparency and the joins between bands together. The places read lie in the solid
 * half, at row 300, and in the last row, 1299, behind all the joins. A band has at least 429 rows
 * here, so there are four at most.
 */
import { expect, test } from "vitest";
import { printConditionById } from "../print-colour/index.ts";
import { flatePicture } from "./pdf-pictures.ts";

/** Large enough for several bands */
const size = { width: 700, height: 1300 };

/** Two colours side by side, see-through from the middle down */
function painted(): OffscreenCanvas {
  const canvas = new OffscreenCanvas(size.width, size.height);
  const context = canvas.getContext("2d")!;
  for (const [y, alpha] of [
    [0, 1],
    [650, 0.4],
  ]) {
    context.globalAlpha = alpha;
    context.fillStyle = "#cc3300";
    context.fillRect(0, y, 350, 650);
    context.fillStyle = "#000000";
    context.fillRect(350, y, 350, 650);
  }
  return canvas;
}

/** The values at a place, after undoing the compression and the filters of all rows above */
async function valuesAt(file: Blob, channels: number, x: number, y: number): Promise<number[]> {
  const stream = file.stream().pipeThrough(new DecompressionStream("deflate"));
  const bytes = new Uint8Array(await new Response(stream).arrayBuffer());
  const row = 1 + channels * size.width;
  expect(bytes.length).toBe(row * size.height);
  let values = new Array<number>(channels).fill(0);
  for (let top = 0; top <= y; top++)
    values = values.map((above, channel) => {
      const value = bytes[top * row + 1 + channels * x + channel];
      // Filter 2 holds the difference modulo 256: 250 after 4 gives 254. Any other row starts
      // afresh, as the first of a band does.
      return bytes[top * row] === 2 ? (above + value) & 255 : value;
    });
  return values;
}

test("a picture keeps its colours and its transparency apart, whole across all bands", async () => {
  const { data, alpha } = await flatePicture(painted());
  expect(await valuesAt(data, 3, 10, 300)).toEqual([204, 51, 0]);
  const [red, green, blue] = await valuesAt(data, 3, 10, 1299);
  // Multiplying by alpha loses precision: 51 at 0.4 is kept as about 20, which comes back as 50.
  expect([red, green, blue].map((value, at) => Math.abs(value - [204, 51, 0][at]) < 3)).toEqual([
    true,
    true,
    true,
  ]);
  expect(await valuesAt(alpha!, 1, 10, 300)).toEqual([255]);
  expect(await valuesAt(alpha!, 1, 10, 1299)).toEqual([102]);
});

test("in inks, a see-through shadow is as black as a solid one; on white it becomes grey", async () => {
  const coated = printConditionById("coated");
  const kept = await flatePicture(painted(), coated);
  const black = await valuesAt(kept.data, 4, 600, 300);
  expect(await valuesAt(kept.data, 4, 600, 1299)).toEqual(black);
  const laid = await flatePicture(painted(), coated, true);
  expect(laid.alpha).toBeUndefined();
  // Black at 0.4 on white is grey 153, so the fourth value, black ink, must fall below half.
  expect((await valuesAt(laid.data, 4, 600, 1299))[3]).toBeLessThan(black[3] / 2);
});
