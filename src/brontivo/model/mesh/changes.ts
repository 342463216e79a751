import { clamp } from "../../../base/maths.ts";
import { MeshBuilder } from "./mesh-builder.ts";
import { cross, normalized, sub, type Vector } from "./vectors.ts";

/** Lays pictures flat onto each side, one picture for so many metres. */
export function boxProjectUVs(mesh: MeshBuilder, scale = 1): void {
  const positions = mesh.positions.array;
  const normals = mesh.normals.array;
  const uvs = mesh.uvs.array;
  const count = mesh.vertexCount;
  for (let i = 0; i < count; i++) {
    const at = i * 3;
    const nx = Math.abs(normals[at]!);
    const ny = Math.abs(normals[at + 1]!);
    const nz = Math.abs(normals[at + 2]!);
    // Seen from above, from the side or from the front
    const isTop = ny >= nx && ny >= nz;
    uvs[i * 2] = positions[!isTop && nx >= nz ? at + 2 : at]! / scale;
    uvs[i * 2 + 1] = positions[isTop ? at + 2 : at + 1]! / scale;
  }
}

/** Every triangle shows its own face, as on cut stone. */
export function flatShaded(mesh: MeshBuilder): MeshBuilder {
  const flat = new MeshBuilder();
  const corners = mesh.indices.view();
  flat.positions.grow(corners.length * 3);
  flat.normals.grow(corners.length * 3);
  for (let i = 0; i < corners.length; i += 3) {
    const points = [0, 1, 2].map((corner) => mesh.position(corners[i + corner]!)) as [Vector, Vector, Vector];
    const normal = normalized(cross(sub(points[1], points[0]), sub(points[2], points[0])));
    for (const [corner, { x, y, z }] of points.entries()) {
      flat.shade = mesh.shades.array[corners[i + corner]!]!;
      flat.addRaw(x, y, z, normal.x, normal.y, normal.z, 0, 0);
    }
    flat.tri(i, i + 1, i + 2);
  }
  flat.shade = 1;
  return flat;
}

export function withoutTriangles(
  mesh: MeshBuilder,
  test: (a: Vector, b: Vector, c: Vector) => boolean,
): MeshBuilder {
  const kept = new MeshBuilder().append(mesh);
  kept.indices.n = 0;
  const corners = mesh.indices.view();
  for (let i = 0; i < corners.length; i += 3) {
    const [a, b, c] = [corners[i]!, corners[i + 1]!, corners[i + 2]!];
    if (!test(mesh.position(a), mesh.position(b), mesh.position(c))) kept.tri(a, b, c);
  }
  return kept;
}

/** How much light is left at the foot of a thing, and at which height, in metres, all of it has come back */
const footShade = 0.8;
const footHeight = 2.5;

/** Evenly from the ground up, so that parts side by side never show a seam */
export function darkenFoot(mesh: MeshBuilder): void {
  const positions = mesh.positions.array;
  const shades = mesh.shades.array;
  const count = mesh.vertexCount;
  for (let i = 0; i < count; i++) {
    const height = clamp(positions[i * 3 + 1]! / footHeight, 0, 1);
    shades[i]! *= footShade + (1 - footShade) * height;
  }
}
