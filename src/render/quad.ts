import { loadKernel } from "../base/wasm-kernel.ts";
import { pointsBounds, rectCorners, turnedRect } from "../design/geometry.ts";
import { applyHomography, type Homography, inverseHomography, type Quad } from "../design/homography.ts";
import type { Point, Rect } from "../design/records/index.ts";
import type { DecodedPicture } from "../store/pictures.ts";
import bytes from "./bend/bend-kernel.wasm.ts?bytes";
import { context2D, pictureSize, releaseScratchCanvas, takeScratchCanvas } from "./canvas.ts";
import { closeSheet, layDown, openSheet } from "./sheet.ts";

/** With memory of its own: pages are drawn while another picture is bent. */
const { functions: kernel, room } = loadKernel<{
  weigh(pixels: number, bytes: number): void;
  project(...numbers: number[]): void;
}>(bytes);

/** Pixels on a side of the squares that are drawn at a time */
const side = 128;
const stripPixels = 500_000;
/** The most places of the picture that are looked at for one pixel, each way */
const finest = 6;

/** Lays a whole picture into four corners, in perspective. */
export function drawImageInQuad(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  quad: Quad,
): void {
  const { w, h } = pictureSize(picture);
  const sheet = w && h ? openSheet(context, pointsBounds(quad)) : null;
  if (!sheet) return;
  const { a, b, c, d, e, f } = sheet.context.getTransform();
  const corners = quad.map(({ x, y }): Point => ({ x: a * x + c * y + e, y: b * x + d * y + f }));
  const area = pixelsAround(pointsBounds(corners), sheet.canvas);
  const inUnits = inverseHomography(corners as unknown as Quad);
  if (inUnits && area.w > 0 && area.h > 0) {
    const part = partSeen(inUnits, area, w, h);
    const [across, down, away] = [0, 3, 6].map((row) => inUnits.slice(row, row + 3));
    const matrix = [
      ...across.map((value, place) => value * w - part.x * away[place]),
      ...down.map((value, place) => value * h - part.y * away[place]),
      ...away,
    ] as unknown as Homography;
    drawPart(sheet.context, { picture, part }, matrix, edgesOf(corners), area);
    layDown(context, sheet, 1, context.globalCompositeOperation);
  }
  closeSheet(sheet);
}

interface Seen {
  readonly picture: DecodedPicture;
  readonly part: Rect;
}

function drawPart(
  context: CanvasRenderingContext2D,
  seen: Seen,
  intoPicture: Homography,
  edges: readonly Edge[],
  area: Rect,
): void {
  const { w: width, h: height } = seen.part;
  const { addresses, buffer } = room([4 * width * height, 4 * side * side, 4 * 9, 4 * 12]);
  const [source, target, matrix, sides] = addresses;
  copyPixels(seen, new Uint8ClampedArray(buffer, source, 4 * width * height));
  kernel.weigh(source, 4 * width * height);
  for (let y = area.y; y < area.y + area.h; y += side)
    for (let x = area.x; x < area.x + area.w; x += side) {
      // The kernel works on four pixels at a time.
      const w = 4 * Math.ceil(Math.min(side, area.x + area.w - x) / 4);
      const h = Math.min(side, area.y + area.h - y);
      const [across, down] = placesPerPixel(intoPicture, { x, y, w, h });
      const near = edges.map(([perX, perY, start]) => [perX, perY, start + perX * x + perY * y]);
      const isFilled = near.every(
        ([perX, perY, start]) => start + Math.min(0, perX * w) + Math.min(0, perY * h) > 1,
      );
      new Float32Array(buffer, sides).set(near.flat());
      new Float32Array(buffer, matrix).set(countedFrom(intoPicture, x, y));
      kernel.project(source, width, height, target, w, h, matrix, isFilled ? 0 : sides, across, down);
      const pixels = new Uint8ClampedArray(buffer, target, 4 * w * h);
      context.putImageData(new ImageData(pixels, w, h), x, y);
    }
}

/** The whole pixels of the canvas that it touches */
function pixelsAround({ x, y, w, h }: Rect, { width, height }: HTMLCanvasElement): Rect {
  const [left, top] = [Math.max(0, Math.floor(x)), Math.max(0, Math.floor(y))];
  return {
    x: left,
    y: top,
    w: Math.min(width, Math.ceil(x + w)) - left,
    h: Math.min(height, Math.ceil(y + h)) - top,
  };
}

/** What of the picture can show in that area: zoomed in, a large one is hardly touched. */
function partSeen(inUnits: Homography, area: Rect, w: number, h: number): Rect {
  const corners = rectCorners(turnedRect(area));
  // Beyond its horizon the picture would come back from the other side.
  const isNear = corners.every(({ x, y }) => inUnits[6] * x + inUnits[7] * y + inUnits[8] > 0);
  if (!isNear) return { x: 0, y: 0, w, h };
  const seen = pointsBounds(corners.map(({ x, y }) => applyHomography(inUnits, x, y)));
  const left = Math.max(0, Math.min(w - 1, Math.floor(seen.x * w) - 2));
  const top = Math.max(0, Math.min(h - 1, Math.floor(seen.y * h) - 2));
  return {
    x: left,
    y: top,
    w: Math.max(1, Math.min(w, Math.ceil((seen.x + seen.w) * w) + 2) - left),
    h: Math.max(1, Math.min(h, Math.ceil((seen.y + seen.h) * h) + 2) - top),
  };
}

/** In strips, since fresh memory for a large picture takes longer than drawing it. */
function copyPixels({ picture, part: { x, y, w, h } }: Seen, pixels: Uint8ClampedArray): void {
  const rows = Math.min(h, Math.ceil(stripPixels / w));
  const canvas = takeScratchCanvas(w, rows);
  const context = context2D(canvas);
  context.globalCompositeOperation = "copy";
  for (let top = 0; top < h; top += rows) {
    context.drawImage(picture, -x, -y - top);
    pixels.set(context.getImageData(0, 0, w, Math.min(rows, h - top)).data, 4 * w * top);
  }
  releaseScratchCanvas(canvas);
}

/** The same matrix for places that are counted from there: small numbers are exact enough for the kernel. */
function countedFrom(matrix: Homography, x: number, y: number): readonly number[] {
  const moved = matrix.map((value, place) =>
    place % 3 === 2 ? value + matrix[place - 2] * x + matrix[place - 1] * y : value,
  );
  return moved.map((value) => value / (moved[8] || 1e-9));
}

/** How far a place lies within a side: what its x adds, what its y adds, and where that starts */
type Edge = readonly [number, number, number];

function edgesOf(corners: readonly Point[]): readonly Edge[] {
  const sides = corners.map((from, place) => ({ from, to: corners[(place + 1) % corners.length] }));
  const turn = Math.sign(sides.reduce((sum, { from, to }) => sum + from.x * to.y - to.x * from.y, 0));
  return sides.map(({ from, to }) => {
    const length = Math.hypot(to.x - from.x, to.y - from.y) || 1;
    const across = (turn * (from.y - to.y)) / length;
    const down = (turn * (to.x - from.x)) / length;
    return [across, down, -across * from.x - down * from.y];
  });
}

/** Where the picture is drawn smaller than it is, several of its places make one pixel. */
function placesPerPixel(intoPicture: Homography, square: Rect): readonly [number, number] {
  const farthest = (dx: number, dy: number) =>
    Math.max(
      ...rectCorners(turnedRect(square)).map(({ x, y }) => {
        const [from, to] = [applyHomography(intoPicture, x, y), applyHomography(intoPicture, x + dx, y + dy)];
        return Math.hypot(to.x - from.x, to.y - from.y);
      }),
    );
  const count = (step: number) => Math.max(1, Math.min(finest, Math.round(step) || 1));
  return [count(farthest(1, 0)), count(farthest(0, 1))];
}
