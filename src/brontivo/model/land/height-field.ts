import { clamp } from "../../../base/maths.ts";
import { normalized, type Vector, vec3 } from "../mesh/vectors.ts";

/** Cells a side of every landscape's heights; a picture may draw fewer points of them. */
export const fieldCells = 256;

/**
 * The ground of a landscape, centred on its origin: (n + 1)² heights in metres, row after row from -z on, each from
 * -x on. Sculpting writes into `heights`.
 */
export class HeightField {
  readonly n: number;
  /** Side of the square in metres */
  readonly size: number;
  readonly heights: Float32Array<ArrayBuffer>;

  constructor(n: number, size: number, heights = new Float32Array((n + 1) ** 2)) {
    this.n = n;
    this.size = size;
    this.heights = heights;
  }

  get cell(): number {
    return this.size / this.n;
  }

  /** Beyond the border, the height at the border */
  at(column: number, row: number): number {
    const { n } = this;
    return this.heights[clamp(row, 0, n) * (n + 1) + clamp(column, 0, n)]!;
  }

  /** From 0 to 1 along either side. Painting asks ten times a pixel, so it calls nothing. */
  sample(u: number, v: number): number {
    const { n, heights } = this;
    const x = u > 0 ? (u < 1 ? u * n : n) : 0;
    const z = v > 0 ? (v < 1 ? v * n : n) : 0;
    const column = x < n ? Math.trunc(x) : n - 1;
    const row = z < n ? Math.trunc(z) : n - 1;
    const i = row * (n + 1) + column;
    const [part, down] = [x - column, z - row];
    const far = heights[i]! + (heights[i + 1]! - heights[i]!) * part;
    const near = heights[i + n + 1]! + (heights[i + n + 2]! - heights[i + n + 1]!) * part;
    return far + (near - far) * down;
  }

  /** In metres from the middle; undefined outside the square */
  height(x: number, z: number): number | undefined {
    const u = x / this.size + 0.5;
    const v = z / this.size + 0.5;
    return u >= 0 && u <= 1 && v >= 0 && v <= 1 ? this.sample(u, v) : undefined;
  }

  normal(column: number, row: number): Vector {
    return normalized(
      vec3(
        this.at(column - 1, row) - this.at(column + 1, row),
        2 * this.cell,
        this.at(column, row - 1) - this.at(column, row + 1),
      ),
    );
  }

  normalUV(u: number, v: number): Vector {
    const step = 1 / this.n;
    return normalized(
      vec3(
        this.sample(u - step, v) - this.sample(u + step, v),
        2 * this.cell,
        this.sample(u, v - step) - this.sample(u, v + step),
      ),
    );
  }

  get minHeight(): number {
    return this.heights.reduce((lowest, height) => Math.min(lowest, height), Number.POSITIVE_INFINITY);
  }

  get maxHeight(): number {
    return this.heights.reduce((highest, height) => Math.max(highest, height), Number.NEGATIVE_INFINITY);
  }

  copy(): HeightField {
    return new HeightField(this.n, this.size, this.heights.slice());
  }
}
