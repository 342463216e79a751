import { clamp, radians } from "../../base/maths.ts";
import type { HalftoneShading } from "../../design/records/index.ts";
import { boxBlur } from "./box-blur.ts";
import { distanceTransform } from "./distance-transform.ts";

/** A layer's box in device pixels, turned about its centre by `rotation` degrees. */
export interface DeviceBox {
  readonly cx: number;
  readonly cy: number;
  readonly w: number;
  readonly h: number;
  readonly rotation: number;
}

/**
 * How much ink each pixel of a drawn layer gets, 0..1. Ramp and screen lie in the layer's own axes, so they turn
 * with it. `scale`: device pixels per artboard pixel.
 */
export function drawHalftoneShading(
  pixels: Uint8ClampedArray,
  w: number,
  h: number,
  shading: HalftoneShading,
  scale: number,
  box: DeviceBox,
): Float32Array {
  const { mode, shape, from, to } = shading;
  const cell = Math.max(2, shading.size * scale);
  const start = clamp(shading.start / 100, 0, 1);
  const range = mode === "flat" ? 0 : clamp(shading.end / 100, 0, 1) - start;
  const sharpness = cell / (1 + ((shading.soft ?? 0) / 100) * cell * 0.6);
  const screenTurn = radians(shading.angle);
  const screenCos = Math.cos(screenTurn) / cell;
  const screenSin = Math.sin(screenTurn) / cell;
  const layerCos = Math.cos(radians(-box.rotation));
  const layerSin = Math.sin(radians(-box.rotation));
  const fromX = (from.x - 0.5) * box.w;
  const fromY = (from.y - 0.5) * box.h;
  const alongX = (to.x - 0.5) * box.w - fromX;
  const alongY = (to.y - 0.5) * box.h - fromY;
  const squared = Math.max(1e-6, alongX * alongX + alongY * alongY);
  const length = Math.max(1e-3, Math.hypot(alongX, alongY));
  const field = rampField(pixels, w, h, shading, scale, cell);

  const ink = new Float32Array(w * h);
  for (let y = 0, i = 0; y < h; y++) {
    const dy = y + 0.5 - box.cy;
    for (let x = 0; x < w; x++, i++) {
      const alpha = pixels[4 * i + 3];
      if (!alpha) continue;
      const dx = x + 0.5 - box.cx;
      const u = dx * layerCos - dy * layerSin;
      const v = dx * layerSin + dy * layerCos;
      let t = 0;
      if (field) t = field[i];
      else if (mode === "linear") t = clamp(((u - fromX) * alongX + (v - fromY) * alongY) / squared, 0, 1);
      else if (mode === "radial") t = Math.min(1, Math.hypot(u - fromX, v - fromY) / length);
      const coverage = start + range * t;
      if (coverage <= 0.002) continue;
      let value = 1;
      if (coverage < 0.998) {
        const p = u * screenCos + v * screenSin;
        const q = v * screenCos - u * screenSin;
        const distance = halftoneDotDistance(shape, p - Math.round(p), q - Math.round(q), coverage);
        value = clamp(0.5 - distance * sharpness, 0, 1);
      }
      ink[i] = (value * alpha) / 255;
    }
  }
  return ink;
}

/** The ramps that follow the picture itself: distance from the edge, or its darkness. */
function rampField(
  pixels: Uint8ClampedArray,
  w: number,
  h: number,
  { mode, reach }: HalftoneShading,
  scale: number,
  cell: number,
): Float32Array | null {
  if (mode === "edges") {
    const outside = new Uint8Array(w * h);
    for (let i = 0; i < outside.length; i++) outside[i] = pixels[4 * i + 3] < 128 ? 1 : 0;
    const depth = Math.max(1, (reach ?? 60) * scale);
    const field = distanceTransform(outside, w, h, depth + 1);
    for (let i = 0; i < field.length; i++) field[i] = Math.min(1, field[i] / depth);
    return field;
  }
  if (mode !== "tone") return null;
  const field = new Float32Array(w * h);
  for (let i = 0, at = 0; i < field.length; i++, at += 4) {
    const light = 0.2126 * pixels[at] + 0.7152 * pixels[at + 1] + 0.0722 * pixels[at + 2];
    field[i] = 1 - light / 255;
  }
  return boxBlur(field, w, h, 0.35 * cell);
}

/**
 * Signed distance, in cells, from a point (measured from the cell's centre) to the edge of the element that
 * fills `coverage` of the cell; negative inside.
 */
export function halftoneDotDistance(
  shape: HalftoneShading["shape"],
  dx: number,
  dy: number,
  coverage: number,
): number {
  const ax = Math.abs(dx);
  const ay = Math.abs(dy);
  switch (shape) {
    case "line":
      return ay - coverage / 2;
    case "square":
      return Math.max(ax, ay) - Math.sqrt(coverage) / 2;
    case "diamond": {
      const reach = coverage <= 0.5 ? Math.sqrt(coverage / 2) : 1 - Math.sqrt((1 - coverage) / 2);
      return (ax + ay - reach) / Math.SQRT2;
    }
    case "cross":
      return Math.min(ax, ay) - (1 - Math.sqrt(1 - coverage)) / 2;
    default:
      // Above one half the screen turns over: round holes on the corners of the cells.
      return coverage <= 0.5
        ? Math.sqrt(dx * dx + dy * dy) - Math.sqrt(coverage / Math.PI)
        : Math.sqrt((1 - coverage) / Math.PI) - Math.hypot(0.5 - ax, 0.5 - ay);
  }
}
