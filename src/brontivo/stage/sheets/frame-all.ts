/*
 * Draws a group of meshes into a canvas with a caption of facts. The mesh data serves to find the
 * bounds and count the triangles, while the group is what gets drawn, so both must describe the
 * same thing.
 */
import type { Group } from "three";
import type { MeshData } from "../../model/mesh-piece.ts";
import { shoot } from "./studio.ts";

/** Draws things as large as they fit, seen from the front right, with their size and triangles. */
export function frameAll(
  canvas: HTMLCanvasElement,
  group: Group,
  meshes: Iterable<MeshData>,
  note = "",
): void {
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  let triangles = 0;
  for (const mesh of meshes) {
    triangles += mesh.indices.length / 3;
    // Positions lie flat as x, y, z, so the index modulo 3 picks the axis.
    mesh.positions.forEach((value, i) => {
      low[i % 3] = Math.min(low[i % 3]!, value);
      high[i % 3] = Math.max(high[i % 3]!, value);
    });
  }
  const middle = low.map((value, i) => (value + high[i]!) / 2) as [number, number, number];
  // The diagonal of the bounds, so long thin things fit as well as round ones; the eye stands
  // nearly twice as far away.
  const size = Math.hypot(...low.map((value, i) => high[i]! - value));
  const away = size * 1.95;
  const eye = [middle[0] + away * 0.46, middle[1] + away * 0.3, middle[2] + away * 0.83] as const;
  shoot(group, { width: canvas.width, height: canvas.height, eye, target: middle }, canvas);
  // The caption comes after the shot, which would otherwise cover it.
  const paint = canvas.getContext("2d")!;
  paint.fillStyle = "white";
  paint.font = "11px sans-serif";
  const sizes = high.map((value, i) => (value - low[i]!).toFixed(2)).join(" × ");
  paint.fillText(`${triangles} triangles, ${sizes} m ${note}`, 6, 14);
}
