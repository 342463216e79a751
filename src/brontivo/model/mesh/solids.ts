import { clamp } from "../../../base/maths.ts";
import { MeshBuilder } from "./mesh-builder.ts";
import { cross, dot, lengthOf, middleOf, mul, normalized, sub, type Vector, vec3 } from "./vectors.ts";

/**
 * How the corners of a solid hang together. Each face keeps corners of its own; `triangles` joins them to a body
 * whose edges and corners are cut, `plain` leaves them sharp.
 */
export interface SolidShape {
  readonly faces: readonly (readonly number[])[];
  readonly plain: readonly number[];
  readonly triangles: readonly number[];
}

/** More corners than any solid has, so that two of their numbers make one */
const manyCorners = 65_536;

/** Faces by the numbers of their corners, counter-clockwise seen from outside, each edge shared by two */
export function solidShape(faces: readonly (readonly number[])[]): SolidShape {
  /** For the way from one corner to the next: where both stand in the mesh, and the corner before them */
  const ways = new Map<number, { corner: number; next: number; before: number; from: number; to: number }>();
  const wayOf = (corner: number, next: number) => ways.get(corner * manyCorners + next)!;
  let first = 0;
  const plain: number[] = [];
  for (const face of faces) {
    const count = face.length;
    for (let i = 0; i < count; i++) {
      const [corner, next, before] = [face[i]!, face[(i + 1) % count]!, face[(i + count - 1) % count]!];
      const way = { corner, next, before, from: first + i, to: first + ((i + 1) % count) };
      ways.set(corner * manyCorners + next, way);
      if (i > 1) plain.push(first, first + i - 1, first + i);
    }
    first += count;
  }
  const triangles = [...plain];
  const rounded = new Set<number>();
  for (const way of ways.values()) {
    const { corner, next } = way;
    if (corner < next) {
      const beyond = wayOf(next, corner);
      triangles.push(way.to, way.from, beyond.to, way.to, beyond.to, beyond.from);
    }
    if (rounded.has(corner)) continue;
    rounded.add(corner);
    const ring = [way.from];
    for (let at = wayOf(corner, way.before); at !== way; at = wayOf(corner, at.before)) ring.push(at.from);
    for (let i = 2; i < ring.length; i++) triangles.push(ring[0]!, ring[i - 1]!, ring[i]!);
  }
  return { faces, plain, triangles };
}

/** Corners 0 to 3 run round the bottom from (-x, -z) by way of (+x, -z), and 4 to 7 stand above them. */
export const blockShape = solidShape([
  [0, 1, 2, 3],
  [7, 6, 5, 4],
  [1, 0, 4, 5],
  [2, 1, 5, 6],
  [3, 2, 6, 7],
  [0, 3, 7, 4],
]);

const wedgeShape = solidShape([
  [0, 1, 2, 3],
  [1, 0, 4, 5],
  [3, 2, 5, 4],
  [2, 1, 5],
  [0, 3, 4],
]);

const pyramidShape = solidShape([
  [0, 1, 2, 3],
  [1, 0, 4],
  [2, 1, 4],
  [3, 2, 4],
  [0, 3, 4],
]);

/**
 * Adds a solid whose edges are cut by `edge` metres. The strips take the normals of the faces beside them, which
 * looks round and costs a box 44 triangles. With `vary` each face is a little lighter or darker than the next.
 */
export function addSolid(
  mesh: MeshBuilder,
  shape: SolidShape,
  corners: readonly Vector[],
  edge = 0,
  vary = 0,
): void {
  const { shade } = mesh;
  const first = mesh.vertexCount;
  const cut = edge > 0 ? Math.min(edge, 0.3 * shortestEdge(shape, corners)) : 0;
  for (const [index, face] of shape.faces.entries()) {
    if (vary) mesh.shade = shade * (1 + vary * (((index * 0.618) % 1) - 0.5));
    const start = corners[face[0]!]!;
    const normal = normalized(cross(sub(corners[face[1]!]!, start), sub(corners[face.at(-1)!]!, start)));
    for (const [i, number] of face.entries()) {
      const corner = corners[number]!;
      let { x, y, z } = corner;
      if (cut) {
        const next = normalized(sub(corners[face[(i + 1) % face.length]!]!, corner));
        const last = normalized(sub(corners[face[(i + face.length - 1) % face.length]!]!, corner));
        const inwards = cut / Math.max(0.2, lengthOf(cross(next, last)));
        x += (next.x + last.x) * inwards;
        y += (next.y + last.y) * inwards;
        z += (next.z + last.z) * inwards;
      }
      mesh.addRaw(x, y, z, normal.x, normal.y, normal.z, ...flatPlace(x, y, z, normal));
    }
  }
  mesh.shade = shade;
  const triangles = cut ? shape.triangles : shape.plain;
  mesh.indices.grow(triangles.length);
  for (const corner of triangles) mesh.indices.push(first + corner);
}

function shortestEdge(shape: SolidShape, corners: readonly Vector[]): number {
  let shortest = Infinity;
  for (const face of shape.faces)
    for (const [i, number] of face.entries()) {
      const way = sub(corners[face[(i + 1) % face.length]!]!, corners[number]!);
      shortest = Math.min(shortest, dot(way, way));
    }
  return Math.sqrt(shortest);
}

/** Where a point lies on a picture that is laid flat onto the side that its normal faces most */
export function flatPlace(x: number, y: number, z: number, normal: Vector): [u: number, v: number] {
  const [nx, ny, nz] = [Math.abs(normal.x), Math.abs(normal.y), Math.abs(normal.z)];
  if (ny >= nx && ny >= nz) return [x, z];
  return nx >= nz ? [z, y] : [x, y];
}

/** The eight corners of a box about the origin; its top is narrower by `taper`. */
export function boxCorners(size: Vector, taper = 0): Vector[] {
  const [w, h, d] = [size.x / 2, size.y / 2, size.z / 2];
  const top = 1 - Math.min(0.98, taper);
  return [
    vec3(-w, -h, -d),
    vec3(w, -h, -d),
    vec3(w, -h, d),
    vec3(-w, -h, d),
    vec3(-w * top, h, -d * top),
    vec3(w * top, h, -d * top),
    vec3(w * top, h, d * top),
    vec3(-w * top, h, d * top),
  ];
}

export function boxMesh(size: Vector, taper = 0, edge = 0): MeshBuilder {
  const mesh = new MeshBuilder();
  addSolid(mesh, blockShape, boxCorners(size, taper), edge);
  return mesh;
}

/** A ramp that rises from the front, +z, to the back */
export function wedgeMesh(size: Vector, edge = 0): MeshBuilder {
  const [a, b, c, d, e, f] = boxCorners(size) as [Vector, Vector, Vector, Vector, Vector, Vector];
  const mesh = new MeshBuilder();
  addSolid(mesh, wedgeShape, [a, b, c, d, e, f], edge);
  return mesh;
}

export function pyramidMesh(size: Vector, edge = 0): MeshBuilder {
  const mesh = new MeshBuilder();
  addSolid(mesh, pyramidShape, [...boxCorners(size).slice(0, 4), vec3(0, size.y / 2, 0)], edge);
  return mesh;
}

/** From this radius on, a rounding is seen as round and gets more than one strip. */
const largeRounding = 0.02;

/** `roundness` 1 makes the smallest side half a circle. */
export function roundedBoxMesh(size: Vector, roundness: number, segments = 16): MeshBuilder {
  const radius = Math.min(size.x, size.y, size.z) * 0.5 * clamp(roundness, 0, 1);
  if (radius <= 0.0005) return boxMesh(size);
  const steps = radius <= largeRounding ? 1 : Math.max(2, Math.floor(segments / 4));
  const mesh = new MeshBuilder();
  const core = vec3(size.x / 2 - radius, size.y / 2 - radius, size.z / 2 - radius);
  const corners = new Map<string, number[][]>();
  for (const x of [-1, 1])
    for (const y of [-1, 1])
      for (const z of [-1, 1])
        corners.set(`${x},${y},${z}`, addRoundCorner(mesh, vec3(x, y, z), core, radius, steps));
  const corner = (x: number, y: number, z: number) => corners.get(`${x},${y},${z}`)!;
  const last = steps;
  for (const a of [-1, 1]) {
    // Faces: the points of each corner that lie farthest along x, along y and along z
    const [xa, ya, za] = [
      [corner(a, -1, -1), corner(a, 1, -1), corner(a, 1, 1), corner(a, -1, 1)].map((grid) => grid[last]![0]!),
      [corner(-1, a, -1), corner(-1, a, 1), corner(1, a, 1), corner(1, a, -1)].map((grid) => grid[0]![last]!),
      [corner(-1, -1, a), corner(1, -1, a), corner(1, 1, a), corner(-1, 1, a)].map((grid) => grid[0]![0]!),
    ];
    for (const face of [xa, ya, za]) addQuad(mesh, face, a < 0);
    for (const b of [-1, 1])
      for (let step = 0; step < steps; step++) {
        const strip = (from: number[][], to: number[][], at: (grid: number[][], step: number) => number) => [
          at(from, step),
          at(to, step),
          at(to, step + 1),
          at(from, step + 1),
        ];
        addQuad(
          mesh,
          strip(corner(-1, a, b), corner(1, a, b), (grid, i) => grid[0]![i]!),
          a * b < 0,
        );
        addQuad(
          mesh,
          strip(corner(a, -1, b), corner(a, 1, b), (grid, i) => grid[i]![0]!),
          a * b > 0,
        );
        addQuad(
          mesh,
          strip(corner(a, b, -1), corner(a, b, 1), (grid, i) => grid[i]![last - i]!),
          a * b < 0,
        );
      }
  }
  return mesh;
}

/** An eighth of a ball; grid[i][j] lies i steps towards x and j steps towards y, the rest towards z. */
function addRoundCorner(
  mesh: MeshBuilder,
  side: Vector,
  core: Vector,
  radius: number,
  steps: number,
): number[][] {
  const part = (step: number) => Math.sin(((step / steps) * Math.PI) / 2);
  const grid: number[][] = [];
  for (let i = 0; i <= steps; i++) {
    grid.push([]);
    for (let j = 0; i + j <= steps; j++) {
      const n = normalized(vec3(side.x * part(i), side.y * part(j), side.z * part(steps - i - j)));
      const [x, y, z] = [
        side.x * core.x + n.x * radius,
        side.y * core.y + n.y * radius,
        side.z * core.z + n.z * radius,
      ];
      grid[i]!.push(mesh.addRaw(x, y, z, n.x, n.y, n.z, ...flatPlace(x, y, z, n)));
    }
  }
  const mirrored = side.x * side.y * side.z < 0;
  const tri = (a: number, b: number, c: number) => (mirrored ? mesh.tri(a, c, b) : mesh.tri(a, b, c));
  for (let i = 0; i < steps; i++)
    for (let j = 0; i + j < steps; j++) {
      tri(grid[i]![j]!, grid[i + 1]![j]!, grid[i]![j + 1]!);
      if (i + j + 1 < steps) tri(grid[i + 1]![j]!, grid[i + 1]![j + 1]!, grid[i]![j + 1]!);
    }
  return grid;
}

function addQuad(mesh: MeshBuilder, corners: number[], reversed: boolean): void {
  const [a, b, c, d] = corners as [number, number, number, number];
  if (reversed) mesh.quad(d, c, b, a);
  else mesh.quad(a, b, c, d);
}

/** One flat face, turned away from the inside point */
export function addPolygon(mesh: MeshBuilder, corners: readonly Vector[], inside: Vector): void {
  if (corners.length < 3) return;
  let normal = normalized(cross(sub(corners[1]!, corners[0]!), sub(corners[2]!, corners[0]!)));
  let points = corners;
  if (dot(normal, sub(middleOf(corners), inside)) < 0) {
    normal = mul(normal, -1);
    points = [...corners].reverse();
  }
  const first = mesh.vertexCount;
  for (const [index, { x, y, z }] of points.entries()) {
    mesh.addRaw(x, y, z, normal.x, normal.y, normal.z, index === 1 || index === 2 ? 1 : 0, index > 1 ? 1 : 0);
    if (index > 1) mesh.tri(first, first + index - 1, first + index);
  }
}
