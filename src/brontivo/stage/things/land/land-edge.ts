/*
 * Builds an upright strip of earth all around the land, from the height of each border point to
 * the level of the ground. The border is first walked once as a list of columns and rows, then
 * every point gives an upper and a lower vertex, joined to the pair before it.
 */
import { BufferAttribute, BufferGeometry } from "three";
import type { HeightField } from "../../../model/land/height-field.ts";
import { soil } from "./land-shape.ts";

/** Earth between the border of the land and the flat ground around it, where one is lower than the other */
export function landEdge(field: HeightField, ground: number): BufferGeometry {
  const { n, size, cell } = field;
  const border: (readonly [column: number, row: number])[] = [];
  // Each side leaves its last corner to the next one, and the fourth returns to [0, 0] to close
  // the ring: 4n + 1 points, or 9 for n = 2.
  for (let i = 0; i < n; i++) border.push([i, 0]);
  for (let i = 0; i < n; i++) border.push([n, i]);
  for (let i = 0; i < n; i++) border.push([n - i, n]);
  for (let i = 0; i <= n; i++) border.push([0, n - i]);
  const positions: number[] = [];
  const normals: number[] = [];
  const uvs: number[] = [];
  const indices: number[] = [];
  border.forEach(([column, row], i) => {
    const [x, z] = [column * cell - size / 2, row * cell - size / 2];
    positions.push(x, field.at(column, row), z, x, ground, z);
    // Normals point level and away from the middle of the land, not square to each side, so the
    // shading turns smoothly round the corners.
    const length = Math.hypot(x, z);
    for (const _ of [0, 1]) {
      normals.push(x / length, 0, z / length);
      uvs.push(column / n, row / n);
    }
    // Point i owns the vertices 2i above and 2i + 1 below. The first has no neighbour yet; the
    // second adds the triangles 0, 2, 1 and 1, 2, 3.
    if (i) indices.push(2 * i - 2, 2 * i, 2 * i - 1, 2 * i - 1, 2 * i, 2 * i + 1);
  });
  const points = border.length * 2;
  const edge = new BufferGeometry();
  edge.setAttribute("position", new BufferAttribute(new Float32Array(positions), 3));
  edge.setAttribute("normal", new BufferAttribute(new Float32Array(normals), 3));
  edge.setAttribute("uv", new BufferAttribute(new Float32Array(uvs), 2));
  edge.setAttribute("tint", new BufferAttribute(new Uint8Array(points * 4).fill(255), 4, true));
  edge.setAttribute("finish", new BufferAttribute(soil(points), 4, true));
  edge.setIndex(indices);
  return edge;
}
