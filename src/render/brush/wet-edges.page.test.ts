/*
 * Dries the same nine overlapping dabs twice, once from full pixels and once through the shortcut
 * for a single colour. The alphas must match exactly, while the colour only has to come out close
 * to #25506a.
 */
import { expect, test } from "vitest";
import { context2D, createCanvas } from "../canvas.ts";
import { wetEdges } from "./wet-edges.ts";

test("paint of one colour dries as any other does, and keeps its colour", () => {
  // 100 rows do not divide by three, so the last third is shorter, and the canvas is larger than
  // the painted area.
  const [width, height] = [151, 100];
  const dried = (colour?: string) => {
    const context = context2D(createCanvas(width + 20, height + 20));
    for (let dab = 0; dab < 9; dab++) {
      const [x, y] = [15 * dab + 10, 10 * dab + 8];
      const light = context.createRadialGradient(x, y, 0, x, y, 40);
      light.addColorStop(0, "rgb(37 80 106 / 0.4)");
      light.addColorStop(1, "transparent");
      context.fillStyle = light;
      context.fillRect(0, 0, width, height);
    }
    wetEdges(context, 0.8, 6, { width, height }, colour);
    return context.getImageData(0, 0, width, height).data;
  };
  const [plain, coloured] = [dried(), dried("#25506a")];
  let difference = 0;
  for (let at = 3; at < plain.length; at += 4)
    difference = Math.max(difference, Math.abs(plain[at]! - coloured[at]!));
  expect(difference).toBe(0);
  const middle = 4 * (50 * width + 75);
  // Thin paint would give back its colour too coarsely to compare.
  expect(coloured[middle + 3]).toBeGreaterThan(60);
  for (const [channel, value] of [37, 80, 106].entries())
    expect(Math.abs(coloured[middle + channel]! - value)).toBeLessThan(4);
});
