/*
 * Turns a height field into a triangle mesh, and thins fields for coarser pictures. Places and
 * normals depend on the heights and can be rewritten for a range of rows, while uvs and indices
 * are laid down once.
 */
import type { MeshData } from "../mesh-piece.ts";
import { HeightField } from "./height-field.ts";

/** The same ground with fewer points; the field itself where it has no more than these. */
export function thinned(field: HeightField, cells: number): HeightField {
  if (cells >= field.n) return field;
  const thin = new HeightField(cells, field.size);
  thinRows(field, thin, 0, cells);
  return thin;
}

/** Takes some rows over anew, both ends included. */
export function thinRows(field: HeightField, thin: HeightField, first: number, last: number): void {
  const { n, heights } = thin;
  for (let row = first, i = first * (n + 1); row <= last; row++)
    for (let column = 0; column <= n; column++, i++) heights[i] = field.sample(column / n, row / n);
}

export function terrainMesh(field: HeightField): MeshData {
  const { n } = field;
  const count = (n + 1) ** 2;
  // A full field has 257² = 66,049 points, too many for 16-bit indices.
  const mesh: MeshData = {
    positions: new Float32Array(count * 3),
    normals: new Float32Array(count * 3),
    uvs: new Float32Array(count * 2),
    shades: new Float32Array(count).fill(1),
    indices: new Uint32Array(n * n * 6),
  };
  for (let row = 0, i = 0; row <= n; row++)
    for (let column = 0; column <= n; column++, i++) mesh.uvs.set([column / n, row / n], i * 2);
  shapeRows(field, mesh, 0, n);
  for (let row = 0, at = 0; row < n; row++)
    for (let column = 0; column < n; column++, at += 6) {
      const i = row * (n + 1) + column;
      const below = i + n + 1;
      // Both triangles run counter-clockwise seen from above, so they face up. With n = 2 the
      // first cell gives 0, 3, 1 and 1, 3, 4.
      mesh.indices.set([i, below, i + 1, i + 1, below, below + 1], at);
    }
  return mesh;
}

/** Writes places and normals of some rows anew, both ends included. */
export function shapeRows(
  field: HeightField,
  { positions, normals }: Pick<MeshData, "positions" | "normals">,
  first: number,
  last: number,
): void {
  // Normals read the rows on either side, so after a change of heights the range must include one
  // more row each way.
  const { n, size, cell, heights } = field;
  const width = n + 1;
  for (let row = first; row <= last; row++) {
    const above = row > 0 ? -width : 0;
    const below = row < n ? width : 0;
    for (let column = 0; column <= n; column++) {
      const i = row * width + column;
      const at = i * 3;
      positions[at] = column * cell - size / 2;
      positions[at + 1] = heights[i]!;
      positions[at + 2] = row * cell - size / 2;
      // At the border the point stands in for its missing neighbour, as in the field's own normal.
      const x = heights[column > 0 ? i - 1 : i]! - heights[column < n ? i + 1 : i]!;
      const y = 2 * cell;
      const z = heights[i + above]! - heights[i + below]!;
      const length = Math.sqrt(x * x + y * y + z * z);
      normals[at] = x / length;
      normals[at + 1] = y / length;
      normals[at + 2] = z / length;
    }
  }
}
