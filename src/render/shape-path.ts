import { rgbToHex } from "../base/colour.ts";
import { lerp } from "../base/maths.ts";
import type { Point } from "../design/records/index.ts";
import type { DecodedPicture } from "../store/pictures.ts";

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;
export type Triangle = readonly [Point, Point, Point];

/**
 * Draws one triangle of a picture (picture pixels) onto another (canvas pixels). Neighbours overlap a little, or a
 * seam shows between them; a caller whose compositing adds them up exactly passes 1 as `growth`.
 */
export function drawImageTriangle(
  context: Context,
  picture: CanvasImageSource,
  source: Triangle,
  target: Triangle,
  growth = 1.02,
): void {
  const [s0, s1, s2] = source;
  const [t0, t1, t2] = target;
  const area = (s1.x - s0.x) * (s2.y - s0.y) - (s2.x - s0.x) * (s1.y - s0.y);
  if (area === 0) return;
  /** The part of a target axis that a step along the source's x or y adds. */
  const along = (axis: "x" | "y") => {
    const first = t1[axis] - t0[axis];
    const second = t2[axis] - t0[axis];
    return [
      (first * (s2.y - s0.y) - second * (s1.y - s0.y)) / area,
      (second * (s1.x - s0.x) - first * (s2.x - s0.x)) / area,
    ] as const;
  };
  const [a, c] = along("x");
  const [b, d] = along("y");

  context.save();
  tracePolygon(context, grownFromCentre(target, growth));
  context.clip();
  context.transform(a, b, c, d, t0.x - a * s0.x - c * s0.y, t0.y - b * s0.x - d * s0.y);
  context.drawImage(picture, 0, 0);
  context.restore();
}

function grownFromCentre(triangle: Triangle, factor: number): Point[] {
  const x = (triangle[0].x + triangle[1].x + triangle[2].x) / 3;
  const y = (triangle[0].y + triangle[1].y + triangle[2].y) / 3;
  return triangle.map((point) => ({ x: lerp(x, point.x, factor), y: lerp(y, point.y, factor) }));
}

export function fillPolygon(context: Context, points: readonly Point[], color: string): void {
  tracePolygon(context, points);
  context.fillStyle = color;
  context.fill();
}

function tracePolygon(context: Context, points: readonly Point[]): void {
  context.beginPath();
  for (const point of points) context.lineTo(point.x, point.y);
  context.closePath();
}

/** The soft shadow of a thing that stands on the ground. */
export function drawGroundShadow(
  context: Context,
  x: number,
  y: number,
  radiusX: number,
  radiusY: number,
  alpha = 0.35,
): void {
  // Only the shadow lands on the canvas: the ellipse that casts it is drawn far outside.
  const away = 4000;
  context.save();
  context.shadowColor = `rgba(20, 12, 24, ${alpha})`;
  context.shadowBlur = radiusY * 1.6;
  context.shadowOffsetX = away;
  context.fillStyle = "#000000";
  context.beginPath();
  context.ellipse(x - away, y, radiusX, radiusY, 0, 0, 2 * Math.PI);
  context.fill();
  context.restore();
}

/** A plain book spine in the darkened average colour of the picture's left edge. */
export function spineStripFromPicture(picture: DecodedPicture): OffscreenCanvas {
  const { width, height } = picture;
  const edge = new OffscreenCanvas(Math.max(1, Math.round(width * 0.06)), Math.max(1, height));
  const reader = edge.getContext("2d", { willReadFrequently: true })!;
  reader.drawImage(picture, 0, 0);
  const [red, green, blue] = averageColour(reader.getImageData(0, 0, edge.width, edge.height).data);

  const strip = new OffscreenCanvas(Math.max(20, Math.round(width * 0.12)), Math.max(1, height));
  const context = strip.getContext("2d")!;
  context.fillStyle = rgbToHex(red * 0.78, green * 0.78, blue * 0.78);
  context.fillRect(0, 0, strip.width, strip.height);
  return strip;
}

/** Counted by hand: scaling down to one pixel reads only a few of them. */
function averageColour(data: Uint8ClampedArray): [red: number, green: number, blue: number] {
  let [red, green, blue, alpha] = [0, 0, 0, 0];
  for (let index = 0; index < data.length; index += 4) {
    const weight = data[index + 3];
    red += data[index] * weight;
    green += data[index + 1] * weight;
    blue += data[index + 2] * weight;
    alpha += weight;
  }
  const weight = alpha || 1;
  return [red / weight, green / weight, blue / weight];
}

export function beginRoundRect(
  context: Context,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): void {
  context.beginPath();
  context.roundRect(x, y, width, height, radius);
}

interface Size {
  readonly width: number;
  readonly height: number;
}

/** The picture's size when it covers the box, or with `cover` off when it fits inside. */
export function fitSize(picture: Size, boxWidth: number, boxHeight: number, cover = true): Size {
  const across = boxWidth / picture.width;
  const down = boxHeight / picture.height;
  const scale = cover ? Math.max(across, down) : Math.min(across, down);
  return { width: picture.width * scale, height: picture.height * scale };
}
