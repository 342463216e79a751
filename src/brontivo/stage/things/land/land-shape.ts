import { BufferAttribute, BufferGeometry } from "three";
import { clamp } from "../../../../base/maths.ts";
import type { HeightField } from "../../../model/land/height-field.ts";
import { shapeRows, terrainMesh, thinned, thinRows } from "../../../model/land/land-mesh.ts";

/** The finish of so many points: roughness alone */
export const soil = (points: number): Uint8Array =>
  Uint8Array.from({ length: points * 4 }, (_, i) => (i % 4 ? 0 : 235));

/** The ground as triangles, as many as the tier draws. After a dab only the touched rows are made anew. */
export class LandShape {
  readonly geometry = new BufferGeometry();
  private field: HeightField;
  /** With as many points as are drawn */
  drawn: HeightField;
  private readonly arrays: { readonly positions: Float32Array; readonly normals: Float32Array };

  constructor(field: HeightField, cells: number) {
    this.field = field;
    this.drawn = thinned(field, cells);
    const mesh = terrainMesh(this.drawn);
    this.arrays = mesh;
    const points = mesh.positions.length / 3;
    const { geometry } = this;
    geometry.setAttribute("position", new BufferAttribute(mesh.positions, 3));
    geometry.setAttribute("normal", new BufferAttribute(mesh.normals, 3));
    geometry.setAttribute("uv", new BufferAttribute(mesh.uvs, 2));
    geometry.setAttribute("tint", new BufferAttribute(new Uint8Array(points * 4).fill(255), 4, true));
    geometry.setAttribute("finish", new BufferAttribute(soil(points), 4, true));
    geometry.setIndex(new BufferAttribute(mesh.indices, 1));
    this.measure();
  }

  /** Other heights of the same size */
  take(field: HeightField): void {
    if (this.drawn === this.field) this.drawn = field;
    this.field = field;
    this.reshape(0, field.n);
    this.measure();
  }

  /** Some rows of the field have changed, both ends included. */
  reshape(first: number, last: number): void {
    const { field, drawn, arrays, geometry } = this;
    const { n } = drawn;
    const row = (own: number): number => (own * n) / field.n;
    const [from, to] = [clamp(Math.floor(row(first)), 0, n), clamp(Math.ceil(row(last)), 0, n)];
    if (drawn !== field) thinRows(field, drawn, from, to);
    // The slope of a row shows its neighbours too.
    const [top, bottom] = [Math.max(0, from - 1), Math.min(n, to + 1)];
    shapeRows(drawn, arrays, top, bottom);
    for (const name of ["position", "normal"]) {
      const attribute = geometry.getAttribute(name) as BufferAttribute;
      attribute.addUpdateRange(top * (n + 1) * 3, (bottom - top + 1) * (n + 1) * 3);
      attribute.needsUpdate = true;
    }
  }

  measure(): void {
    this.geometry.computeBoundingBox();
    this.geometry.computeBoundingSphere();
  }
}
