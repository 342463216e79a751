import type { MeshData } from "../mesh-piece.ts";
import { FloatBuffer, IndexBuffer } from "./buffers.ts";
import { AffineFrame } from "./frame.ts";
import { dot, normalized, type Vector, vec3 } from "./vectors.ts";

/**
 * Triangles in five plain arrays, counter-clockwise seen from outside. A point belongs to one normal: hard edges
 * need doubled points.
 */
export class MeshBuilder {
  /** 3 values a point */
  readonly positions = new FloatBuffer();
  /** 3 values a point */
  readonly normals = new FloatBuffer();
  /** 2 values a point */
  readonly uvs = new FloatBuffer();
  /** 1 value a point, which the picture multiplies its colour by: 1 leaves it, 0.9 is a little darker */
  readonly shades = new FloatBuffer();
  /** 3 values a triangle */
  readonly indices = new IndexBuffer();
  /** What new points take as their shade */
  shade = 1;

  get vertexCount(): number {
    return this.positions.n / 3;
  }

  get triangleCount(): number {
    return this.indices.n / 3;
  }

  /** Points alone show nothing. */
  get isEmpty(): boolean {
    return this.indices.n === 0;
  }

  addVertex(position: Vector, normal: Vector, u = 0, v = 0): number {
    const n = normalized(normal);
    return this.addRaw(position.x, position.y, position.z, n.x, n.y, n.z, u, v);
  }

  /** Takes the normal as it is: it has to be of length 1. */
  addRaw(
    px: number,
    py: number,
    pz: number,
    nx: number,
    ny: number,
    nz: number,
    u: number,
    v: number,
  ): number {
    this.positions.push3(px, py, pz);
    this.normals.push3(nx, ny, nz);
    this.uvs.push2(u, v);
    this.shades.push(this.shade);
    return this.positions.n / 3 - 1;
  }

  tri(a: number, b: number, c: number): void {
    this.indices.push(a);
    this.indices.push(b);
    this.indices.push(c);
  }

  quad(a: number, b: number, c: number, d: number): void {
    this.tri(a, b, c);
    this.tri(a, c, d);
  }

  position(index: number): Vector {
    const { array } = this.positions;
    return vec3(array[index * 3]!, array[index * 3 + 1]!, array[index * 3 + 2]!);
  }

  normalAt(index: number): Vector {
    const { array } = this.normals;
    return vec3(array[index * 3]!, array[index * 3 + 1]!, array[index * 3 + 2]!);
  }

  /** Copies another mesh, never itself, into this one. The running shade darkens or lightens the whole copy. */
  append(other: MeshBuilder, frame = AffineFrame.identity): this {
    const first = this.vertexCount;
    const count = other.vertexCount;
    this.positions.grow(count * 3);
    this.normals.grow(count * 3);
    if (frame === AffineFrame.identity) {
      copyInto(this.positions, other.positions);
      copyInto(this.normals, other.normals);
    } else if (isMoveOnly(frame)) appendMoved(this, other, frame.t);
    else appendPlaced(this, other, frame);
    this.uvs.grow(count * 2);
    copyInto(this.uvs, other.uvs);
    this.shades.grow(count);
    const { shade } = this;
    const shades = this.shades.array;
    for (let i = 0, at = this.shades.n; i < count; i++) shades[at++] = other.shades.array[i]! * shade;
    this.shades.n += count;
    this.indices.grow(other.indices.n);
    // A mirroring frame would turn every triangle inside out.
    const second = frame.isMirrored() ? 2 : 1;
    const to = this.indices.array;
    const from = other.indices.array;
    for (let i = 0, at = this.indices.n; i < other.indices.n; i += 3) {
      to[at++] = from[i]! + first;
      to[at++] = from[i + second]! + first;
      to[at++] = from[i + 3 - second]! + first;
    }
    this.indices.n += other.indices.n;
    return this;
  }

  transformed(frame: AffineFrame): MeshBuilder {
    return new MeshBuilder().append(this, frame);
  }

  get isWellFormed(): boolean {
    const { positions, normals, uvs, shades, indices, vertexCount } = this;
    return (
      positions.n % 3 === 0 &&
      normals.n === positions.n &&
      uvs.n === vertexCount * 2 &&
      shades.n === vertexCount &&
      indices.n % 3 === 0 &&
      indices.view().every((index) => index < vertexCount) &&
      positions.view().every(Number.isFinite) &&
      normals.view().every(Number.isFinite)
    );
  }

  /** Arrays of just the length that is needed, to keep or to hand to another thread */
  data(): MeshData {
    return {
      positions: this.positions.view().slice(),
      normals: this.normals.view().slice(),
      uvs: this.uvs.view().slice(),
      shades: this.shades.view().slice(),
      indices: this.indices.view().slice(),
    };
  }

  bounds(): { min: Vector; max: Vector } | undefined {
    if (!this.positions.n) return undefined;
    const low = [Infinity, Infinity, Infinity];
    const high = [-Infinity, -Infinity, -Infinity];
    const { array, n } = this.positions;
    for (let i = 0; i < n; i++) {
      const value = array[i]!;
      if (value < low[i % 3]!) low[i % 3] = value;
      if (value > high[i % 3]!) high[i % 3] = value;
    }
    return { min: vec3(...low), max: vec3(...high) };
  }
}

function copyInto(target: FloatBuffer, source: FloatBuffer): void {
  target.array.set(source.view(), target.n);
  target.n += source.n;
}

/** Only moved, neither turned nor stretched, as are the columns of a row */
function appendMoved(target: MeshBuilder, source: MeshBuilder, { x, y, z }: Vector): void {
  const from = source.positions.array;
  const to = target.positions.array;
  const first = target.positions.n;
  const count = source.positions.n;
  for (let i = 0; i < count; i += 3) {
    to[first + i] = from[i]! + x;
    to[first + i + 1] = from[i + 1]! + y;
    to[first + i + 2] = from[i + 2]! + z;
  }
  target.positions.n += count;
  copyInto(target.normals, source.normals);
}

const isMoveOnly = ({ c0, c1, c2 }: AffineFrame): boolean =>
  c0.x === 1 && c1.y === 1 && c2.z === 1 && !c0.y && !c0.z && !c1.x && !c1.z && !c2.x && !c2.y;

function appendPlaced(target: MeshBuilder, source: MeshBuilder, frame: AffineFrame): void {
  const { c0, c1, c2, t } = frame;
  const from = source.positions.array;
  const facing = source.normals.array;
  // Normals lean the other way where an axis is stretched.
  const [k0, k1, k2] = [c0, c1, c2].map((axis) => {
    const squared = dot(axis, axis);
    return squared > 1e-12 ? 1 / squared : 0;
  }) as [number, number, number];
  const [to, facingTo] = [target.positions.array, target.normals.array];
  const first = target.positions.n;
  for (let i = 0; i < source.positions.n; i += 3) {
    const at = first + i;
    const [x, y, z] = [from[i]!, from[i + 1]!, from[i + 2]!];
    to[at] = c0.x * x + c1.x * y + c2.x * z + t.x;
    to[at + 1] = c0.y * x + c1.y * y + c2.y * z + t.y;
    to[at + 2] = c0.z * x + c1.z * y + c2.z * z + t.z;
    const [a, b, c] = [facing[i]! * k0, facing[i + 1]! * k1, facing[i + 2]! * k2];
    const nx = c0.x * a + c1.x * b + c2.x * c;
    const ny = c0.y * a + c1.y * b + c2.y * c;
    const nz = c0.z * a + c1.z * b + c2.z * c;
    const by = 1 / (Math.sqrt(nx * nx + ny * ny + nz * nz) || 1);
    facingTo[at] = nx * by;
    facingTo[at + 1] = ny * by;
    facingTo[at + 2] = nz * by;
  }
  target.positions.n += source.positions.n;
  target.normals.n += source.positions.n;
}
