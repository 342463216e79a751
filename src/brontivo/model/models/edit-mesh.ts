/*
 * Holds polygon meshes as plain number lists and gives the basic ways to read, build, tidy and
 * convert them. Positions lie flat, three numbers to a point; face sizes say how many of the flat
 * corner indices belong to each face in turn. Most functions unpack these lists into faces and
 * points, work on those, and pack a new mesh through `editMesh`. `carved` brings drawn triangles
 * into this form and `triangulated` leads back to them. Faces and points are known by their order
 * alone, so a step that drops some renumbers those behind them.
 */
import { MeshBuilder } from "../mesh/mesh-builder.ts";
import { flatPlace } from "../mesh/solids.ts";
import { dot, middleOf, mix, normalized, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { StoredEditMesh } from "../records/index.ts";

/** A mesh of polygons, as parts carry it: corners run counter-clockwise seen from outside. */
export type EditMesh = StoredEditMesh;

export const vertexCount = (mesh: EditMesh): number => mesh.positions.length / 3;

/**
 * An index past the end reads undefined, which `vec3` turns into 0: the answer is then the origin
 * and no error.
 */
export const vertex = ({ positions }: EditMesh, index: number): Vector =>
  vec3(positions[index * 3], positions[index * 3 + 1], positions[index * 3 + 2]);

export function facesOf(mesh: EditMesh): number[][] {
  let start = 0;
  // The first argument is read before the second moves `start` on: sizes 4 and 3 give the slices 0
  // to 4 and 4 to 7. The slices are copies, so callers may change the lists they get.
  return mesh.faceSizes.map((size) => mesh.faceIndices.slice(start, (start += size)));
}

export function editMesh(
  faces: readonly (readonly number[])[],
  points: readonly Vector[],
  smooth = false,
): EditMesh {
  // Dropping a face of fewer than three corners moves the numbers of the faces behind it down.
  // Points stay, used or not.
  const kept = faces.filter((face) => face.length > 2);
  return {
    positions: points.flatMap(({ x, y, z }) => [x, y, z]),
    faceSizes: kept.map((face) => face.length),
    faceIndices: kept.flat(),
    smooth,
  };
}

export const points = (mesh: EditMesh): Vector[] =>
  Array.from({ length: vertexCount(mesh) }, (_, index) => vertex(mesh, index));

export const faceNormal = (mesh: EditMesh, face: readonly number[]): Vector =>
  normalized(areaVector(mesh, face));

export const centroid = (mesh: EditMesh, face: readonly number[]): Vector =>
  middleOf(face.map((corner) => vertex(mesh, corner)));

/** The lowest and the highest corner; both zero for an empty mesh */
export function boundsOf({ positions }: EditMesh): { min: Vector; max: Vector } {
  // Without this, an empty mesh would answer with Infinity and -Infinity.
  if (!positions.length) return { min: vec3(), max: vec3() };
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  for (const [i, value] of positions.entries()) {
    low[i % 3] = Math.min(low[i % 3]!, value);
    high[i % 3] = Math.max(high[i % 3]!, value);
  }
  return { min: vec3(...low), max: vec3(...high) };
}

/** Rounded as it is stored */
export const toDoc = (mesh: EditMesh): EditMesh => ({
  ...mesh,
  positions: mesh.positions.map((value) => Math.round(value * 1e5) / 1e5),
});

/** Draws points that lie within the tolerance together; the first of each place stays. */
export function weld(mesh: EditMesh, tolerance = 0.0005): EditMesh {
  const numbers = new Map<string, number>();
  const kept: Vector[] = [];
  const places = points(mesh).map((point) => {
    // Points share a number when all three coordinates round to the same step: with 0.0005, both
    // 0.0010 and 0.0012 become step 2. `join` writes -0 as "0", so tiny values on either side of
    // zero still meet.
    const place = [point.x, point.y, point.z].map((value) => Math.round(value / tolerance)).join();
    // `push` returns the new length, so one less is the number of the point just added.
    if (!numbers.has(place)) numbers.set(place, kept.push(point) - 1);
    return numbers.get(place)!;
  });
  return editMesh(
    facesOf(mesh).map((face) => face.map((corner) => places[corner]!)),
    kept,
    mesh.smooth,
  );
}

/** Without corners that repeat the one before, without faces of fewer than three corners, without loose points */
export function removingDegenerate(mesh: EditMesh): EditMesh {
  // The first corner is compared with the last, as a face is a loop: [3, 3, 5, 6] becomes [3, 5,
  // 6]. Distinct corners are counted because [1, 2, 1, 2] has four entries but no area.
  const faces = facesOf(mesh)
    .map((face) => face.filter((corner, i) => corner !== face[(i + face.length - 1) % face.length]))
    .filter((face) => new Set(face).size > 2);
  return removingUnusedVertices({
    ...mesh,
    faceSizes: faces.map((face) => face.length),
    faceIndices: faces.flat(),
  });
}

export function removingUnusedVertices(mesh: EditMesh): EditMesh {
  const numbers = new Map<number, number>();
  const kept: Vector[] = [];
  const faces = facesOf(mesh).map((face) =>
    face.map((corner) => {
      // Points are numbered anew in the order in which faces first use them, so point numbers held
      // from before no longer fit.
      if (!numbers.has(corner)) numbers.set(corner, kept.push(vertex(mesh, corner)) - 1);
      return numbers.get(corner)!;
    }),
  );
  return editMesh(faces, kept, mesh.smooth);
}

/** Turns faces that look at the middle of the mesh */
export function fixWindingOutward(mesh: EditMesh): EditMesh {
  const { min, max } = boundsOf(mesh);
  const middle = mix(min, max, 0.5);
  // The middle of the bounds serves as the inside, which suits shapes whose faces can all be seen
  // from there. A face whose plane runs through the middle gives 0 and stays as it is.
  const faces = facesOf(mesh).map((face) =>
    dot(areaVector(mesh, face), sub(centroid(mesh, face), middle)) < 0 ? [...face].reverse() : face,
  );
  // Turning a face round keeps its number of corners, so the sizes still fit.
  return { ...mesh, faceIndices: faces.flat() };
}

/** Twice the area of a face, along its normal: good for faces with any number of corners, flat or not */
export function areaVector(mesh: EditMesh, face: readonly number[]): Vector {
  // Newell's sum over the edges. For the unit square (0,0), (1,0), (1,1), (0,1) in the xy plane
  // only the edge from (1,1) to (0,1) counts: z = (1 - 0) * (1 + 1) = 2, twice the area, and
  // positive as the corners run counter-clockwise.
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
  // Area vectors are added without being brought to length 1, so large faces weigh more in the
  // normal of a shared point.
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
      // A fan from the first corner: four corners give 0, 1, 2 and 0, 2, 3. Each face adds its own
      // vertices, so a cube of 8 points is drawn with 24.
      if (i > 1) drawn.tri(first, first + i - 1, first + i);
    }
  }
  // The shade stays set on the builder; without this, whatever is added later would take that of
  // the last face.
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
  const places = new Uint32Array(mesh.vertexCount);
  const [from, facing] = [mesh.positions.array, mesh.normals.array];
  const place = (value: number) => Math.round(value * 1e5) / 1e5;
  // Steps of 0.02 in each part of the normal: 0.707 and 0.71 both give 35 or 36 and so nearly
  // equal normals mostly meet, while those of a hard edge stay apart.
  const side = (value: number) => Math.round(value * 50);
  for (let i = 0; i < places.length; i++) {
    const at = i * 3;
    const [x, y, z] = [place(from[at]!), place(from[at + 1]!), place(from[at + 2]!)];
    const point = `${x},${y},${z}`;
    const key = smooth
      ? `${point},${side(facing[at]!)},${side(facing[at + 1]!)},${side(facing[at + 2]!)}`
      : point;
    let number = numbers.get(key);
    // Compared with undefined because 0 is the number of the first point.
    if (number === undefined) {
      number = positions.length / 3;
      numbers.set(key, number);
      positions.push(x, y, z);
    }
    places[i] = number;
  }
  const faceIndices = Array.from(mesh.indices.view(), (index) => places[index]!);
  return { positions, faceSizes: new Array(mesh.triangleCount).fill(3), faceIndices, smooth };
}
