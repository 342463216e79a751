/*
 * Draws on real offscreen canvases and reads the pixels back, so it has to run where the canvas
 * API exists. Results that depend on smoothing, blur or rounding are held to bounds instead of
 * exact values.
 */
import { expect, it } from "vitest";
import { applyHomography, type Quad, quadHomography } from "../design/homography.ts";
import { drawGroundShadow, drawImageTriangle, spineStripFromPicture } from "./shape-path.ts";

function surface(width: number, height: number, color?: string) {
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  if (color) {
    context.fillStyle = color;
    context.fillRect(0, 0, width, height);
  }
  return context;
}

const pixel = (context: OffscreenCanvasRenderingContext2D, x: number, y: number) => [
  ...context.getImageData(x, y, 1, 1).data,
];

it("warps a picture into a quad without seams between the triangles", () => {
  const picture = surface(64, 64, "#336699").canvas;
  const target = surface(200, 200);
  const matrix = quadHomography([
    { x: 20, y: 30 },
    { x: 180, y: 10 },
    { x: 170, y: 190 },
    { x: 40, y: 150 },
  ] satisfies Quad);
  // Each of the 36 cells is drawn as two triangles that share the diagonal from a to c. A
  // triangle's mapping is affine, so the small cells together approximate the perspective of the
  // quad.
  const cells = 6;
  for (let row = 0; row < cells; row++) {
    for (let column = 0; column < cells; column++) {
      const corner = (x: number, y: number) =>
        [
          { x: (64 * (column + x)) / cells, y: (64 * (row + y)) / cells },
          applyHomography(matrix, (column + x) / cells, (row + y) / cells),
        ] as const;
      const [a, b, c, d] = [corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)];
      drawImageTriangle(target, picture, [a[0], b[0], c[0]], [a[1], b[1], c[1]]);
      drawImageTriangle(target, picture, [a[0], c[0], d[0]], [a[1], c[1], d[1]]);
    }
  }
  // This area lies wholly inside the quad, away from its smoothed outline, yet crosses many
  // borders between triangles.
  const { data } = target.getImageData(60, 50, 90, 80);
  // Index 3 is the first pixel's alpha; a seam would show as a lower value.
  for (let index = 3; index < data.length; index += 4) expect(data[index]).toBeGreaterThan(250);
  expect(pixel(target, 5, 5)[3]).toBe(0);
});

it("draws nothing from three points on one line", () => {
  const target = surface(20, 20);
  const corners = [
    { x: 0, y: 0 },
    { x: 20, y: 0 },
    { x: 0, y: 20 },
  ] as const;
  // The source triangle's doubled area is 5 * 9 - 9 * 5 = 0, by which the mapping would have to
  // divide. The target is a proper triangle, so only the source can stop the drawing.
  const line = [corners[0], { x: 5, y: 5 }, { x: 9, y: 9 }] as const;
  drawImageTriangle(target, surface(20, 20, "#ff0000").canvas, line, corners);
  expect(pixel(target, 4, 4)[3]).toBe(0);
});

it("takes the spine's colour from the whole left edge", () => {
  // The edge that is read is 6% of the width, here 60 pixels, so red from column 60 onwards must
  // not tint the result.
  const cover = surface(1000, 600, "#ff0000");
  cover.fillStyle = "#c86432";
  cover.fillRect(0, 0, 60, 300);
  cover.fillStyle = "#643200";
  cover.fillRect(0, 300, 60, 300);
  const strip = spineStripFromPicture(cover.canvas);
  // The strip is 12% of 1000 pixels wide and as high as the cover.
  expect([strip.width, strip.height]).toEqual([120, 600]);
  const [red, green, blue] = pixel(strip.getContext("2d")!, 60, 300);
  // The halves have red 200 and 100, on average 150, darkened by 0.78 to 117. Reading only one
  // half would give 156 or 78.
  expect(Math.abs(red! - 150 * 0.78)).toBeLessThan(4);
  expect(Math.abs(green! - 75 * 0.78)).toBeLessThan(4);
  expect(Math.abs(blue! - 25 * 0.78)).toBeLessThan(4);
});

it("lays only the shadow on the ground", () => {
  const ground = surface(200, 100);
  drawGroundShadow(ground, 100, 50, 60, 10);
  const [red, green, blue, alpha] = pixel(ground, 100, 50);
  expect(alpha).toBeGreaterThan(40);
  // The default opacity of 0.35 gives at most about 89 of 255; the opaque ellipse that casts the
  // shadow would give 255 if it landed here.
  expect(alpha).toBeLessThan(100);
  expect(Math.max(red!, green!, blue!)).toBeLessThan(40);
});
