/*
 * Holds what the mockup scenes share: gradients with their stops, the backdrop, and a standing
 * book built from a cover's pictures. `drawBookBlock` works out the corners of front and spine
 * from one height and one tilt, then paints from back to front: ground shadow, spine, page block,
 * front, hinge. Both faces are warped pictures with a gradient laid over the same corners.
 */
import { mixHexColours } from "../../base/colour.ts";
import type { Quad } from "../../design/homography.ts";
import type { Point } from "../../design/records/index.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { pictureSize } from "../canvas.ts";
import { drawImageInQuad } from "../quad.ts";
import { drawGroundShadow, fillPolygon, spineStripFromPicture } from "../shape-path.ts";

type Context = CanvasRenderingContext2D;

/** The pictures of a finished cover; without a spine one is made from the front's colours. */
export interface MockupCover {
  readonly front: DecodedPicture;
  readonly spine?: DecodedPicture;
  readonly back?: DecodedPicture;
}

/**
 * Offsets lie between 0 and 1; `addColorStop` throws for others.
 */
export type Stops = readonly (readonly [offset: number, colour: string])[];

/**
 * Hands back the gradient it was given, so a call can be assigned to `fillStyle` directly.
 */
export function shade(gradient: CanvasGradient, stops: Stops): CanvasGradient {
  for (const [offset, colour] of stops) gradient.addColorStop(offset, colour);
  return gradient;
}

/** A backdrop that is lighter at the top, with light behind what stands on it. */
export function drawMockupBackdrop(
  context: Context,
  w: number,
  h: number,
  colour: string,
  lift = 0.38,
): void {
  context.fillStyle = shade(context.createLinearGradient(0, 0, 0, h), [
    [0, mixHexColours(colour, "#ffffff", lift)],
    [1, mixHexColours(colour, "#000000", 0.12)],
  ]);
  context.fillRect(0, 0, w, h);
  const centre = [0.5 * w, 0.38 * h] as const;
  // The last stop is fully transparent, so beyond the radius the backdrop stays as it was.
  context.fillStyle = shade(context.createRadialGradient(...centre, 0, ...centre, 0.7 * w), [
    [0, "rgba(255,255,255,.35)"],
    [1, "rgba(255,255,255,0)"],
  ]);
  context.fillRect(0, 0, w, h);
}

/** A standing book. `x`, `y`: the spine's left top; `height`: the front's. */
export function drawBookBlock(
  context: Context,
  cover: MockupCover,
  x: number,
  y: number,
  height: number,
  spineWidth: number,
  lean = 1,
  hardcover = false,
): void {
  const size = pictureSize(cover.front);
  const width = (height * size.w) / size.h;
  // At a height of 1000 the tilt is 35: the front's left edge runs from `y` + 7 to `y` + 1007, the
  // right one from `y` - 35 to `y` + 1021. The right edge is longer and seems nearer.
  const tilt = 0.035 * height * lean;
  // The spine is seen at an angle and takes 0.55 of its width: 38.5 pixels for 70.
  const left = x + 0.55 * spineWidth;
  const front: Quad = [
    { x: left, y: y + 0.2 * tilt },
    { x: left + width, y: y - tilt },
    { x: left + width, y: y + height + 0.6 * tilt },
    { x: left, y: y + height + 0.2 * tilt },
  ];
  const [topLeft, topRight, , bottomLeft] = front;
  // It reaches a pixel under the front, or the backdrop would shine through where they meet.
  const inner = left + 1;
  const spine: Quad = [
    { x, y: y + 0.8 * tilt },
    { x: inner, y: topLeft.y },
    { x: inner, y: bottomLeft.y },
    { x, y: y + height + 0.9 * tilt },
  ];

  drawGroundShadow(context, x + 0.55 * width, y + height + tilt, 0.62 * width, 0.035 * height, 0.42);
  // Painted before the front, which then hides the pixel that reaches under it.
  drawImageInQuad(context, cover.spine ?? spineStripFromPicture(cover.front), spine);
  fillShaded(context, spine, context.createLinearGradient(x, 0, left, 0), [
    [0, "rgba(0,0,0,.38)"],
    [0.6, "rgba(0,0,0,.12)"],
    [1, "rgba(255,255,255,.08)"],
  ]);
  if (hardcover) {
    // A sliver above the front's upper edge, about 12 pixels high at the spine and 8 at the far
    // side for a height of 1020.
    const pages = [
      { x: topLeft.x + 2, y: topLeft.y - 0.012 * height },
      { x: topRight.x - 6, y: topRight.y - 0.008 * height },
      topRight,
      topLeft,
    ];
    fillPolygon(context, pages, "#f3ece0");
  }
  drawImageInQuad(context, cover.front, front);
  const [start, , end] = front;
  fillShaded(context, front, context.createLinearGradient(start.x, start.y, end.x, end.y), [
    [0, "rgba(255,255,255,.16)"],
    [0.35, "rgba(255,255,255,0)"],
    [0.8, "rgba(0,0,0,.05)"],
    [1, "rgba(0,0,0,.14)"],
  ]);
  drawHinge(context, front, 0.05 * width);
}

/** The groove beside the spine, where the cover folds. */
function drawHinge(
  context: Context,
  [topLeft, topRight, bottomRight, bottomLeft]: Quad,
  width: number,
): void {
  // `part` is the strip's share of the whole width. With it `along` follows the slanting edges: at
  // 0.05, an edge that rises by 42 has risen by 2.1 where the strip ends.
  const part = width / (topRight.x - topLeft.x);
  const along = (from: Point, to: Point) => ({ x: from.x + width, y: from.y + (to.y - from.y) * part });
  const strip = [topLeft, along(topLeft, topRight), along(bottomLeft, bottomRight), bottomLeft];
  fillShaded(context, strip, context.createLinearGradient(topLeft.x, 0, topLeft.x + width, 0), [
    [0, "rgba(0,0,0,.28)"],
    [0.4, "rgba(255,255,255,.12)"],
    [1, "rgba(255,255,255,0)"],
  ]);
}

export function fillShaded(
  context: Context,
  points: readonly Point[],
  gradient: CanvasGradient,
  stops: Stops,
): void {
  context.beginPath();
  // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  // The gradient's coordinates are those of the context, not relative to the shape.
  for (const { x, y } of points) context.lineTo(x, y);
  context.closePath();
  context.fillStyle = shade(gradient, stops);
  context.fill();
}
