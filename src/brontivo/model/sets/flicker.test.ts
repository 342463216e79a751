/*
 * Looks for faces of different things that lie in one plane and overlap, since a renderer then has
 * no steady answer as to which is in front. Meshes become triangles in scene space, each marked
 * with the thing it belongs to; triangles are grouped by plane, and only within a group is their
 * common area worked out. The first test does this for the parts of each starter model, the second
 * for the objects of whole starter sets.
 */
import { expect, test } from "vitest";
import { structurePieces } from "../build-kit/structure-pieces.ts";
import { walkwayPieces } from "../build-kit/walkways.ts";
import { findStarterModel, starterModels } from "../catalogs/models.ts";
import { AffineFrame } from "../mesh/frame.ts";
import { cross, dot, lengthOf, mul, sub, type Vector, vec3 } from "../mesh/vectors.ts";
import type { MeshData } from "../mesh-piece.ts";
import { partGeometry } from "../models/part-geometry.ts";
import { type SceneObject, starterSetOptions } from "../records/index.ts";
import { buildStarterSet } from "./starter-sets.ts";

interface Face {
  readonly corners: readonly [Vector, Vector, Vector];
  readonly normal: Vector;
  /**
   * Faces with the same mark are never compared with each other.
   */
  readonly of: string;
}

/** Triangles in the scene, without those that lie on the ground */
function facesOf(mesh: MeshData, frame: AffineFrame, of: string): Face[] {
  const faces: Face[] = [];
  const at = (index: number) =>
    frame.point(
      vec3(mesh.positions[index * 3], mesh.positions[index * 3 + 1], mesh.positions[index * 3 + 2]),
    );
  for (let i = 0; i < mesh.indices.length; i += 3) {
    const [a, b, c] = [at(mesh.indices[i]!), at(mesh.indices[i + 1]!), at(mesh.indices[i + 2]!)];
    // Points along the normal with a length of twice the triangle's area. That gives the test for
    // triangles of no area, which have no usable normal, and the one that leaves out faces looking
    // nearly straight down.
    const way = cross(sub(b, a), sub(c, a));
    const size = lengthOf(way);
    if (size > 1e-5 && way.y > -0.9 * size)
      faces.push({ corners: [a, b, c], normal: mul(way, 1 / size), of });
  }
  return faces;
}

/** The common area of two triangles in one plane: one is cut along the sides of the other. */
function sharedArea(one: Face, other: Face): number {
  let left: Vector[] = [...one.corners];
  for (const [i, from] of other.corners.entries()) {
    // Lies in the plane and points from this side into the triangle, given that the corners run
    // anticlockwise around the normal. A point is inside when it is on this side of all three
    // edges.
    const inwards = cross(other.normal, sub(other.corners[(i + 1) % 3]!, from));
    const inside = (point: Vector) => dot(sub(point, from), inwards);
    left = left.flatMap((point, k) => {
      const next = left[(k + 1) % left.length]!;
      const [a, b] = [inside(point), inside(next)];
      // The share of the way to the next point at which the side is crossed: with a = 3 and b = -1
      // it is 3 / 4. One of the two is negative and the other is not, so a - b can't be 0.
      const crossing = a >= 0 === b >= 0 ? [] : [sub(point, mul(sub(point, next), a / (a - b)))];
      return a >= 0 ? [point, ...crossing] : crossing;
    });
  }
  // Adds up a fan of triangles from the first point. With fewer than three points left the loop
  // doesn't run and the area is 0.
  let area = vec3();
  for (let i = 2; i < left.length; i++)
    area = sub(area, cross(sub(left[i]!, left[0]!), sub(left[i - 1]!, left[0]!)));
  return lengthOf(area) / 2;
}

/** Pairs of things whose faces share a plane, and on more than `least` square metres show both at once */
function flickering(faces: readonly Face[], least: number): string[] {
  const planes = new Map<string, Face[]>();
  for (const face of faces) {
    const { normal: n, corners } = face;
    // Normals are rounded to fiftieths and the distance from the origin to thousandths, so small
    // errors of calculation don't part faces of one plane. Faces back to back have opposite
    // normals and so different keys.
    const plane = [n.x, n.y, n.z].map((value) => Math.round(value * 50));
    const key = `${plane} ${Math.round(dot(n, corners[0]) / 0.001)}`;
    planes.set(key, [...(planes.get(key) ?? []), face]);
  }
  const shared = new Map<string, number>();
  for (const list of planes.values())
    for (const [i, one] of list.entries())
      for (const other of list.slice(i + 1)) {
        if (one.of === other.of) continue;
        // Sorted so that both orders of a pair add to one sum.
        const pair = [one.of, other.of].sort().join(" and ");
        // A flat side is made of several triangles, so the limit has to be held against the sum,
        // not against single overlaps.
        shared.set(pair, (shared.get(pair) ?? 0) + sharedArea(one, other));
      }
  return [...shared].filter(([, area]) => area > least).map(([pair]) => pair);
}

test.each(starterModels.map((model) => [model.name, model] as const))(
  "no parts of a %s flicker",
  (_, { parts }) => {
    // Parts are marked by colour: two of the same colour may share a plane, as it makes no
    // difference which one shows.
    const faces = parts.flatMap((part) =>
      facesOf(partGeometry(part).data(), AffineFrame.of(part.transform), part.colorHex),
    );
    expect(flickering(faces, 0.0001)).toEqual([]);
  },
);

function objectFaces(object: SceneObject, of: string): Face[] {
  const { structure, walkway, transform, assetID } = object;
  const frame = AffineFrame.of(transform);
  // Objects that are neither structure nor walkway count only if their assetID names a starter
  // model.
  const pieces = structure ? structurePieces(structure) : walkway ? walkwayPieces(walkway) : [];
  return [
    ...pieces.flatMap(({ mesh }) => facesOf(mesh, frame, of)),
    ...(findStarterModel(assetID)?.parts ?? []).flatMap((part) =>
      facesOf(partGeometry(part).data(), frame.concat(AffineFrame.of(part.transform)), of),
    ),
  ];
}

test.each(starterSetOptions.slice(1).map(({ value }) => value))("nothing flickers in the set %s", (set) => {
  // The index keeps things of one name apart, so that two pieces of "Low wall" are compared as
  // well.
  const faces = buildStarterSet(set).objects.flatMap((object, index) =>
    objectFaces(object, `${object.name} ${index}`),
  );
  expect(flickering(faces, 0.01)).toEqual([]);
});
