/*
 * Checks `wetEdges` against a slow reference that averages the washed alphas around each pixel
 * directly. Both take their table from `washesOf`, so the pooling is tested here, not the table.
 */
import { expect, test, vi } from "vitest";
import { washesOf, wetEdges } from "./wet-edges.ts";

/** What must come out, told pixel by pixel */
function dried(alphas: readonly number[], width: number, strength: number, reach: number): number[] {
  const washes = washesOf(strength);
  const height = alphas.length / width;
  // Beyond the border the outermost pixel repeats.
  const inside = (value: number, size: number) => Math.max(0, Math.min(size - 1, value));
  const washAt = (x: number, y: number) => washes[alphas[inside(y, height) * width + inside(x, width)]!]!;
  return alphas.map((alpha, place) => {
    const [x, y] = [place % width, Math.floor(place / width)];
    let sum = 0;
    for (let down = -reach; down <= reach; down++)
      for (let across = -reach; across <= reach; across++) sum += washAt(x + across, y + down);
    const own = washAt(x, y);
    const over = Math.max(0, own - sum / (2 * reach + 1) ** 2);
    // At strength 0.8, a wash of 100 amid a mean of 60 gives 100 * 0.6 + 40 * 4 = 220. Where the
    // wash is 0 the alpha stays as it was.
    return own > 0 ? Math.min(255, own * (1 - 0.5 * strength) + over * 5 * strength) : alpha;
  });
}

test.each([
  ["a narrow strip", 7, 40, 0.8, 3],
  ["less than the brush looks around", 9, 5, 0.5, 12],
  ["paint that has dried wholly", 33, 21, 1, 4],
])("paint pools at its rims: %s", (_what, width, height, strength, reach) => {
  const alphas = Array.from({ length: width * height }, (_, place) => {
    const away = Math.hypot((place % width) - width / 2, Math.floor(place / width) - height / 2);
    return Math.max(0, Math.min(255, Math.round(260 - 30 * away + ((place * 7919) % 40))));
  });
  const data = Uint8ClampedArray.from(alphas.flatMap((alpha, place) => [place, 90, 30, alpha]));
  const context = {
    canvas: { width, height },
    getImageData: () => ({ data }),
    // Writes the result back over the input, where the checks below read it.
    putImageData: (dried: ImageData) => data.set(dried.data),
  };
  vi.stubGlobal(
    "ImageData",
    class {
      readonly data: Uint8ClampedArray;
      constructor(data: Uint8ClampedArray) {
        this.data = data;
      }
    },
  );
  wetEdges(context as unknown as CanvasRenderingContext2D, strength, reach);
  const expected = dried(alphas, width, strength, reach);
  for (const [place, alpha] of expected.entries()) {
    // Rounding to whole alphas costs up to 0.5; the rest allows for float error.
    expect(Math.abs(data[4 * place + 3]! - alpha), `pixel ${place}`).toBeLessThan(0.51);
    expect([...data.subarray(4 * place + 1, 4 * place + 3)]).toEqual([90, 30]);
  }
});
