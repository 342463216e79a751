import { clamp } from "../../base/maths.ts";
import type { PixelPicture, Point } from "../../design/records/index.ts";
import { eraseColourRange, softMagicWandMask } from "../../render/photo/colour-range.ts";

/** What goes from a picture for its colour. Points and sizes in percent of the picture, sizes of its width. */
export type ColourCut =
  | {
      /** What has the colour at this point */
      readonly kind: "wand";
      readonly at: Point;
      readonly tolerance: number;
      /** Only what hangs together with the point */
      readonly contiguous: boolean;
    }
  | {
      /** What a line meets of the colour that it began on */
      readonly kind: "stroke";
      readonly points: readonly Point[];
      readonly size: number;
      readonly tolerance: number;
    }
  | ({ readonly kind: "colour" } & ColourKey);

export interface ColourKey {
  readonly colour: string;
  readonly tolerance: number;
  readonly softness: number;
  /** Inwards from the edges, not wherever the colour is */
  readonly contiguous: boolean;
}

/** How much of each pixel goes, 0 to 255 */
export function cutByColour(picture: PixelPicture, cut: ColourCut): Uint8ClampedArray {
  if (cut.kind === "colour") return withoutColour(picture, cut);
  if (cut.kind === "stroke") return underStroke(picture, cut);
  const { at, tolerance, contiguous } = cut;
  const { width, height } = picture;
  return softMagicWandMask(picture, (at.x / 100) * width, (at.y / 100) * height, tolerance, contiguous);
}

function withoutColour(
  { data, width, height }: PixelPicture,
  { colour, tolerance, softness, contiguous }: ColourKey,
): Uint8ClampedArray {
  const left = new Uint8ClampedArray(data);
  eraseColourRange({ data: left, width, height }, colour, tolerance, softness, contiguous);
  return new Uint8ClampedArray(width * height).map((_, pixel) => {
    const alpha = data[4 * pixel + 3]!;
    return alpha ? 255 - Math.round((255 * left[4 * pixel + 3]!) / alpha) : 0;
  });
}

/** Distance in colour that one point of tolerance is worth, and over which the edge fades */
const perPoint = 4.42;
const fading = 18;

function underStroke(
  { data, width, height }: PixelPicture,
  { points, size, tolerance }: Extract<ColourCut, { kind: "stroke" }>,
): Uint8ClampedArray {
  const radius = Math.max(1, ((size / 100) * width) / 2);
  const line = points.map(({ x, y }) => ({ x: (x / 100) * width, y: (y / 100) * height }));
  const first = {
    x: clamp(Math.floor(line[0]!.x), 0, width - 1),
    y: clamp(Math.floor(line[0]!.y), 0, height - 1),
  };
  const start = (first.y * width + first.x) * 4;
  const [red, green, blue] = [data[start]!, data[start + 1]!, data[start + 2]!];
  const mask = new Uint8ClampedArray(width * height);

  const touch = (x: number, y: number) => {
    const bottom = Math.min(height - 1, Math.floor(y + radius));
    const right = Math.min(width - 1, Math.floor(x + radius));
    for (let row = Math.max(0, Math.ceil(y - radius)); row <= bottom; row++) {
      for (let column = Math.max(0, Math.ceil(x - radius)); column <= right; column++) {
        const pixel = row * width + column;
        if (mask[pixel] === 255 || (column - x) ** 2 + (row - y) ** 2 > radius * radius) continue;
        const at = pixel * 4;
        const distance = Math.sqrt(
          (data[at]! - red) ** 2 + (data[at + 1]! - green) ** 2 + (data[at + 2]! - blue) ** 2,
        );
        // Each pixel has one colour, so whichever dab meets it gives the same answer.
        mask[pixel] = Math.round(255 * clamp(1 - (distance - tolerance * perPoint) / fading, 0, 1));
      }
    }
  };
  line.forEach((to, index) => {
    const from = line[Math.max(0, index - 1)]!;
    const steps = Math.max(1, Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / (0.3 * radius)));
    for (let step = 0; step <= steps; step++)
      touch(from.x + ((to.x - from.x) * step) / steps, from.y + ((to.y - from.y) * step) / steps);
  });
  return mask;
}
