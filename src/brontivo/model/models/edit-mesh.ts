import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { flatPlace } from "../mesh/solids.ts";
import { normalized, type Vector, vec3 } from "../mesh/vectors.ts";
import type { StoredEditMesh } from "../records/index.ts";

/** A mesh of polygons, as parts carry it: corners run counter-clockwise seen from outside. */
export type EditMesh = StoredEditMesh;

export const vertexCount = (mesh: EditMesh): number => mesh.positions.length / 3;

export const vertex = ({ positions }: EditMesh, index: number): Vector =>
  vec3(positions[index * 3], positions[index * 3 + 1], positions[index * 3 + 2]);

export function facesOf(mesh: EditMesh): number[][] {
  let start = 0;
  return mesh.faceSizes.map((size) => mesh.faceIndices.slice(start, (start += size)));
}

export function editMesh(
  faces: readonly (readonly number[])[],
  points: readonly Vector[],
  smooth = false,
): EditMesh {
  const kept = faces.filter((face) => face.length > 2);
  return {
    positions: points.flatMap(({ x, y, z }) => [x, y, z]),
    faceSizes: kept.map((face) => face.length),
    faceIndices: kept.flat(),
    smooth,
  };
}

/** Twice the area of a face, along its normal: good for faces with any number of corners, flat or not */
export function areaVector(mesh: EditMesh, face: readonly number[]): Vector {
  const { positions } = mesh;
  let [x, y, z] = [0, 0, 0];
  for (const [i, corner] of face.entries()) {
    const a = corner * 3;
    const b = face[(i + 1) % face.length]! * 3;
    x += (positions[a + 1]! - positions[b + 1]!) * (positions[a + 2]! + positions[b + 2]!);
    y += (positions[a + 2]! - positions[b + 2]!) * (positions[a]! + positions[b]!);
    z += (positions[a]! - positions[b]!) * (positions[a + 1]! + positions[b + 1]!);
  }
  return vec3(x, y, z);
}

/** Ready to be drawn. `shadeOf` gives each face its shade, by its number. */
export function triangulated(mesh: EditMesh, shadeOf: (face: number) => number = () => 1): MeshBuilder {
  const drawn = new MeshBuilder();
  const faces = facesOf(mesh);
  const areas = faces.map((face) => areaVector(mesh, face));
  const sums = mesh.smooth ? new Float64Array(mesh.positions.length) : undefined;
  if (sums)
    for (const [index, face] of faces.entries())
      for (const corner of face) {
        sums[corner * 3]! += areas[index]!.x;
        sums[corner * 3 + 1]! += areas[index]!.y;
        sums[corner * 3 + 2]! += areas[index]!.z;
      }
  for (const [index, face] of faces.entries()) {
    const flat = normalized(areas[index]!);
    const first = drawn.vertexCount;
    drawn.shade = shadeOf(index);
    for (const [i, corner] of face.entries()) {
      const { x, y, z } = vertex(mesh, corner);
      const normal = sums ? vec3(sums[corner * 3], sums[corner * 3 + 1], sums[corner * 3 + 2]) : flat;
      drawn.addVertex(vec3(x, y, z), normal, ...flatPlace(x, y, z, flat));
      if (i > 1) drawn.tri(first, first + i - 1, first + i);
    }
  }
  drawn.shade = 1;
  return drawn;
}

/**
 * A made mesh in the form that parts carry. Points stay doubled where their normals differ, so that hard edges
 * outlast the smoothing.
 */
export function carved(mesh: MeshBuilder, smooth = true): EditMesh {
  const numbers = new Map<string, number>();
  const positions: number[] = [];
  const places = Array.from({ length: mesh.vertexCount }, (_, index) => {
    const { x, y, z } = mesh.position(index);
    const n = mesh.normalAt(index);
    const place = [x, y, z].map((value) => Math.round(value * 1e5) / 1e5);
    const key = smooth
      ? [...place, ...[n.x, n.y, n.z].map((value) => Math.round(value * 50))].join()
      : place.join();
    let number = numbers.get(key);
    if (number === undefined) {
      number = positions.length / 3;
      numbers.set(key, number);
      positions.push(...place);
    }
    return number;
  });
  const faceIndices = Array.from(mesh.indices.view(), (index) => places[index]!);
  return { positions, faceSizes: new Array(mesh.triangleCount).fill(3), faceIndices, smooth };
}
