import { clamp, radians } from "../../base/maths.ts";
import type { BevelContour, BevelEffect } from "../../design/records/index.ts";
import { boxBlur } from "./box-blur.ts";
import { distanceTransform } from "./distance-transform.ts";
import { surfaceTexture } from "./surface-texture.ts";

export interface BevelMaps {
  /** How strongly each pixel is lit and shaded; the shadow may pass 1 */
  readonly highlight: Float32Array;
  readonly shadow: Float32Array;
}

/**
 * Lights a silhouette as if it were raised from the page. `scale`: device pixels per artboard pixel; `origin`:
 * the pixel in which the surface's pattern begins, so that it stays on the layer when the plane is cut.
 */
export function bevelMaps(
  alpha: Uint8Array | Uint8ClampedArray,
  w: number,
  h: number,
  bevel: BevelEffect,
  scale: number,
  strokeWidth = 0,
  origin: { readonly x: number; readonly y: number } = { x: 0, y: 0 },
): BevelMaps {
  const onStroke = bevel.style === "stroke" && strokeWidth > 0;
  const slope = Math.max(1, (onStroke ? strokeWidth : bevel.size) * scale);
  const { height, cover } = slopeHeights(alpha, w, h, bevel, slope);
  if (bevel.technique === "smooth") boxBlur(height, w, h, 0.35 * slope, 3);
  else if (bevel.technique === "chiselSoft") boxBlur(height, w, h, 0.12 * slope, 2);
  addTexture(height, alpha, w, h, bevel, scale, slope, origin);
  const maps = light(height, cover, w, h, bevel, slope);
  if (bevel.soften > 0) {
    boxBlur(maps.highlight, w, h, bevel.soften * scale, 2);
    boxBlur(maps.shadow, w, h, bevel.soften * scale, 2);
  }
  return maps;
}

/** The slope's profile over the plane, and how much of each pixel it covers. */
function slopeHeights(
  alpha: Uint8Array | Uint8ClampedArray,
  w: number,
  h: number,
  { style, contour, technique }: BevelEffect,
  slope: number,
): { height: Float32Array; cover: Float32Array } {
  const size = w * h;
  const inside = new Uint8Array(size);
  const outside = new Uint8Array(size);
  for (let i = 0; i < size; i++) {
    if (alpha[i]! >= 127.5) inside[i] = 1;
    else outside[i] = 1;
  }
  const toEdge = distanceTransform(outside, w, h, slope + 2);
  const toShape = distanceTransform(inside, w, h, slope + 2);
  const height = new Float32Array(size);
  const cover = new Float32Array(size);
  // Smoothing carries the slope beyond its foot: there the light fades out instead of ending in a line.
  const fades = technique !== "chiselHard";
  const ground = (r: number, foot: number, end: number) => {
    if (!fades) return r > -foot - 1 ? 1 : 0;
    const t = clamp((r + end) / (end - 0.6 * foot), 0, 1);
    return t * t * (3 - 2 * t);
  };
  for (let i = 0; i < size; i++) {
    const a = alpha[i]! / 255;
    // Signed distance from the edge, positive inside; the soft edge places it within the pixel.
    const r = (inside[i] ? toEdge[i]! - 0.5 : 0.5 - toShape[i]!) + (a - 0.5);
    let t: number;
    if (style === "inner") {
      t = r / slope;
      cover[i] = a;
    } else if (style === "emboss" || style === "pillow") {
      t = style === "emboss" ? (r + slope / 2) / slope : Math.abs(r) / (slope / 2);
      cover[i] = Math.max(a, ground(r, slope / 2, slope));
    } else {
      t = 1 + Math.min(0, r / slope);
      cover[i] = (1 - a) * ground(r, slope, slope + 1);
    }
    height[i] = contourCurve(contour, t);
  }
  return { height, cover };
}

function addTexture(
  height: Float32Array,
  alpha: Uint8Array | Uint8ClampedArray,
  w: number,
  h: number,
  { texture }: BevelEffect,
  scale: number,
  slope: number,
  origin: { readonly x: number; readonly y: number },
): void {
  if (!texture || texture.kind === "none") return;
  const cell = Math.max(2, (6 * scale * texture.scale) / 100);
  const strength = (texture.depth / 100) * 0.35 * Math.min(1, slope / Math.max(1, 3 * scale));
  const amount = texture.invert ? -strength : strength;
  for (let y = 0, i = 0; y < h; y++) {
    for (let x = 0; x < w; x++, i++) {
      if (alpha[i]! <= 0.02 * 255) continue;
      height[i]! += amount * surfaceTexture(texture.kind, x - origin.x, y - origin.y, cell);
    }
  }
}

function light(
  height: Float32Array,
  cover: Float32Array,
  w: number,
  h: number,
  { depth, direction, angle, altitude, gloss }: BevelEffect,
  slope: number,
): BevelMaps {
  const steepness = (depth / 100) * slope * 0.55 * (direction === "down" ? -1 : 1) * 0.5;
  const turn = radians(angle);
  const rise = radians(clamp(altitude, 0, 90));
  const lx = Math.cos(turn) * Math.cos(rise);
  const ly = -Math.sin(turn) * Math.cos(rise);
  const lz = Math.sin(rise);
  const shine = (value: number) =>
    gloss === "linear" ? value : contourCurve(gloss, (value + 1) / 2) * 2 - 1;
  const flat = shine(lz);
  const brighter = 1 / Math.max(0.05, 1 - flat);
  const darker = 1.6 / Math.max(0.05, flat + 1);
  const highlight = new Float32Array(w * h);
  const shadow = new Float32Array(w * h);
  for (let y = 0, i = 0; y < h; y++) {
    const up = y ? w : 0;
    const down = y < h - 1 ? w : 0;
    for (let x = 0; x < w; x++, i++) {
      const m = cover[i]!;
      if (!(m > 0)) continue;
      const gx = (height[x < w - 1 ? i + 1 : i]! - height[x ? i - 1 : i]!) * steepness;
      const gy = (height[i + down]! - height[i - up]!) * steepness;
      if (gx === 0 && gy === 0) continue;
      const shade = shine((lz - gx * lx - gy * ly) / Math.sqrt(gx * gx + gy * gy + 1));
      if (shade > flat) highlight[i] = Math.min(1, (shade - flat) * brighter) * m;
      else shadow[i] = Math.min(1.6, (flat - shade) * darker) * m;
    }
  }
  return { highlight, shadow };
}

/** Shapes a rise from 0 to 1. */
export function contourCurve(name: BevelContour, value: number): number {
  const t = clamp(value, 0, 1);
  switch (name) {
    case "rounded":
      return Math.sqrt(1 - (1 - t) ** 2);
    case "cove":
      return 1 - Math.sqrt(1 - t * t);
    case "cone":
      return 1 - Math.abs(2 * t - 1);
    case "ring":
      return 0.5 - 0.5 * Math.cos(3 * Math.PI * t);
    case "steps":
      return Math.round(4 * t) / 4;
    default:
      return t;
  }
}
