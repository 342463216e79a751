/*
 * Builds every shape and judges it by measurement instead of by lists of vertices: the volume it
 * encloses and whether its triangles agree with their normals. Smaller tests then cover removing
 * triangles, reading colours, empty results and triangle counts.
 */
import { expect, test } from "vitest";
import { flatShaded, withoutTriangles } from "./changes.ts";
import { latheMesh, profilePoints } from "./lathe.ts";
import type { MeshBuilder } from "./mesh-builder.ts";
import {
  archMesh,
  capsuleMesh,
  coneMesh,
  cylinderMesh,
  discMesh,
  ellipsoidMesh,
  hangingSheetMesh,
  planeMesh,
  roundedTubeMesh,
  torusMesh,
  tubeMesh,
} from "./round-shapes.ts";
import { boxMesh, pyramidMesh, roundedBoxMesh, wedgeMesh } from "./solids.ts";
import { cross, dot, hexToVec3, normalized, sub, vec3 } from "./vectors.ts";

/** What the triangles enclose, counted through the origin: it comes out right only when all of them face outwards. */
function volume(mesh: MeshBuilder): number {
  let sum = 0;
  // Each triangle forms a tetrahedron with the origin, a sixth of the triple product; those that
  // face the origin count as negative.
  for (let i = 0; i < mesh.indices.n; i += 3) {
    const [a, b, c] = [0, 1, 2].map((corner) => mesh.position(mesh.indices.array[i + corner]!));
    sum += dot(a!, cross(b!, c!)) / 6;
  }
  return sum;
}

/** Triangles whose light would come from behind */
function turnedAway(mesh: MeshBuilder): number {
  let count = 0;
  for (let i = 0; i < mesh.indices.n; i += 3) {
    const corners = [...mesh.indices.array.subarray(i, i + 3)];
    const [a, b, c] = corners.map((corner) => mesh.position(corner));
    const face = normalized(cross(sub(b!, a!), sub(c!, a!)));
    // The limit is below 0 because smooth normals may lean well away from their flat triangle.
    if (corners.some((corner) => dot(face, mesh.normalAt(corner)) < -0.3)) count++;
  }
  return count;
}

const size = vec3(2, 1, 0.6);
const ball = (4 / 3) * Math.PI;

// Expected volumes come from formulas. The narrowing box has a top of a quarter of the base area:
// 1.2 * (1 + 0.5 + 0.25) / 3 = 0.7. The capsule is a cylinder of radius 0.5 and length 2 plus one
// ball of that radius.
test.each<[string, MeshBuilder, number]>([
  ["box", boxMesh(size), 1.2],
  ["box with cut edges", boxMesh(size, 0, 0.01), 1.2],
  ["narrowing box", boxMesh(size, 0.5, 0.01), 0.7],
  ["box with small roundings", roundedBoxMesh(size, 0.05), 1.2],
  ["rounded box", roundedBoxMesh(vec3(2, 2, 2), 1, 32), ball],
  ["wedge", wedgeMesh(size, 0.01), 0.6],
  ["pyramid", pyramidMesh(size, 0.005), 0.4],
  ["ellipsoid", ellipsoidMesh(size, 48), ball * 0.15],
  ["cylinder", cylinderMesh(size, 0, 48, 0.005), Math.PI * 0.3],
  ["cone", coneMesh(size, 48), Math.PI * 0.1],
  ["capsule", capsuleMesh(vec3(1, 3, 1), 0, 48), Math.PI / 2 + ball / 8],
  ["torus", torusMesh(vec3(1, 0.4, 1), 0.75, 64), 2 * Math.PI ** 2 * 0.3 * 0.2 ** 2],
  ["tube", tubeMesh(vec3(1, 1, 1), 0.4375, 48), Math.PI * 0.1875],
  ["arch", archMesh(vec3(1, 0.5, 1), 0.5, 48), (Math.PI / 2) * 0.1875],
  ["rounded tube", roundedTubeMesh(1, [0.5, 0.5], 48), Math.PI / 4 + ball / 8],
  ["plane", planeMesh(size), 0],
  ["disc", discMesh(size), 0],
])("a %s faces outwards and holds what it should", (_, mesh, expected) => {
  expect(mesh.isWellFormed).toBe(true);
  expect(turnedAway(mesh)).toBe(0);
  // Flat facets inside a curve enclose slightly less than the curve, so the range reaches further
  // down than up. The 1e-9 lets plane and disc pass with a volume of 0.
  expect(volume(mesh)).toBeGreaterThan(expected * 0.97 - 1e-9);
  expect(volume(mesh)).toBeLessThan(expected * 1.01 + 1e-9);
  expect(turnedAway(flatShaded(mesh))).toBe(0);
});

test("triangles are taken away by their places, and colours read from their digits", () => {
  // Only the two triangles of the top have all corners above 0, so 10 of 12 remain.
  const lower = withoutTriangles(boxMesh(size), (...corners) => corners.every(({ y }) => y > 0));
  expect(lower.triangleCount).toBe(10);
  expect(hexToVec3("#ff8000")).toEqual(vec3(1, 128 / 255, 0));
  expect(hexToVec3("oak")).toEqual(vec3(0.5, 0.5, 0.5));
});

test("what gives no shape gives an empty mesh, and cut edges stay cheap", () => {
  expect(latheMesh(profilePoints([[1, 0]])).isEmpty).toBe(true);
  expect(roundedTubeMesh(0, [1, 1]).isEmpty).toBe(true);
  // Six faces and twelve edge strips of two triangles each, plus eight corners of one: 12 + 24 + 8
  // = 44.
  expect(boxMesh(size, 0, 0.01).triangleCount).toBe(44);
  expect(boxMesh(size, 1).bounds()!.max.x).toBe(1);
  expect(turnedAway(hangingSheetMesh({ length: 1, topRadius: 0.3, bottomRadius: 0.5, arc: 2 }))).toBe(0);
});
