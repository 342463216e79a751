import { clamp, radians } from "../../base/maths.ts";
import type { BevelContour, BevelEffect } from "../../design/records/index.ts";
import { blurInKernel } from "./box-blur.ts";
import { measure } from "./distance-transform.ts";
import { type KernelPlane, kernel, planeRoom } from "./plane-kernel.ts";
import { copiedPlane } from "./plane-memory.ts";
import { textureKinds } from "./surface-texture.ts";

export interface BevelMaps {
  /** How strongly each pixel is lit and shaded; the shadow may pass 1 */
  readonly highlight: Float32Array;
  readonly shadow: Float32Array;
}

/** As the kernel numbers them; on a layer without a stroke, "stroke" means its outside. */
const styles = { inner: 0, emboss: 1, pillow: 2, outer: 3, stroke: 3 } as const;
const tableSteps = 1024;

/**
 * Lights a silhouette as if it were raised from the page. `scale`: device pixels per artboard pixel; `origin`:
 * the pixel in which the surface's pattern begins, so that it stays on the layer when the plane is cut.
 */
export function bevelMaps(
  silhouette: Uint8Array | Uint8ClampedArray,
  w: number,
  h: number,
  bevel: BevelEffect,
  scale: number,
  strokeWidth = 0,
  origin: { readonly x: number; readonly y: number } = { x: 0, y: 0 },
): BevelMaps {
  const { style, technique, contour, gloss, soften, texture } = bevel;
  const slope = Math.max(1, (style === "stroke" && strokeWidth > 0 ? strokeWidth : bevel.size) * scale);
  const size = w * h;
  const [alpha, toEdge, toShape, height, cover, sums, room, table] = planeRoom(
    ...Array<number>(5).fill(size),
    w,
    6 * w + 8,
    tableSteps + 1,
  );
  for (let i = 0; i < size; i++) alpha.values[i] = silhouette[i] / 255;

  // The planes of the slope serve as workroom until it is raised.
  const [offsets, rows] = [height, cover];
  kernel.edgeOffsets(alpha.address, offsets.address, w, h);
  kernel.nearestRows(alpha.address, rows.address, w, h, 0);
  measure(rows, offsets, toShape, room, w, h, slope + 2);
  kernel.turnOffsets(alpha.address, offsets.address, size);
  kernel.nearestRows(alpha.address, rows.address, w, h, 1);
  measure(rows, offsets, toEdge, room, w, h, slope + 2);
  fillTable(table, (t) => contourCurve(contour, t));
  kernel.raiseSlopes(
    alpha.address,
    toEdge.address,
    toShape.address,
    height.address,
    cover.address,
    size,
    styles[style],
    slope,
    table.address,
    technique === "chiselHard" ? 0 : 1,
  );
  // The distances are used up: their planes hold what comes next.
  const [highlight, shadow] = [toEdge, toShape];
  if (technique === "smooth") blurInKernel(height, highlight, sums, w, h, 0.35 * slope, 3);
  else if (technique === "chiselSoft") blurInKernel(height, highlight, sums, w, h, 0.12 * slope, 2);
  // A pixel's softness, or the steps of slanted edges run through the whole slope as stripes.
  else if (slope >= 4) blurInKernel(height, highlight, sums, w, h, 1, 1);
  if (texture && texture.kind !== "none") {
    const cell = Math.max(2, (6 * scale * texture.scale) / 100);
    const strength = (texture.depth / 100) * 0.35 * Math.min(1, slope / Math.max(1, 3 * scale));
    const kind = textureKinds.indexOf(texture.kind);
    const amount = texture.invert ? -strength : strength;
    kernel.addSurface(height.address, alpha.address, w, h, kind, origin.x, origin.y, cell, amount);
  }

  fillTable(table, (t) => (gloss === "linear" ? t : contourCurve(gloss, t)) * 2 - 1);
  const { steepness, x, y, z } = lightOf(bevel, slope);
  const [from, covered, lit, shaded] = [height, cover, highlight, shadow].map((plane) => plane.address);
  kernel.lightSlopes(from, covered, lit, shaded, w, h, table.address, steepness, x, y, z);
  for (const plane of [highlight, shadow]) blurInKernel(plane, height, sums, w, h, soften * scale, 2);
  return { highlight: copiedPlane(highlight.values), shadow: copiedPlane(shadow.values) };
}

function fillTable({ values }: KernelPlane, valueAt: (t: number) => number): void {
  for (let step = 0; step <= tableSteps; step++) values[step] = valueAt(step / tableSteps);
}

/** The light's direction, x to the right and y downwards, and how steep the slope is. */
function lightOf({ depth, direction, angle, altitude }: BevelEffect, slope: number) {
  const turn = radians(angle);
  const rise = radians(clamp(altitude, 0, 90));
  return {
    steepness: (depth / 100) * slope * 0.55 * (direction === "down" ? -1 : 1) * 0.5,
    x: Math.cos(turn) * Math.cos(rise),
    y: -Math.sin(turn) * Math.cos(rise),
    z: Math.sin(rise),
  };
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
