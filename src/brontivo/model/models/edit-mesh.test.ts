/*
 * Checks the editable mesh from shape to finished polygons, with most expectations worked out by
 * hand from one shared cube. Parts become meshes, the operations and modifiers change them, and
 * the results are judged by face counts, bounds and whether the surface is closed. Operations hand
 * back a mesh instead of changing the one they get, so the tests can share the cube in any order.
 */
import { expect, test } from "vitest";
import { dot, sub, vec3 } from "../mesh/vectors.ts";
import { type ModelPart, modelPartRecord, type PartModifier, partModifierRecord } from "../records/index.ts";
import {
  boundsOf,
  centroid,
  type EditMesh,
  faceNormal,
  facesOf,
  toDoc,
  triangulated,
  vertexCount,
} from "./edit-mesh.ts";
import {
  bevel,
  deleting,
  edges,
  extrude,
  grow,
  inset,
  loopCut,
  pushing,
  scaling,
  subdivided,
} from "./edit-operations.ts";
import { fromPart, lathe } from "./edit-shapes.ts";
import { applyPartModifiers } from "./modifiers.ts";

/**
 * Corners lie at -1 and 1 on each axis; the bounds expected below are counted from there.
 */
const cube = fromPart(modelPartRecord.make({ size: vec3(2, 2, 2) }));
const all = (mesh: EditMesh) => new Set(facesOf(mesh).keys());
const faceCount = (mesh: EditMesh) => mesh.faceSizes.length;
const topOf = (mesh: EditMesh) =>
  new Set([facesOf(mesh).findIndex((face) => faceNormal(mesh, face).y > 0.99)]);

/** Closed: each edge runs once each way. */
function isClosed(mesh: EditMesh): boolean {
  // Face [0, 1, 2] gives 0>1, 1>2 and 2>0. A neighbour wound the same way round runs their shared
  // edge backwards, as 1>0, so an edge without its reverse lies at a hole or beside a flipped
  // face.
  const ways = new Set(
    facesOf(mesh).flatMap((face) => face.map((a, i) => `${a}>${face[(i + 1) % face.length]}`)),
  );
  return [...ways].every((way) => ways.has(way.split(">").reverse().join(">")));
}

test.each<[ModelPart["shape"], number]>([
  ["box", 6],
  ["wedge", 5],
  ["pyramid", 5],
  ["cylinder", 14],
  ["cone", 13],
  ["sphere", 72],
])("a %s becomes a closed mesh of polygons that face outwards", (shape, count) => {
  const mesh = fromPart(modelPartRecord.make({ shape, size: vec3(2, 1, 1), segments: 12 }));
  expect(faceCount(mesh)).toBe(count);
  expect(isClosed(mesh)).toBe(true);
  // With the part about the origin, a face's centroid is itself a way outwards. Zero is let
  // through for a face whose plane holds the origin.
  for (const face of facesOf(mesh))
    expect(dot(faceNormal(mesh, face), centroid(mesh, face))).toBeGreaterThanOrEqual(0);
});

test("faces are pulled out, inset, cut and taken away without holes elsewhere", () => {
  const top = topOf(cube);
  const pulled = extrude(cube, top, 1);
  expect(boundsOf(pulled.mesh).max.y).toBeCloseTo(2);
  expect(isClosed(pulled.mesh)).toBe(true);
  expect(isClosed(inset(cube, top, 0.3).mesh)).toBe(true);
  // Half way in, the corner (1, 1, 1) goes to (0.5, 1, 0.5), about 0.707 from the middle; times
  // 0.5 and 0.6 that is a rise of 0.212, so the top ends near 1.21.
  expect(boundsOf(bevel(cube, top, 0.5).mesh).max.y).toBeGreaterThan(1.1);
  const ring = loopCut(cube, [...top][0]!, 0, 0.5);
  // The cut runs round four sides and halves each: 8 faces in the ring, and 6 + 4 = 10 in the
  // mesh.
  expect(ring.faces.size).toBe(8);
  expect(faceCount(ring.mesh)).toBe(10);
  expect(isClosed(ring.mesh)).toBe(true);
  expect(vertexCount(deleting(cube, new Set([...all(cube)].slice(1))))).toBe(4);
  // The top and the four sides that touch its corners; the bottom shares none of them.
  expect(grow(cube, top).size).toBe(5);
  expect(boundsOf(pushing(cube, top, new Set(), 0.5)).max.y).toBeCloseTo(1.5);
  expect(boundsOf(scaling(cube, all(cube), new Set(), 2)).max.x).toBeCloseTo(2);
  const triangle = fromPart(modelPartRecord.make({ shape: "cone" }));
  expect(loopCut(triangle, 0, 0).mesh).toBe(triangle);
});

test("subdividing keeps a mesh closed and makes it rounder", () => {
  const round = subdivided(subdivided(cube));
  // Faces go from 6 to 24 to 96; in a closed mesh of four-cornered faces two share each edge,
  // hence 96 * 4 / 2 = 192 edges.
  expect([faceCount(round), edges(round).length, isClosed(round)]).toEqual([96, 192, true]);
  expect(boundsOf(round).max.x).toBeLessThan(0.9);
  expect(triangulated(round).isWellFormed).toBe(true);
});

const modifier = (patch: Partial<PartModifier>) => partModifierRecord.make(patch);
const change = (mesh: EditMesh, ...list: Partial<PartModifier>[]) =>
  applyPartModifiers(list.map(modifier), mesh);

test("modifiers repeat, mirror, bend and thicken", () => {
  // Adds 1 to x alone, so the cube runs from x = 0 to 2 and touches the mirror plane. The four
  // points on the plane are shared: 8 + 8 - 4 = 12.
  const beside = { ...cube, positions: cube.positions.map((value, i) => (i % 3 ? value : value + 1)) };
  const mirrored = change(beside, { kind: "mirror", axis: "x" });
  expect(vertexCount(mirrored)).toBe(12);
  expect(boundsOf(mirrored)).toEqual({ min: vec3(-2, -1, -1), max: vec3(2, 1, 1) });
  expect(boundsOf(change(cube, { kind: "array", count: 3, offset: vec3(4, 0, 0) })).max.x).toBe(9);
  expect(boundsOf(change(cube, { kind: "taper", axis: "y", amount: 0.5 })).max.x).toBe(1);
  // A length of 2 that takes up a quarter turn lies on a radius of 2 / (π / 2) = 4 / π.
  expect(boundsOf(change(cube, { kind: "bend", axis: "x", amount: 90 })).max.y).toBeCloseTo(4 / Math.PI);
  const sheet = fromPart(modelPartRecord.make({ shape: "plane", size: vec3(1, 1, 1) }));
  expect(isClosed(change(sheet, { kind: "solidify", amount: 0.1 }))).toBe(true);
  expect(change(cube, { kind: "mirror", enabled: false })).toBe(cube);
});

test("a few modifiers of a file can't ask for more than a page can bear", () => {
  const long = { kind: "array", count: 64, offset: vec3(5, 0, 0) } as const;
  // Two arrays give 6 * 64 * 64 = 24,576 faces. The third would give over 1.5 million, and the
  // count shows that it adds nothing.
  const many = change(cube, long, { ...long, offset: vec3(0, 5, 0) }, { ...long, offset: vec3(0, 0, 5) });
  expect(faceCount(many)).toBe(6 * 64 * 64);
  const apart = many.positions.map((value) => value + 3);
  const mirrors = Array.from(
    { length: 900 },
    (_, i) => ({ kind: "mirror", axis: (["x", "y", "z"] as const)[i % 3]! }) as const,
  );
  expect(faceCount(change({ ...many, positions: apart }, ...mirrors))).toBeLessThanOrEqual(60_000);
  expect(faceCount(change(many, { kind: "subdivide", count: 3 }))).toBeLessThanOrEqual(60_000);
});

test("outlines turn into vessels, and places are stored to a hundredth of a millimetre", () => {
  const cup = lathe(
    [
      { x: 0, y: 0 },
      { x: 1, y: 0 },
      { x: 1, y: 2 },
      { x: Number.NaN, y: 1 },
    ],
    12,
  );
  // Twelve triangles below, twelve walls and one lid: the point with the NaN has left no trace.
  expect(faceCount(cup)).toBe(12 + 12 + 1);
  expect(isClosed(cup)).toBe(true);
  expect(lathe([{ x: 1, y: 0 }], 12).positions).toEqual([]);
  expect(toDoc({ ...cube, positions: [0.123456789] }).positions).toEqual([0.12346]);
  expect(sub(boundsOf(cup).max, boundsOf(cup).min).y).toBe(2);
});
